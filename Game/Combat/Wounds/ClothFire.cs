using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Wounds;

/// Fire that licks along a ship's canvas. Every flame is born on the cloth itself: first round one seat, then farther and farther from it.
sealed class ClothFire
{
    const int Points = 160;
    const int Canvas = 2,
        TatteredCanvas = 15; // materials of the ship's paint

    static readonly Colour flame = new(2.3f, 1.15f, 0.38f),
        ember = new(3, 1.5f, 0.45f);

    /// In the ship's space, those near the seat of the fire first.
    readonly Vector3[] cloth;
    readonly ParticleSystem flames,
        embers,
        shreds;
    float owedFlames,
        owedEmbers;

    public ClothFire(SceneObject ship, FxLibrary library)
    {
        cloth = Cloth(ship);
        Place = new SceneObject("FxSails", ship);
        flames = FxBuilder.Looping(Place, "SailFire", library.fire, (0.45f, 0.85f), (0.6f, 2), (1.7f, 3.3f), flame);
        // Carried along: at ten knots they would burn behind the ship.
        flames.IsInWorld = false;
        flames.Most = 300;
        flames.StartTurn = (-0.3f, 0.3f);
        flames.Shape = new Vector2(0.8f, 1.25f);
        flames.Drift = new Vector3(0, 1.6f, -0.8f);
        flames.SizeOverLife = new Curve((0, 0.5f), (0.25f, 1), (1, 0.35f));
        flames.ColourOverLife = Gradient.Of(
            [(0, new Colour(1, 0.95f, 0.75f)), (0.6f, new Colour(1, 0.72f, 0.42f)), (1, new Colour(0.85f, 0.25f, 0.08f))],
            [(0, 0), (0.12f, 1), (0.6f, 0.85f), (1, 0)]
        );
        FxBuilder.Sheet(flames);
        embers = FxBuilder.Looping(Place, "SailEmbers", library.sparks, (1.2f, 2.4f), (1.5f, 4), (0.25f, 0.5f), ember);
        embers.Gravity = -0.1f;
        FxBuilder.Noise(embers, 1.6f, 0.9f);
        FxBuilder.FadeOut(embers, Colour.White, new Colour(1, 0.35f, 0.1f), 0.02f);
        FxBuilder.Sheet(embers);
        shreds = FxBuilder.Looping(
            Place,
            "SailShreds",
            library.debris,
            (1.6f, 3.2f),
            (2, 6),
            (0.5f, 1.1f),
            new Colour(0.92f, 0.88f, 0.78f)
        );
        FxBuilder.Gravity(shreds, 0.35f);
        FxBuilder.Noise(shreds, 2.2f, 0.6f);
        FxBuilder.Spin(shreds, 300);
        FxBuilder.FadeOut(shreds, Colour.White, new Colour(0.4f, 0.36f, 0.32f), 0.02f);
        FxBuilder.Sheet(shreds);
        foreach (var layer in (ReadOnlySpan<ParticleSystem>)[flames, embers, shreds])
            layer.Emitter.Turn = Turn.Euler(-90, 0);
    }

    public SceneObject Place { get; }
    public bool HasCloth => cloth.Length > 0;

    /// For one frame: so many flames and embers a second on that share of the cloth.
    public void Burn(float flamesPerSecond, float embersPerSecond, float spread)
    {
        Bear(flames, ref owedFlames, flamesPerSecond * Clock.Delta, spread);
        Bear(embers, ref owedEmbers, embersPerSecond * Clock.Delta, spread);
    }

    /// Torn canvas that a shot carries off.
    public void Tear(int count)
    {
        for (var i = 0; i < count; i++)
            Bear(shreds, 1);
    }

    public void Clear()
    {
        flames.Clear();
        embers.Clear();
        shreds.Clear();
    }

    void Bear(ParticleSystem layer, ref float owed, float more, float spread)
    {
        for (owed += more; owed >= 1; owed--)
            Bear(layer, spread);
    }

    void Bear(ParticleSystem layer, float spread)
    {
        if (!HasCloth)
            return;
        layer.Emitter.Shape = EmitterShape.Cone;
        layer.Emitter.Angle = 18;
        layer.Emitter.Radius = 0.4f;
        layer.Emitter.Offset = cloth[(int)(Random.Shared.NextSingle() * spread * (cloth.Length - 1))];
        layer.Emit(1);
    }

    /// Points strewn evenly over all sails.
    static Vector3[] Cloth(SceneObject ship)
    {
        var all = new List<Vector3>();
        foreach (var part in ship.AllBelow<MeshRenderer>())
        {
            if (!part.Mesh || !part.Name.Contains("sail", StringComparison.OrdinalIgnoreCase))
                continue;
            Matrix4x4.Invert(ship.World, out var toShip);
            toShip = part.Object.World * toShip;
            // A plainer mesh has its cloth in the same place.
            var mesh = part.Levels.Length > 1 ? part.Levels[1].Mesh : part.Mesh;
            foreach (var point in mesh.Vertices)
                if (point.Paint.R is Canvas or TatteredCanvas)
                    all.Add(Vector3.Transform(point.Position, toShip));
        }
        if (all.Count == 0)
            return [];
        var some = Enumerable.Range(0, Points).Select(i => all[(int)((i + Random.Shared.NextDouble()) / Points * all.Count)]).ToArray();
        var seat = some[Random.Shared.Next(some.Length)];
        Array.Sort(some, (a, b) => Vector3.DistanceSquared(a, seat).CompareTo(Vector3.DistanceSquared(b, seat)));
        return some;
    }
}
