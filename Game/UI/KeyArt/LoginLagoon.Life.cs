/*
 * Fills the lagoon with life and keeps it moving. BuildLife needs kit to be set; it makes two
 * quads that the creatures share, lays starfish and corals, which stay put, and gathers fish,
 * turtle and ray in one list of swimmers. Swim moves the schools and then that list, while a press
 * on the water reaches the same list through Scatter. LeapOut starts a pod of dolphins from time
 * to time and drops each Leap that is over.
 */
namespace Harrowdeep.UI.KeyArt;

/// Fish over the reefs, a turtle, a ray, starfish, and dolphins that leap far out.
public sealed partial class LoginLagoon
{
    /// <summary>
    /// Tries for each metre of a reef's radius, not heads that grow: a radius of 8 gives 40 tries,
    /// and those on thin reef are passed over.
    /// </summary>
    const float HeadsPerMetre = 5;

    static readonly Property swimPhase = "_Phase";

    // csharpier-ignore
    static readonly (int Fish, int Count, int Seed, Vector2 Home, Vector2 Radius, Vector2 Pace, float Size, float Depth, float Speed)[] schoolTable =
    [
        (0, 22, 1, new(-14, -7),  new(7, 4),      new(0.11f, 0.17f), 1.55f, 1.4f, 3.4f),
        (1, 12, 2, new(16, -3),   new(6, 5),      new(0.09f, 0.13f), 1.7f,  1.7f, 3.2f),
        (2, 4,  3, new(11, -15),  new(2.2f, 1.4f), new(0.3f, 0.37f), 1.3f,  1.2f, 2.4f),
        (3, 34, 4, new(20, 30),   new(12, 8),     new(0.07f, 0.1f),  1.25f, 1.5f, 5),
        (0, 14, 5, new(-36, 36),  new(8, 6),      new(0.1f, 0.08f),  1.5f,  1.3f, 3),
    ];

    readonly List<School> schools = [];
    readonly List<Swimmer> swimmers = [];
    readonly List<Leap> leaps = [];
    Mesh flat = null!,
        upright = null!;
    double nextLeap;

    /// Everything near a point of the water darts away from it.
    public void Scatter(Vector3 at, float radius, float strength)
    {
        foreach (var swimmer in swimmers)
            swimmer.Flee(new Vector2(at.X, at.Z), radius, strength);
    }

    void BuildLife()
    {
        // Both quads come first, since the starfish, the swimmers and later the dolphins are drawn
        // with them.
        made.Add(flat = Quad(isUpright: false));
        made.Add(upright = Quad(isUpright: true));
        LayStarfish();
        SowCorals();
        nextLeap = Clock.Time + 3;
        // Without fish the turtle and ray are left out too; starfish, corals and the time of the
        // first leap are already settled.
        if (kit.fish.Length == 0)
            return;
        foreach (var (fish, count, seed, home, radius, pace, size, depth, speed) in schoolTable)
            AddSchool(
                kit.fish[fish % kit.fish.Length],
                count,
                new Dice((ulong)seed * 97),
                new School(home, radius, pace, 1.7f * seed),
                size,
                depth,
                speed
            );
        AddWanderer(
            kit.turtle,
            3.4f,
            new()
            {
                Home = new(-6, -4),
                Radius = new(16, 7),
                Pace = new(0.035f, 0.05f),
                Depth = 2.4f,
                TopSpeed = 1.6f,
            }
        );
        AddWanderer(
            kit.ray,
            5.4f,
            new()
            {
                Home = new(-12, 26),
                Radius = new(22, 11),
                Pace = new(0.028f, 0.041f),
                TopSpeed = 2,
                IsLow = true,
            }
        );
    }

