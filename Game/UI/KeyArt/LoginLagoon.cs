using Harrowdeep.UI.Settings;
using Harrowdeep.World;

namespace Harrowdeep.UI.KeyArt;

/// A shallow tropical lagoon: clear water over sand and reefs, an island, and all that lives there. It answers the pointer.
public sealed partial class LoginLagoon : Component
{
    public const float IslandSize = 84,
        HeroYaw = 214,
        HeroScale = 0.88f,
        HeroRadius = 13;
    const float IslandYaw = 205,
        Sharpest = 150,
        LongestStep = 0.05f;
    const int GroundPixels = 160;

    public static readonly Vector3 CamBase = new(0, 14, -40),
        LookBase = new(-6, 0, 22),
        IslandPos = new(-90, 0, 40);

    /// Between the game's name and the login panel, or she would lie half under it.
    public static readonly Vector3 HeroPos = new(-2.5f, 0, 9);
    public static readonly Vector2 Hero = new(HeroPos.X, HeroPos.Z);

    static readonly Property waveHeight = "_WaveHeight",
        tint = "_LagoonTint",
        phases = "_LagoonPhases",
        bedRange = "_BedRange";

    /// The ground reaches from here to there; beyond, the water is deep.
    static readonly (Vector2 From, Vector2 To) bed = (new(-280, -70), new(280, 560));

    readonly List<Mesh> made = [];
    LagoonKit kit = null!;
    Camera camera = null!;
    Texture ground = null!;
    float? shadowDistance;

    /// Null when the content set has no lagoon.
    public static LoginLagoon? Create(SceneObject parent, Camera camera, Light sun)
    {
        if (LagoonKit.Load(parent) is not { } kit)
            return null;
        var lagoon = kit.Object.Add<LoginLagoon>();
        (lagoon.kit, lagoon.camera) = (kit, camera);
        lagoon.Build(sun);
        return lagoon;
    }

    /// Puts back what the lagoon changed for the whole program. Once.
    public void RestoreRendering()
    {
        if (shadowDistance is { } before)
            Quality.ShadowDistance = before;
        shadowDistance = null;
    }

    protected override void OnUpdate()
    {
        var (now, delta) = (Clock.Time, MathF.Min(Clock.Delta, LongestStep));
        FollowPointer(now);
        Swim(now, delta);
        LeapOut(now);
        Ripple(now);
        Globals.Set(ripples, rings);
        // Again and again: another lagoon that has just gone took its own away.
        Globals.Set(tint, new Colour(0.16f, 0.62f, 0.62f));
        Globals.Set(phases, new Vector4(LagoonWaves.Phase(0, now), LagoonWaves.Phase(1, now), LagoonWaves.Phase(2, now), 0));
        Parallax += (parallaxGoal - Parallax) * (1 - MathF.Exp(-2.5f * delta));
    }

    protected override void OnDestroy()
    {
        RestoreRendering();
        Globals.Set(tint, Colour.Clear);
        Array.Clear(rings);
        ground.Destroy();
        foreach (var mesh in made)
            mesh.Destroy();
    }

    void Build(Light sun)
    {
        LightUp(sun);
        BuildWater();
        BuildGround();
        BuildIsland();
        BuildLife();
        if (SeaBirds.CreateFlock(new Vector3(-12, 0, 20), 20, 5, 15) is { } gulls)
            gulls.Object.SetParent(Object, keepWorldPlace: true);
    }

    void LightUp(Light sun)
    {
        sun.Object.Rotation = Turn.Euler(47, 158);
        (sun.Colour, sun.Intensity, sun.ShadowStrength) = (new Colour(1, 0.95f, 0.86f), 1.45f, 0.75f);
        if (kit.sky)
            Ambient.SkyMaterial = kit.sky;
        (Ambient.Sky, Ambient.Equator, Ambient.Ground) = (new(0.58f, 0.72f, 0.88f), new(0.62f, 0.76f, 0.8f), new(0.22f, 0.36f, 0.38f));
        (Ambient.Zenith, Ambient.Horizon) = (Colour.Hex(0x2f86d6), new(0.8f, 0.87f, 0.93f));
        Ambient.IsFogOn = true;
        Ambient.FogMode = FogMode.Linear;
        Ambient.FogColour = new(0.8f, 0.87f, 0.93f);
        Ambient.FogStart = 380;
        Ambient.FogEnd = 2600;
        // One shadow map serves all that is near: the less it covers, the sharper are sails on the sand.
        shadowDistance = Quality.ShadowDistance;
        if (Quality.ShadowDistance > 0)
            Quality.ShadowDistance = Sharpest;
    }

