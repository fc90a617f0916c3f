namespace Harrowdeep.Content;

/// What makes a keep's island a harbour that a guild holds: moles round quiet water with a gate in them, and stands of stone for its towers.
static partial class Landmarks
{
    /// Towers stand at this height, in the middle of their stand.
    public const float StandHeight = 2;

    const float StandReach = 11.5f,
        Kerb = 9.2f;

    /// The moles run from the keep's shore to the gate, round the middle of their water. Turns are counted from the way that the gate looks.
    public const float MoleReach = 46;
    const float MoleShore = 2.74f,
        MoleGate = 0.5f,
        MoleTop = 1.7f,
        MoleWide = 2.6f;

    /// Two of the stands on each side are part of the moles: there a tower looks both ways.
    static readonly float[] moleStands = [1.012f, 1.833f];

    public static bool IsHarbour(MapRecipe.Mark mark) => mark.kind == "harbour";

    /// Nobody has trodden a path to what stands in the water.
    public static bool IsOnFoot(MapRecipe.Mark mark) => !bodies.ContainsKey(mark.kind);

    static readonly Skin paving = new(0xcdbf9f, Surface.Stone, 0.08f),
        socket = new(0x39322c, Surface.Stone);

    static Vector3 Round(float turn, float radius, float y) => new(MathF.Sin(turn) * radius, y, MathF.Cos(turn) * radius);

    /// A crag cut flat. While it is empty, the first course of a wall lies round a dark socket, with gold in it and stones ready beside it:
    /// a tower hides all but the kerb and the crane.
    static void Stand(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        Crag(made, biome);
        Ring(Kerb, 7, StandHeight, paving);
        made.Bar(new(0, 0.4f, 0), new(0, StandHeight + 0.35f, 0), Kerb + 0.5f, Kerb + 0.1f, 28, stone, false);
        Ring(Kerb + 0.1f, Kerb - 0.7f, StandHeight + 0.35f, stone.Tinted(1.18f));
        Ring(7, 5.3f, StandHeight, paving.Tinted(0.8f));
        Ring(5.3f, 0, StandHeight, socket);
        for (var i = 0; i < 12; i++)
            if (i % 3 != 2)
                made.Box(
                    Round(i * MathF.Tau / 12, 4.75f, StandHeight + 0.3f),
                    new(1.08f, 0.35f + 0.25f * (i % 3), 0.5f),
                    paving.Tinted(1.18f - 0.1f * Noise.Chance(i, 71)),
                    i * MathF.Tau / 12
                );
        for (var i = 0; i < 8; i++)
        {
            var (turn, reach) = (i * MathF.Tau / 8, i % 2 == 0 ? 3.7f : 2.2f);
            made.Triangle(
                Round(turn + MathF.PI / 2, 0.55f, StandHeight + 0.1f),
                Round(turn, reach, StandHeight + 0.1f),
                Round(turn - MathF.PI / 2, 0.55f, StandHeight + 0.1f),
                gold.Tinted(i % 2 == 0 ? 1 : 0.8f)
            );
        }
        foreach (var (turn, high) in new[] { (2.75f, 0), (2.95f, 0), (3.15f, 0), (2.85f, 1), (3.05f, 1) })
            made.Box(
                Round(turn, 7.5f, StandHeight + 0.45f + 0.9f * high),
                new(0.66f, 0.45f, 0.6f),
                stone.Tinted(0.8f + 0.2f * Noise.Chance((int)(turn * 20), 72)),
                turn
            );
        Crane(made);

        void Ring(float from, float to, float y, Skin skin)
        {
            Vector3 At(float u, float v) => Round(u * MathF.Tau, Noise.Lerp(to, from, v), y);
            made.Sheet(28, 1, At, (_, _) => skin, (u, v) => new(At(u, v).X, At(u, v).Z));
        }
    }

    /// It lifts stones first, and shot and powder later; its arm reaches over the water, clear of any tower.
    static void Crane(MeshMaker made)
    {
        Vector3 foot = Round(0, 8.2f, StandHeight),
            head = new(4.6f, StandHeight + 6.4f, 9.8f),
            hook = head with { Y = 3.6f };
        made.Bar(foot, foot with { Y = StandHeight + 5 }, 0.34f, 0.28f, 6, boards.Tinted(0.8f));
        made.Bar(foot with { Y = StandHeight + 2.6f }, head, 0.24f, 0.18f, 6, boards);
        made.Bar(foot with { Y = StandHeight + 5 }, head, 0.07f, 0.07f, 4, boards.Tinted(0.4f), false);
        made.Bar(head, hook, 0.06f, 0.06f, 4, boards.Tinted(0.4f), false);
        made.Box(hook, new(0.6f, 0.45f, 0.5f), stone, 0.4f);
        made.Box(foot + new Vector3(0, 0.4f, 0), new(0.8f, 0.4f, 0.8f), stone.Tinted(0.9f));
    }