    void LayStarfish()
    {
        var dice = new Dice(7);
        // Nine tries, not nine starfish: a place too near the hero is skipped and not drawn again.
        for (var i = 0; i < 9; i++)
        {
            var (x, z) = (dice.Range(-26f, 26), dice.Range(-22f, 8));
            if (!kit.starfish || Vector2.Distance(new(x, z), Hero) < HeroRadius)
                continue;
            var star = Creature("Starfish", kit.starfish, flat, dice.Range(1.1f, 1.7f));
            // Lifted 6 centimetres, so that the flat picture is not buried in the ground.
            star.Position = new Vector3(x, LagoonGround.Height(x, z) + 0.06f, z);
            star.Rotation = Turn.Yaw(dice.Range(0, 360f));
        }
    }

    /// Heads of coral wherever the reefs are thick, each kind in gardens of its own.
    void SowCorals()
    {
        var dice = new Dice(11);
        var sown = kit.corals.Select(static _ => new List<Scatter.Place>()).ToArray();
        if (sown.Length == 0)
            return;
        foreach (var reef in LagoonGround.Reefs)
            for (var i = 0; i < reef.Z * HeadsPerMetre; i++)
            {
                // A reef keeps its world z in Y and its radius in Z.
                var at = new Vector2(reef.X, reef.Y) + reef.Z * dice.InCircle();
                if (LagoonGround.Reef(at.X, at.Y) < 0.35f)
                    continue;
                // The slow sines give neighbours nearly the same number, and the dice blur the
                // borders between gardens. At the reef centre (11, -15) the sines give about 1.34,
                // the dice add up to 1.6, and so kind 1 or 2 grows there if there are at least
                // three.
                var kind = (int)(MathF.Abs(MathF.Sin(at.X * 0.13f) + MathF.Sin(at.Y * 0.17f)) * 3.1f + dice.Range(0, 1.6f)) % sown.Length;
                var place = new Vector3(at.X, LagoonGround.Height(at.X, at.Y), at.Y);
                // None reaches into the air.
                var size = MathF.Min(dice.Range(0.45f, 1.1f), -place.Y * 0.5f);
                // Height never rises above -0.45, so the cap of half the depth is at least 0.225
                // and no size falls to zero or below.
                sown[kind].Add(new(place, dice.Range(0, MathF.Tau), size, Colour.White * dice.Range(0.85f, 1.15f)));
            }
        for (var kind = 0; kind < sown.Length; kind++)
        {
            var (pattern, garden) = (kit.corals[kind], new SceneObject("Garden", Object).Add<Scatter>());
            // The model's own coral only lends its mesh and material: it is hidden, and the garden
            // draws the copies. Lists in sown and renderers in kit.corals share their index.
            pattern.Enabled = false;
            garden.Levels = [(0, pattern.Mesh!)];
            garden.Material = pattern.Material;
            garden.CastsShadows = false;
            garden.Farthest = 220;
            garden.Set(sown[kind]);
        }
    }

    void AddSchool(Material fish, int count, Dice dice, School school, float size, float depth, float speed)
    {
        schools.Add(school);
        for (var i = 0; i < count; i++)
        {
            // Larger schools and larger fish spread wider: 22 fish of size 1.55 get a factor of
            // about 4.46 on the dice's point.
            var slot = (1.2f + 0.12f * count) * size * 0.75f * dice.InCircle();
            var body = Creature("Fish", fish, flat, dice.Range(0.8f, 1.2f) * size);
            SetSwim(body, dice.Range(0, 10f));
            swimmers.Add(
                new Swimmer
                {
                    Body = body,
                    School = school,
                    Slot = slot,
                    At = school.Centre + slot,
                    Depth = depth + dice.Range(0, 0.9f),
                    TopSpeed = dice.Range(0.9f, 1.15f) * speed,
                    Phase = dice.Range(0, 6f),
                }
            );
        }
    }

    void AddWanderer(Material? material, float size, Swimmer swimmer)
    {
        // A creature whose picture was not found has no material and is simply left out.
        if (!material)
            return;
        // Unlike a fish it gets no School; it starts at the Home set by the caller.
        swimmer.Body = Creature(material.Name, material, flat, size);
        (swimmer.At, swimmer.Phase) = (swimmer.Home, Dice.Shared.Range(0, 6f));
        SetSwim(swimmer.Body, Dice.Shared.Range(0, 10f));
        swimmers.Add(swimmer);
    }