    /// Flat: its shader paints waves and rings, so few corners are enough.
    void BuildWater()
    {
        kit.water!.Set(waveHeight, LagoonWaves.Amp);
        kit.water.Set(bedRange, new Vector4((bed.From + bed.To) / 2, (bed.To.X - bed.From.X) / 2, (bed.To.Y - bed.From.Y) / 2));
        ground = Texture.FromNumbers("Lagoon ground", GroundPixels, GroundPixels, Measure());
        kit.water.Set("_Ground", ground);
        var water = Show("LagoonWater", Grid(new(-4000, -200), new(4000, 6000), 24, 22, static (_, _) => 0), kit.water);
        water.Object.Layer = PlanarReflections.WaterLayer;
    }

    /// Heights of the ground, for the colour of the distant water.
    static float[] Measure()
    {
        var heights = new float[GroundPixels * GroundPixels];
        for (var i = 0; i < heights.Length; i++)
        {
            var at = bed.From + (bed.To - bed.From) * new Vector2(i % GroundPixels + 0.5f, i / GroundPixels + 0.5f) / GroundPixels;
            heights[i] = LagoonGround.Height(at.X, at.Y);
        }
        return heights;
    }

    void BuildGround()
    {
        var (columns, rows) = Quality.IsPlain ? (62, 70) : (186, 210);
        Show("LagoonSeabed", Grid(bed.From, bed.To, columns, rows, LagoonGround.Height, LagoonGround.Reef), kit.seabed);
    }

    MeshRenderer Show(string name, Mesh mesh, Material? material)
    {
        made.Add(mesh);
        var shown = new SceneObject(name, Object).Add<MeshRenderer>();
        (shown.Mesh, shown.Material, shown.CastsShadows) = (mesh, material, false);
        return shown;
    }

    void BuildIsland()
    {
        if (!kit.island)
            return;
        kit.island.LocalScale *= IslandSize / MathF.Max(1, 2 * kit.islandRadius);
        kit.island.Position = IslandPos;
        kit.island.Rotation = Turn.Yaw(IslandYaw) * kit.island.Rotation;
        kit.PlaceShore();
    }

    /// A net of corners over a stretch of ground, row by row from the near side; red says how much coral grows.
    public static Mesh Grid(
        Vector2 from,
        Vector2 to,
        int columns,
        int rows,
        Func<float, float, float> height,
        Func<float, float, float>? red = null
    )
    {
        var (vertices, triangles) = (new Vertex[(columns + 1) * (rows + 1)], new int[6 * columns * rows]);
        var step = (to - from) / new Vector2(columns, rows);
        Parallel.For(0, rows + 1, i =>
        {
            for (var j = 0; j <= columns; j++)
            {
                var at = from + step * new Vector2(j, i);
                vertices[i * (columns + 1) + j] = new Vertex
                {
                    Position = new(at.X, height(at.X, at.Y), at.Y),
                    Normal = Vector3.Normalize(
                        new(
                            height(at.X - step.X, at.Y) - height(at.X + step.X, at.Y),
                            2 * step.X,
                            height(at.X, at.Y - step.Y) - height(at.X, at.Y + step.Y)
                        )
                    ),
                    Colour = red == null ? Rgba.Hex(0xffffff) : new Rgba((byte)(red(at.X, at.Y) * 255), 0, 0),
                };
            }
        });
        for (var cell = 0; cell < columns * rows; cell++)
        {
            var v = cell / columns * (columns + 1) + cell % columns;
            ReadOnlySpan<int> two = [v, v + columns + 1, v + 1, v + 1, v + columns + 1, v + columns + 2];
            two.CopyTo(triangles.AsSpan(cell * 6));
        }
        return new Mesh("LagoonGrid", vertices, triangles);
    }
}