    /// Ledges from the sea bed up, wide and dark where the sea wets them.
    static void Crag(MeshMaker made, Biome biome)
    {
        const int Sides = 18;
        (float Y, float Out, uint Rgb)[] steps =
        [
            (-5, 13.2f, 0),
            (0.5f, 11.6f, 0x4c463e),
            (0.75f, 10.9f, 0x8f8474),
            (1.5f, 10.4f, 0x665d50),
            (1.7f, 9.3f, 0xa3977f),
        ];
        Vector3 Place(int i, int step)
        {
            // The edge of a ledge and the wall below it stand out alike.
            var rough = step == steps.Length - 1 ? 1 : 0.93f + 0.15f * Noise.Chance(i % Sides, step / 2, 61);
            return Round(
                i % Sides * MathF.Tau / Sides,
                steps[step].Out * rough,
                steps[step].Y * (0.85f + 0.3f * Noise.Chance(i % Sides, step, 62))
            );
        }
        for (var step = 0; step + 1 < steps.Length; step++)
        for (var i = 0; i < Sides; i++)
        {
            var rgb = step == 3 && Noise.Chance(i, 67) > 0.55f ? biome.Moss : steps[step + 1].Rgb;
            made.Quad(
                Place(i, step),
                Place(i + 1, step),
                Place(i + 1, step + 1),
                Place(i, step + 1),
                new Skin(rgb).Tinted(0.88f + 0.24f * Noise.Chance(i, step, 63))
            );
        }
    }

    /// A little beside its middle: what is asked there would slip between the triangles.
    static void StandBody(MeshMaker made) =>
        made.Bar(new(0.3f, -3, 0.2f), new(0.3f, StandHeight, 0.2f), StandReach, StandReach, 12, default);

    /// Two moles round quiet water, and a gate between them that looks along z. Its wings stand open: who is no friend has met the towers first.
    static void Harbour(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // From the water outside to that inside: how far from the middle of the mole, how high.
        (float Out, float Y, Skin Skin)[] profile =
        [
            (6.4f, -4, new(0x4c463e)),
            (4.4f, 0.3f, new(0x4c463e)),
            (2.9f, 1.1f, new(0x8f8474)),
            (MoleWide, MoleTop + 1, stone),
            (1.8f, MoleTop + 1, stone.Tinted(1.15f)),
            (1.75f, MoleTop, paving),
            (-MoleWide, MoleTop, paving),
            (-2.8f, -4, stone.Tinted(0.6f)),
        ];
        foreach (var side in new[] { -1, 1 })
        {
            const float Gap = (Kerb - 0.4f) / MoleReach;
            float[] ends = [MoleGate, .. moleStands.SelectMany(static at => new[] { at - Gap, at + Gap }), MoleShore];
            for (var piece = 0; piece < ends.Length; piece += 2)
            for (var i = 0; i + 1 < profile.Length; i++)
            {
                var (a, b, from, to) = (profile[i], profile[i + 1], ends[piece], ends[piece + 1]);
                made.Sheet(
                    10,
                    1,
                    (u, v) =>
                    {
                        var turn = Noise.Lerp(from, to, u);
                        var rough = i < 2 ? 0.9f * (Noise.At(turn * 22, 5, i + (int)v) - 0.5f) : 0;
                        return Round(side * turn, MoleReach + Noise.Lerp(a.Out, b.Out, v) + rough * (1 - v), Noise.Lerp(a.Y, b.Y, v));
                    },
                    (_, _) => b.Skin,
                    (u, v) => new((to - from) * u * MoleReach, v * 3)
                );
            }
            Gatehouse(made, side);
            foreach (var turn in new[] { 0.72f, 1.42f, 2.18f, 2.44f })
            {
                var at = Round(side * turn, MoleReach - 1.7f, MoleTop);
                made.Bar(at, at + new Vector3(0, 3, 0), 0.12f, 0.1f, 5, iron);
                made.Box(at + new Vector3(0, 3.2f, 0), new(0.3f, 0.36f, 0.3f), lamp);
            }
        }
        Quay(made);
    }