    /// <summary>
    /// Set on the renderer's own block, because a school shares one material and would otherwise
    /// swim in step.
    /// </summary>
    static void SetSwim(SceneObject creature, float phase) => creature.Get<MeshRenderer>()!.OwnBlock.Set(swimPhase, phase);

    void Swim(double now, float delta)
    {
        // Schools go first, so that their centres are up to date before the swimmers move.
        foreach (var school in schools)
            school.Move(now, delta);
        // FollowPointer leaves the last cursorHit standing when the pointer is off the water, so
        // the flag decides and null means no pointer.
        var pointer = isCursorOnWater ? new Vector2(cursorHit.X, cursorHit.Z) : (Vector2?)null;
        foreach (var swimmer in swimmers)
            swimmer.Move(now, delta, pointer);
    }

    void LeapOut(double now)
    {
        if (now >= nextLeap && kit.dolphin)
            StartPod(now, kit.dolphin);
        var eye = camera ? camera.Position : Vector3.Zero;
        // Runs backwards, so that removing a finished leap does not shift those still to be moved.
        for (var i = leaps.Count - 1; i >= 0; i--)
            if (!leaps[i].Move(this, eye, now))
                leaps.RemoveAt(i);
    }

    void StartPod(double now, Material dolphin)
    {
        var dice = Dice.Shared;
        // Counted from this pod's start. The last of three dolphins sets off after 0.76 seconds
        // and is down at 2.21, well within the shortest gap of 7.
        nextLeap = now + dice.Range(7f, 12);
        var from = new Vector3(dice.Range(-35f, 35), 0, dice.Range(70f, 130));
        var along = Vector3.Transform(dice.Chance(0.5) ? Vector3.UnitX : -Vector3.UnitX, Turn.Yaw(dice.Range(-20f, 20)));
        var count = dice.Chance(0.6) ? 2 : 3;
        for (var i = 0; i < count; i++)
        {
            var one = Creature("Dolphin", dolphin, upright, 1);
            (one.Get<MeshRenderer>()!.CastsShadows, one.Active) = (false, false);
            // Each follows 2.6 metres behind, 0.38 seconds later and 0.4 smaller, the second 2.2
            // metres to the side. The third starts 5.2 metres back at size 4.4.
            leaps.Add(new Leap(one, from - along * (2.6f * i) + new Vector3(0, 0, i % 2 * 2.2f), along, now + 0.38 * i, 5.2f - 0.4f * i));
        }
    }

    SceneObject Creature(string name, Material material, Mesh mesh, float size)
    {
        // Scales x and z only, as suits a flat quad; Leap.Move sets the upright dolphin's scale
        // itself.
        var body = new SceneObject(name, Object) { LocalScale = new Vector3(size, 1, size) };
        var shown = body.Add<MeshRenderer>();
        (shown.Mesh, shown.Material) = (mesh, material);
        return body;
    }

    /// A picture one metre wide, lying on the water or standing in it.
    static Mesh Quad(bool isUpright)
    {
        var normal = isUpright ? -Vector3.UnitZ : Vector3.UnitY;
        // Corners lie half a metre either side of the origin, so a creature turns and mirrors
        // about its middle.
        Vertex Corner(float x, float y) =>
            new()
            {
                Position = isUpright ? new(x - 0.5f, y - 0.5f, 0) : new(x - 0.5f, 0, y - 0.5f),
                Normal = normal,
                Uv = new(x, y),
                Colour = Rgba.Hex(0xffffff),
            };
        // One index order serves both quads: the cross product of its first two edges points along
        // +Y for the flat one and -Z for the upright, as the normals do.
        return new Mesh(
            isUpright ? "LagoonQuadUp" : "LagoonQuadFlat",
            [Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)],
            [0, 2, 1, 0, 3, 2]
        );
    }
}
