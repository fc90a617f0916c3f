/*
 * Builds one mesh for each kind of ammunition and adds it to the output. Make gives every form a
 * new MeshMaker that starts in the body part, and the form adds its solids through the helpers
 * below. A solid goes into the part chosen last, so the order of calls decides what is body and
 * what is trim. Band returns to the body when done; Nose, Cross, Spots and Spikes leave the trim
 * chosen, so body pieces have to come before them.
 */
namespace Harrowdeep.Content;

/// What guns throw, one form for each kind of ammunition, about a metre across. Its body and what is mounted on it are two parts:
/// the game gives each a colour of its own.
static class Projectiles
{
    const string Body = "body",
        Trim = "trim";

    /// <summary>
    /// Both are white, so the forms bring no colour of their own; shaded only sets some pieces off
    /// within the same part.
    /// </summary>
    static readonly Skin plain = new(0xffffff),
        shaded = new(0xffffff, Shade: 0.7f);

    static readonly Vector3[] axes = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];

    // csharpier-ignore
    static readonly (string Ammunition, Action<MeshMaker> Make)[] forms =
    [
        ("round",       static made => { Ball(made, 0.5f); Band(made, Vector3.UnitY, 0.51f, 0.05f); }),
        ("ice",         static made => Crystals(made, 0.2f)),
        ("skull",       Skull),
        ("flare",       static made => { Case(made, 0.2f); Nose(made, 0.24f, 0.5f); }),
        ("grape",       Grape),
        ("stone",       static made => { Lump(made, 0.5f, 0.45f); made.Part(Trim); Lump(made, 0.24f, 0.3f, new(0.3f, 0.2f, 0.1f)); }),
        ("heated",      static made => { Ball(made, 0.46f); foreach (var axis in axes) Band(made, axis, 0.5f, 0.07f); }),
        ("hollow",      static made => { Case(made, 0.27f); Nose(made, 0.28f, 0.6f); }),
        ("repair",      static made => { Ball(made, 0.44f); Cross(made); }),
        ("shrapnel",    static made => Spikes(made, 12, 0.26f, 0.62f)),
        ("confetti",    static made => { Ball(made, 0.42f); Spots(made, 14, 0.42f); }),
        ("splinter",    Splinters),
        ("explosive",   Bomb),
        ("burning_ice", static made => Crystals(made, 0.32f)),
    ];

    [Step("projectiles")]
    static void Make(Output output)
    {
        foreach (var (ammunition, make) in forms)
        {
            // A new maker for each form keeps the part chosen by one from reaching the next.
            var made = new MeshMaker(Body);
            make(made);
            output.Add("Fx/Projectiles/projectiles/projectile_" + ammunition, made.Finish("projectile_" + ammunition));
        }
    }

    /// <summary>
    /// The ball lands in whichever part is chosen: body for the round shot, trim for the skull's
    /// eyes.
    /// </summary>
    static void Ball(MeshMaker made, float radius, Vector3 at = default) =>
        made.Blob(at, new(radius), 12, 8, _ => plain, roundNormals: true);

    static void Lump(MeshMaker made, float radius, float lumps, Vector3 at = default) =>
        made.Blob(at, new(radius), 9, 7, _ => plain, lumps, 5);

    /// <summary>
    /// The radius has to be larger than the ball's for the band to show: 0.51 around 0.5 for the
    /// round shot.
    /// </summary>
    static void Band(MeshMaker made, Vector3 axis, float radius, float half)
    {
        made.Part(Trim);
        made.Bar(axis * -half, axis * half, radius, radius, 14, plain);
        // Going back to the body lets forms call this several times or add body pieces afterwards.
        made.Part(Body);
    }

    /// Evenly strewn directions, the same every time.
    static Vector3 Direction(int number, int of)
    {
        // Heights are equally spaced, and the half keeps them off the poles: of 9 directions,
        // number 0 has 0.89, number 4 has 0 and number 8 has -0.89.
        var up = 1 - 2 * (number + 0.5f) / of;
        // Each direction turns on by the golden angle, about 137.5 degrees, so neighbours do not
        // line up. The root below gives the result length 1.
        var (sin, cos) = MathF.SinCos(number * 2.399963f);
        return new Vector3(cos * MathF.Sqrt(1 - up * up), up, sin * MathF.Sqrt(1 - up * up));
    }

    static void Spikes(MeshMaker made, int count, float core, float reach)
    {
        Ball(made, core);
        made.Part(Trim);
        // Spikes start at 0.7 of the core's radius, inside the ball, so no foot shows.
        for (var i = 0; i < count; i++)
            made.Bar(Direction(i, count) * core * 0.7f, Direction(i, count) * reach, 0.13f, 0.01f, 4, plain);
    }

    static void Crystals(MeshMaker made, float core)
    {
        for (var i = 0; i < 9; i++)
        {
            var away = Direction(i, 9);
            // A crystal widens from 0.10 to 0.15, and the next bar takes over at the same place
            // and width and runs to a point.
            made.Bar(away * 0.05f, away * 0.32f, 0.10f, 0.15f, 5, i % 2 == 0 ? plain : shaded);
            // Lengths go round in threes: 0.5, 0.62 and 0.74.
            made.Bar(away * 0.32f, away * (0.5f + 0.12f * (i % 3)), 0.15f, 0.01f, 5, plain);
        }
        made.Part(Trim);
        // The core comes after the switch, so it takes the trim's colour and can differ from the
        // crystals.
        Ball(made, core);
    }

    static void Skull(MeshMaker made)
    {
        made.Blob(new(0, 0.08f, 0), new(0.42f, 0.4f, 0.46f), 12, 8, _ => plain, roundNormals: true);
        made.Box(new(0, -0.3f, 0.2f), new(0.2f, 0.14f, 0.17f), shaded);
        made.Part(Trim);
        // The eyes sit at 0.38 forward and bulge out of the skull's front.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Ball(made, 0.13f, new(side * 0.17f, 0.04f, 0.38f));
    }

    static void Grape(MeshMaker made)
    {
        // Nine balls of 0.24 sit 0.34 from the middle, so the cluster reaches 0.58.
        for (var i = 0; i < 9; i++)
            Ball(made, 0.24f, Direction(i, 9) * 0.34f);
        Band(made, Vector3.UnitY, 0.3f, 0.06f);
    }

    /// A case that flies with its nose ahead.
    static void Case(MeshMaker made, float radius)
    {
        made.Bar(new(0, 0, -0.55f), new(0, 0, 0.25f), radius, radius, 12, plain);
        made.Bar(new(0, 0, -0.6f), new(0, 0, -0.45f), radius * 1.15f, radius * 1.15f, 12, shaded);
    }

    /// <summary>
    /// The collar starts at 0.22, inside the case that ends at 0.25. The tip lies at 0.25 + length,
    /// so length must be above 0.07 for the cone to point ahead.
    /// </summary>
    static void Nose(MeshMaker made, float radius, float length)
    {
        made.Part(Trim);
        made.Bar(new(0, 0, 0.22f), new(0, 0, 0.32f), radius, radius, 12, plain);
        made.Bar(new(0, 0, 0.32f), new(0, 0, 0.25f + length), radius * 0.85f, 0.02f, 12, plain);
    }

    static void Cross(MeshMaker made)
    {
        // The arms reach 0.49, just beyond the repair shot's ball of 0.44, so only their ends
        // show.
        made.Part(Trim);
        made.Box(Vector3.Zero, new(0.49f, 0.13f, 0.13f), plain);
        made.Box(Vector3.Zero, new(0.13f, 0.49f, 0.13f), plain);
        made.Box(Vector3.Zero, new(0.13f, 0.13f, 0.49f), plain);
    }

    /// <summary>
    /// Pass the ball's own radius: the spots are centred on its surface and half sunk into it.
    /// </summary>
    static void Spots(MeshMaker made, int count, float radius)
    {
        made.Part(Trim);
        for (var i = 0; i < count; i++)
            Ball(made, 0.1f, Direction(i, count) * radius);
    }

    static void Splinters(MeshMaker made)
    {
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
            // Six splinters stand in a ring and the seventh, number 6, fills the middle.
            var at = i == 6 ? Vector3.Zero : new Vector3(cos, sin, 0) * 0.19f;
            // The remainders stagger both ends, so the bundle looks uneven: the backs lie at -0.5,
            // -0.58 and -0.66.
            made.Bar(at with { Z = -0.5f - 0.08f * (i % 3) }, at with { Z = 0.4f }, 0.09f, 0.1f, 5, i % 2 == 0 ? plain : shaded);
            made.Bar(at with { Z = 0.4f }, at with { Z = 0.62f + 0.05f * (i % 2) }, 0.1f, 0.01f, 5, plain);
        }
        made.Part(Trim);
        // The two bands have a radius of 0.32, enough to enclose the splinters, which reach 0.19 +
        // 0.1.
        foreach (var z in (ReadOnlySpan<float>)[-0.3f, 0.2f])
            made.Bar(new(0, 0, z - 0.05f), new(0, 0, z + 0.05f), 0.32f, 0.32f, 10, plain);
    }

    static void Bomb(MeshMaker made)
    {
        Ball(made, 0.46f);
        made.Bar(new(0, 0.38f, 0), new(0, 0.54f, 0), 0.15f, 0.14f, 10, shaded);
        made.Part(Trim);
        // The fuse bends as it rises and at t = 1 is at about (0.07, 0.72), where the last ball
        // covers its end.
        made.Tube(static t => new(0.12f * MathF.Sin(t * 2.5f), 0.52f + 0.2f * t, 0), static _ => 0.035f, 3, 5, plain);
        Ball(made, 0.12f, new(0.08f, 0.76f, 0));
    }
}