    /// Before the keep's own gate ships lie at a quay, and its court is paved.
    static void Quay(MeshMaker made)
    {
        const float Top = 2.4f,
            Front = -19.5f;
        made.Box(new(0, Top - 4, -31), new(16, 4, 11), paving);
        made.Box(new(0, Top - 4, (Front - 24) / 2), new(11, 4, (Front + 24) / -2), paving.Tinted(1.05f));
        made.Box(new(0, Top + 0.12f, Front - 0.4f), new(11.2f, 0.22f, 0.5f), stone.Tinted(1.2f));
        for (var i = 0; i < 5; i++)
            made.Bar(new(i * 4.6f - 9.2f, Top, Front - 1), new(i * 4.6f - 9.2f, Top + 0.9f, Front - 1), 0.26f, 0.32f, 6, iron);
        for (var i = 0; i < 14; i++)
        {
            var (x, size) = (5 + 5 * Noise.Chance(i, 81), 0.35f + 0.3f * Noise.Chance(i, 82));
            made.Box(
                new(i % 2 == 0 ? x : -x, Top + size, -21.5f - 2 * Noise.Chance(i, 83)),
                new(size),
                boards.Tinted(0.75f + 0.4f * Noise.Chance(i, 84)),
                i
            );
        }
        for (var i = 0; i < 9; i++)
            People.Stand(
                made,
                new(12 * Noise.Chance(i, 85) - 6, Top, -19.5f - 16 * Noise.Chance(i, 86)),
                i % 3 == 0 ? 0x3c5f86u
                    : i % 3 == 1 ? 0xb04a36u
                    : 0xd8cfb8u
            );
        // Carpet and banners lead the way in.
        made.Box(new(0, Top + 0.04f, -27), new(1.5f, 0.06f, 8.5f), new(0x9c2f2a));
        foreach (var x in new[] { -5.4f, 5.4f })
        {
            made.Bar(new(x, Top, Front - 2), new(x, Top + 8, Front - 2), 0.16f, 0.12f, 5, gold);
            made.Sheet(
                2,
                4,
                (u, v) =>
                    new(
                        x + (u - 0.5f) * 2.2f,
                        Top + 7.7f - v * 5 + 0.5f * MathF.Abs(2 * u - 1) * v,
                        Front - 1.8f + 0.25f * MathF.Sin(v * 4)
                    ),
                new Skin(0x3c5f86, Gloss: 0.05f)
            );
        }
    }

    static void Gatehouse(MeshMaker made, int side)
    {
        var foot = Round(side * MoleGate, MoleReach, 0);
        void Drum(float from, float to, float radius, float next, Skin skin) =>
            made.Bar(foot with { Y = from }, foot with { Y = to }, radius, next, 14, skin);
        Drum(-5, 1, 5.6f, 4.9f, new(0x5c5449));
        Drum(1, 11, 4.1f, 3.7f, stone);
        Drum(10, 11.4f, 4.5f, 4.6f, stone.Tinted(0.88f));
        for (var i = 0; i < 8; i++)
            made.Box(foot + Round(i * MathF.Tau / 8, 4.2f, 11.9f), new(0.8f, 0.6f, 0.4f), stone.Tinted(1.1f), i * MathF.Tau / 8);
        Drum(11.4f, 13.6f, 2.3f, 2.2f, lamp);
        Drum(13.6f, 17.4f, 3.2f, 0.1f, new(0x3c5f86, Surface.Tiles));
        made.Blob(foot with { Y = 17.6f }, new(0.45f, 0.6f, 0.45f), 6, 5, static _ => gold);
        // A wing of beams and iron, swung out along the channel.
        var hinge = foot - new Vector3(side * 4, 0, 0);
        for (var i = 0; i < 5; i++)
            made.Bar(
                hinge + new Vector3(0, -1, i * 2.6f + 3),
                hinge + new Vector3(0, 4.4f, i * 2.6f + 3),
                0.3f,
                0.26f,
                5,
                boards.Tinted(0.75f)
            );
        foreach (var y in new[] { 0.9f, 3.4f })
            made.Bar(hinge + new Vector3(0, y, 0), hinge + new Vector3(0, y, 14), 0.34f, 0.3f, 5, iron);
    }

    static void HarbourBody(MeshMaker made)
    {
        const int Pieces = 12;
        foreach (var side in new[] { -1, 1 })
        {
            for (var i = 0; i < Pieces; i++)
            {
                Vector3 from = Round(side * Noise.Lerp(MoleGate, MoleShore, i / (float)Pieces), MoleReach, 0),
                    to = Round(side * Noise.Lerp(MoleGate, MoleShore, (i + 1f) / Pieces), MoleReach, 0);
                made.Box(
                    (from + to) / 2,
                    new(4, 3, Vector3.Distance(from, to) / 2 + 0.5f),
                    default,
                    MathF.Atan2(to.X - from.X, to.Z - from.Z)
                );
            }
            made.Bar(Round(side * MoleGate, MoleReach, -3), Round(side * MoleGate, MoleReach, 3), 5.4f, 5.4f, 10, default);
        }
        made.Box(new(0, 0, -31.5f), new(16, 3, 12), default);
    }
}
