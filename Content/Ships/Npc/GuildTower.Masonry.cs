/*
 * Puts together the mesh of a tower for one kind and one look, from whole to burnt-out ruin. Build
 * adds walls, floor, crown, guns, banners and rubble to one shared MeshMaker and finishes it last.
 * Damage follows one chain: Wound tells how badly a direction is hit, Rim turns that into the
 * height a wall still has, and IsSound lets battlements, roofs and thorns ask whether their
 * footing is left. Turns are radians from the z axis towards x, as Atan2(x, z) gives them. Works
 * stands apart: it is static and draws a scaffold into a maker of its own.
 */
namespace Harrowdeep.Content;

/// How a tower is put together, whole or in any state of ruin.
sealed partial class GuildTower
{
    /// <summary>
    /// Thick is how far the inner face lies behind the outer one; Course is the height of a row of
    /// stone, to which Rim rounds a broken edge.
    /// </summary>
    const float Thick = 0.95f,
        Course = 0.7f;
    const int Sectors = 8;
    const uint Broken = 0xe2d6bc,
        Charred = 0x231d1a;

    /// Where it is hit first, second and third.
    static readonly (float Turn, float Half)[] wounds = [(3.3f, 0.75f), (0.9f, 0.8f), (5, 0.7f)];

    readonly Kind kind;
    readonly Look look;
    readonly float fineness;
    readonly MeshMaker made;
    readonly Skin wall,
        trim;

    GuildTower(Kind kind, Look look, float fineness)
    {
        (this.kind, this.look, this.fineness) = (kind, look, fineness);
        made = new MeshMaker("Tower") { Fineness = fineness };
        // Soot is squared, so a little of it hardly shows: 0.5 mixes in about 0.11 of black, 1 the
        // full 0.45. The trim is tinted from this wall and so darkens with it.
        wall = new Skin(kind.Wall, Surface.Stone).Mixed(Charred, 0.45f * look.Soot * look.Soot);
        trim = wall.Tinted(0.78f);
    }

    /// <summary>
    /// The count of wounds drives every stage: 0 is whole, 1 has lost tiles, 2 has lost roof and
    /// gun deck, 3 is a ruin. It must not pass 3, the length of wounds, or the span in Wound would
    /// throw.
    /// </summary>
    bool IsWhole => look.Wounds == 0;
    bool IsRuin => look.Wounds > 2;

    Mesh Build()
    {
        // The wall starts at -0.6, below the ground, so that no gap shows under it.
        Shell(Vector2.Zero, Reach, -0.6f, kind.Height, wall);
        if (!IsRuin)
            made.Sheet(Fine(28), 1, (u, v) => Round(u * MathF.Tau, Reach(u * MathF.Tau) * 1.13f - 0.1f * v, 1.1f - 1.6f * v), trim);
        Floor();
        kind.Crown(this);
        Guns();
        Banners();
        Rubble();
        return made.Finish("Tower " + look.Name);
    }

    /// <summary>
    /// At a fineness of 0.65, 40 columns become 26 and 16 become 10. The floor of 8 keeps small
    /// rounds from turning into boxes.
    /// </summary>
    int Fine(int count) => Math.Max(8, (int)(count * fineness));

    float Reach(float turn) => kind.Reach(turn);

    /// 1 in the middle of a wound, 0 where the wall is sound.
    float Wound(float turn)
    {
        var most = 0f;
        // IEEERemainder gives the shorter way round the circle, so a turn of -1 lies 0.28 from the
        // wound at 5, not 6. Divided by its half width of 0.7 that is 0.4, deep in the wound; from
        // 1 on nothing is left of it. Where wounds overlap the stronger one counts, so the result
        // does not add up past 1.
        foreach (var (at, half) in wounds.AsSpan(0, look.Wounds))
            most = MathF.Max(most, Noise.Step(1, 0.35f, MathF.Abs(MathF.IEEERemainder(turn - at, MathF.Tau)) / half));
        return most;
    }

    /// What is left of a wall that stood so high on its foot, in whole courses of stone.
    float Rim(float x, float z, float top, float foot = 0)
    {
        if (IsWhole)
            return top;
        var wound = Wound(MathF.Atan2(x, z));
        // A sound stretch keeps its exact top. Without this way out the raggedness below would
        // chip walls that were never hit.
        if (wound + look.Lost < 0.02f)
            return top;
        var ragged = 0.22f * Noise.At(x * 1.1f + 50, z * 1.1f + 50, look.Wounds);
        // With a top of 10 on a foot of 0, Lost 0.2, Bitten 0.5, a full wound and 0.1 of
        // raggedness, 2 is left; whole courses make that 1.4. The sum may fall below 0, and then
        // the least height in the next line holds: 1.2 for a wall on the ground, 0.1 for one that
        // stands on a deck.
        var left = (top - foot) * (1 - look.Lost - look.Bitten * wound - ragged);
        return foot + MathF.Max(foot > 1 ? 0.1f : 1.2f, MathF.Floor(left / Course) * Course);
    }

    /// <summary>
    /// Takes the height of the point as the wall's full top and asks whether the wall there still
    /// comes within 0.1 of it. Ask with the height of the wall's edge, not with that of the thing
    /// to be put on it.
    /// </summary>
    bool IsSound(Vector3 at) => Rim(at.X, at.Z, at.Y) > at.Y - 0.1f;

    /// A thick wall round a place, black below its wounds, with fresh stone where it broke.
    void Shell(Vector2 centre, Func<float, float> reach, float foot, float top, Skin skin)
    {
        var columns = Fine(40);
        Vector3 At(float u, float inside, Func<float, float> height)
        {
            var turn = u * MathF.Tau;
            var out3 = Round(turn, reach(turn), 0);
            // Rim is asked for the place in the tower and not in this shell, so a corner drum
            // breaks on the side where the tower was hit. The part of the foot below ground does
            // not count as height.
            var y = height(Rim(centre.X + out3.X, centre.Y + out3.Z, top, MathF.Max(0, foot)));
            // The wall leans in from 1.06 of its reach at the ground to 0.94 at the top. It is
            // measured against the unbroken top, so a broken wall keeps its slope.
            var radius = reach(turn) * Noise.Lerp(1.06f, 0.94f, y / top) - inside;
            return new(centre.X + MathF.Sin(turn) * radius, y, centre.Y + MathF.Cos(turn) * radius);
        }
        Skin Smoked(float u, float share)
        {
            var (x, z) = (centre.X + MathF.Sin(u * MathF.Tau), centre.Y + MathF.Cos(u * MathF.Tau));
            // Share is 1 at the rim and 0 at the foot. With full soot the rim goes wholly black in
            // the middle of a wound and 0.6 black elsewhere, while the foot keeps its colour and
            // is only shaded.
            return skin.Mixed(Charred, look.Soot * share * (0.2f + 0.4f * look.Soot + 0.4f * Wound(MathF.Atan2(x, z))))
                .Shaded(0.75f + 0.25f * share);
        }
        made.Sheet(
            columns,
            3,
            (u, v) => At(u, 0, rim => Noise.Lerp(rim, foot, v)),
            (u, v) => Smoked(u, 1 - v),
            static (u, v) => new(u * 34, v * 10)
        );
        if (IsWhole)
            return;
        // The broken edge, laid flat from the outer to the inner face at the height of the rim.
        made.Sheet(
            columns,
            1,
            (u, v) => At(u, Thick * v, static rim => rim),
            new Skin(Broken).Mixed(Charred, 0.55f * look.Soot * look.Soot)
        );
        // Here v climbs from foot to rim, against the order of the outer sheet; that turns the
        // faces inward.
        made.Sheet(columns, 3, (u, v) => At(u, Thick, rim => Noise.Lerp(foot, rim, v)), skin.Mixed(Charred, 0.55f + 0.3f * look.Soot));
    }

    /// The gun deck; later the boards below it, and in the end a heap in which it still glows.
    void Floor()
    {
        var reach = kind.Width - Thick * 0.5f;
        if (look.Wounds < 2)
        {
            Disc(kind.Height - 0.9f, new Skin(kind.Wall, Surface.Stone).Tinted(0.82f));
            return;
        }
        if (!IsRuin)
        {
            Disc(kind.Height * 0.36f, new Skin(0x4a3526, Surface.Planks));
            Beams(kind.Height * 0.36f, 0.5f);
            return;
        }
        // Cut goes by the same fifth of the height when it decides what stays on the stand, so
        // change both together.
        var heap = kind.Height * 0.2f;
        made.Sheet(
            Fine(16),
            4,
            (u, v) => Round(u * MathF.Tau, reach * v, heap * (1 - v * v) + 0.7f + 0.9f * Noise.At(u * 8, v * 4, 3, 8)),
            new Skin(0x4b4038)
        );
        // The embers follow the same curve as the heap, a little higher, so that they lie on it at
        // any distance from the middle.
        for (var i = 0; i < 14; i++)
        {
            var (turn, away, size) = (i * 2.4f, reach * 0.85f * MathF.Sqrt(Noise.Chance(i, 11)), 0.18f + 0.3f * Noise.Chance(i, 13));
            made.Box(
                Round(turn, away, heap * (1 - away * away / reach / reach) + 1.25f),
                new(size, 0.2f, size * 0.7f),
                new Skin(0xff5a14, Surface.Glass, 0.2f, 1),
                i
            );
        }
        Beams(0.8f, 0.3f);

        // What carried floors and roof came down last.
        void Beams(float foot, float high)
        {
            // Each beam leans across the room: its upper end is 2.6 radians further round than its
            // foot.
            for (var i = 0; i < 6; i++)
                made.Bar(
                    Round(i * 1.3f, reach * 0.75f, foot),
                    Round(i * 1.3f + 2.6f, reach * 0.6f, foot + kind.Height * high * (0.5f + 0.6f * Noise.Chance(i, 12))),
                    0.24f,
                    0.18f,
                    5,
                    new Skin(Charred)
                );
        }

        // The edge follows Reach for each turn and ends in the middle of the wall's thickness, so
        // the floor also fills a tower that is not round.
        void Disc(float y, Skin skin) =>
            made.Sheet(Fine(16), 1, (u, v) => Round(u * MathF.Tau, (Reach(u * MathF.Tau) - Thick * 0.5f) * v, y), skin);
    }

    /// Battlements on whatever of the rim still stands.
    void Merlons(Vector2 centre, float radius, float y, int count, float wide)
    {
        for (var i = 0; i < count; i++)
        {
            var at = Round((i + 0.5f) * MathF.Tau / count, radius, y + 0.45f) + new Vector3(centre.X, 0, centre.Y);
            // The test uses the wall's top y, since the block's own middle lies 0.45 above it.
            if (IsSound(at with { Y = y }))
                made.Box(at, new(wide, 0.62f, 0.42f), trim.Tinted(1.3f), (i + 0.5f) * MathF.Tau / count);
        }
    }

    /// A tiled roof with ribs and eaves in the trim's colour. At a wound its tiles are gone and its rafters black; the fire takes all of it.
    void Roof(Vector2 centre, float radius, float eaves, float rise, float bow = 0.45f)
    {
        if (look.Wounds > 1)
            return;
        // v is 0 at the peak and 1 at the eaves. Bow shapes the line between: half way down, the
        // width is 0.5 of the radius for a bow of 0, about 0.39 for 0.45, which hollows the roof,
        // and 0.625 for -0.5, which swells it to a dome.
        Vector3 At(float turn, float v) =>
            Round(turn, radius * v * (1 - bow + bow * v), eaves + rise * (1 - v)) + new Vector3(centre.X, 0, centre.Y);
        // Three pieces across and three down: the outer ones are narrow, and run into the trim.
        static float Narrow(float t) =>
            t < 1 / 3f ? t * 0.36f
            : t > 2 / 3f ? 1 - (1 - t) * 0.36f
            : 0.12f + (t - 1 / 3f) * 2.28f;
        // A third of the way gives 0.43, two thirds 0.86, the end 1. The last row is thus a narrow
        // band, and its lower edge takes the rib colour.
        static float Eaves(float t) => t < 2 / 3f ? t * 1.29f : 0.86f + (t - 2 / 3f) * 0.42f;
        for (var i = 0; i < Sectors; i++)
        {
            var (from, to) = (i * MathF.Tau / Sectors, (i + 1) * MathF.Tau / Sectors);
            // The middle of the sector's eaves, in the tower's space, speaks for the whole sector:
            // it is either fully tiled or bare.
            var middle = At((from + to) / 2, 1);
            if (IsWhole || Wound(MathF.Atan2(middle.X, middle.Z)) < 0.25f)
            {
                var (tiles, rib) = (new Skin(kind.Roof, Surface.Tiles).Tinted(i % 2 == 0 ? 1 : 0.88f), new Skin(kind.Trim, Surface.Tiles));
                // A small dome with pale ribs would pass for a parasol.
                var seam = radius > 4 ? rib : tiles.Tinted(0.7f);
                made.Sheet(
                    3,
                    3,
                    (u, v) => At(Noise.Lerp(from, to, Narrow(u)), Eaves(v)),
                    (u, v) =>
                        (
                            v == 1 ? rib
                            : u is 0 or 1 ? seam
                            : tiles
                        ).Mixed(Charred, look.Soot * 0.35f)
                );
                continue;
            }
            // 0.39 is half a sector, so the rafters of neighbouring bare sectors stand evenly.
            for (var rafter = 0; rafter < 2; rafter++)
                made.Bar(At(from + rafter * 0.39f, 1), At(from + rafter * 0.39f, 0.04f), 0.16f, 0.13f, 4, new Skin(Charred), false);
        }
        made.Blob(new(centre.X, eaves + rise, centre.Y), new Vector3(0.42f), 6, 4, static _ => new Skin(0xe0aa3c, Gloss: 0.8f));
    }

    void Flag(float foot, float top)
    {
        if (look.Wounds > 1)
            return;
        made.Bar(new(0, foot, 0), new(0, top, 0), 0.14f, 0.09f, 5, new Skin(0xe0aa3c, Gloss: 0.75f));
        // The wave grows with u, so the cloth stays fixed to the pole at u 0; it narrows from 2.1
        // there to 1.05 at the free end and sags by 0.5.
        made.Sheet(
            5,
            1,
            (u, v) => new(MathF.Sin(u * 5) * 0.3f * u, top - 0.1f - v * 2.1f * (1 - 0.5f * u) - 0.5f * u, -u * 4.2f),
            new Skin(kind.Roof, Gloss: 0.05f)
        );
    }

    /// Four drums at the corners of a square, each under a dome.
    void Fort()
    {
        foreach (var (x, z) in ((float, float)[])[(1, 1), (1, -1), (-1, 1), (-1, -1)])
        {
            var centre = new Vector2(x, z) * kind.Width * DrumsAt;
            Shell(centre, static _ => DrumReach, -0.6f, kind.Height + 1.6f, wall.Tinted(1.06f));
            // A drum is roofed only if the wall at its middle is unbroken; otherwise a dome would
            // hang over a gap.
            if (IsSound(new(centre.X, kind.Height + 1.6f, centre.Y)))
                Roof(centre, 2.7f, kind.Height + 1.4f, 2.5f, -0.5f);
        }
        foreach (var turn in new[] { 0, MathF.PI / 2, MathF.PI, MathF.PI * 1.5f })
            for (var i = -1; i <= 1; i++)
            {
                // Goes out to the side of the square, then sideways along it in steps of 1.7, for
                // three blocks a side.
                var at = Round(turn, kind.Width * 0.9f, kind.Height) + Round(turn + MathF.PI / 2, i * 1.7f, 0);
                if (IsSound(at))
                    made.Box(at with { Y = kind.Height + 0.4f }, new(0.62f, 0.62f, 0.45f), trim.Tinted(1.3f), turn);
            }
        if (look.Wounds < 2)
            made.Bar(new(0, kind.Height - 1, 0), new(0, kind.Height + 1.2f, 0), 2.1f, 2, 12, wall.Tinted(0.9f), false);
        Roof(Vector2.Zero, 2.8f, kind.Height + 1, 2, 0);
        Flag(kind.Height + 2.6f, kind.Height + 7);
    }

    /// A slim shaft that carries a ring of long guns, and a spire above them.
    void Spire()
    {
        var deck = kind.Height * 0.57f;
        if (!IsRuin)
        {
            // The foot of this parapet is the deck, so Rim may break it down to 0.1 above the
            // boards.
            Shell(Vector2.Zero, static _ => 5.9f, deck, deck + 1.4f, trim);
            made.Sheet(Fine(24), 1, (u, v) => Round(u * MathF.Tau, Noise.Lerp(6, 3.8f, v), deck - 2.2f * v), trim.Tinted(0.8f));
            made.Sheet(
                Fine(24),
                1,
                (u, v) => Round(u * MathF.Tau, Noise.Lerp(3.6f, 5.8f, v), deck + 0.35f),
                new Skin(0x6b4a30, Surface.Planks)
            );
        }
        Merlons(Vector2.Zero, kind.Width * 0.98f, kind.Height, 8, 0.55f);
        Roof(Vector2.Zero, 4.3f, kind.Height + 0.5f, 8.2f, 0.35f);
        // Iron thorns round the spire.
        if (look.Wounds < 2)
            for (var i = 0; i < 8; i++)
            {
                var turn = i * MathF.Tau / 8;
                // Asks for the shaft's own edge, since the thorns spring from there; they lean out
                // from 4.1 to 5.6 as they rise.
                if (IsSound(Round(turn, kind.Width, kind.Height)))
                    made.Bar(
                        Round(turn, 4.1f, kind.Height + 0.5f),
                        Round(turn, 5.6f, kind.Height + 3.2f),
                        0.26f,
                        0.03f,
                        5,
                        new Skin(kind.Trim, Gloss: 0.6f),
                        false
                    );
            }
        // The pole starts at 8, below the spire's peak at 8.7, so that no gap shows between them.
        Flag(kind.Height + 8, kind.Height + 12);
    }

    /// A drum with a crown of battlements round its roof.
    void Drum()
    {
        var crown = kind.Height + 0.6f;
        if (look.Wounds < 2)
        {
            Shell(Vector2.Zero, _ => kind.Width * 1.14f, kind.Height - 1.2f, crown, trim);
            made.Sheet(
                Fine(24),
                1,
                (u, v) => Round(u * MathF.Tau, kind.Width * Noise.Lerp(1.2f, 0.95f, v), kind.Height - 1.2f - 1.1f * v),
                trim.Tinted(0.8f)
            );
        }
        if (IsWhole)
            made.Sheet(Fine(24), 1, (u, v) => Round(u * MathF.Tau, kind.Width * Noise.Lerp(0.6f, 1.1f, v), crown), trim.Tinted(1.15f));
        Merlons(Vector2.Zero, kind.Width * 1.04f, crown, 12, 0.75f);
        // The turret ends 2.2 above the wall and its roof begins at 1.7, so the eaves hide its
        // top.
        if (look.Wounds < 2)
            made.Bar(
                new(0, kind.Height - 1, 0),
                new(0, kind.Height + 2.2f, 0),
                kind.Width * 0.62f,
                kind.Width * 0.6f,
                12,
                wall.Tinted(0.85f),
                false
            );
        Roof(Vector2.Zero, kind.Width * 0.88f, kind.Height + 1.7f, 4.6f);
        Flag(kind.Height + 5.9f, kind.Height + 10.2f);
    }

    void Guns()
    {
        var (iron, number) = (new Skin(0x26262b, Gloss: 0.6f), 0);
        foreach (var (turn, radius, y) in kind.Ports)
        {
            // A gun needs 1.4 of wall above it. From the second wound on, chance takes more of
            // them; number goes up only when chance is asked, so the guns lost depend on the order
            // of the ports.
            if (Rim(MathF.Sin(turn), MathF.Cos(turn), kind.Height) < y + 1.4f || look.Wounds > 1 && Noise.Chance(number++, 21) < 0.4f)
                continue;
            if (!kind.HasLongGuns)
            {
                made.Box(Round(turn, radius, y), new(0.95f, 0.9f, 0.34f), trim.Tinted(1.35f), turn);
                made.Box(Round(turn, radius + 0.12f, y), new(0.62f, 0.58f, 0.3f), new Skin(0x17120f), turn);
            }
            var muzzle = radius + kind.Barrel;
            // The barrel rises by 0.25 towards its muzzle, and the thicker ring below must use the
            // same height to sit on its end.
            made.Bar(Round(turn, radius, y), Round(turn, muzzle, y + 0.25f), 0.52f, 0.36f, 8, iron, false);
            made.Bar(Round(turn, muzzle - 0.3f, y + 0.25f), Round(turn, muzzle + 0.05f, y + 0.25f), 0.5f, 0.5f, 8, iron);
        }
    }

    /// Cloth between the guns, and light in the windows above it, as long as somebody is at home.
    void Banners()
    {
        if (kind.HasLongGuns && IsRuin)
            return;
        for (var i = 0; i < 4; i++)
        {
            var turn = (i + 0.5f) * MathF.Tau / 4 + (kind.Corners > 0 ? MathF.PI / 4 + 0.36f : 0);
            // Cloth hangs from a set share of the height, or from 0.2 below a rim that has sunk
            // lower. On a whole tower 10 high with short guns it goes from 9 down to 3; long guns
            // make that 4 down to 1.4.
            var top = MathF.Min(kind.Height * (kind.HasLongGuns ? 0.4f : 0.9f), Rim(MathF.Sin(turn), MathF.Cos(turn), kind.Height) - 0.2f);
            var foot = MathF.Max(kind.Height * 0.14f, top - kind.Height * (IsWhole ? 0.6f : 0.5f - 0.3f * Noise.Chance(i, 31)));
            if (top - foot < 0.8f)
                continue;
            // The narrower cloth lies 0.12 further out, so the trim's colour shows as a border on
            // both sides.
            Cloth(1, kind.Trim, 0.16f);
            Cloth(0.74f, kind.Roof, 0.28f);
            void Cloth(float share, uint rgb, float away) =>
                made.Sheet(
                    2,
                    3,
                    (u, v) =>
                    {
                        // Dividing by the width turns a length into an angle, so banners are about
                        // equally wide on slim and stout towers.
                        var at = turn + (2 * u - 1) * share * 0.95f / kind.Width;
                        var y = Noise.Lerp(top, foot + 0.5f * MathF.Abs(2 * u - 1), v);
                        // The same slope as in Shell; if one changes without the other, the cloth
                        // sinks into the wall or floats before it.
                        return Round(at, Reach(at) * Noise.Lerp(1.06f, 0.94f, y / kind.Height) + away, y);
                    },
                    new Skin(rgb, Gloss: 0.05f).Mixed(Charred, look.Soot * 0.4f)
                );
        }
    }

    /// Blocks and tiles below the wounds: even from a ruin one still reads what it was.
    void Rubble()
    {
        // Takes the wounds in turn, so each gets its share of the blocks. A look without wounds
        // must have no rubble, for the remainder by look.Wounds would divide by zero.
        for (var i = 0; i < look.Rubble; i++)
        {
            var (at, half) = wounds[i % look.Wounds];
            var turn = at + (Noise.Chance(i, 41) - 0.5f) * 2.4f * half;
            var size = 0.35f + 0.6f * Noise.Chance(i, 42);
            var skin =
                i % 4 == 3
                    ? new Skin(i % 8 == 3 ? kind.Roof : kind.Trim)
                    : new Skin(Skin.Mix(kind.Wall, Broken, Noise.Chance(i, 43))).Tinted(0.9f);
            // The block is turned about its own middle and then moved; the other way round it
            // would swing about the tower's axis.
            made.In(
                Matrix4x4.CreateFromYawPitchRoll(i, i * 0.7f, i * 0.4f)
                    * Matrix4x4.CreateTranslation(Round(turn, Reach(turn) + 0.4f + 1.5f * Noise.Chance(i, 44), size * 0.4f)),
                () => made.Box(default, new Vector3(1.2f, 0.7f, 0.9f) * size, skin)
            );
        }
    }

    /// Poles and boards round a tower that grows, and a crane that lifts its next stone.
    static Mesh Works(Kind kind)
    {
        var (made, timber, boards) = (new MeshMaker("Works"), new Skin(0xb98a52), new Skin(0xcda26a, Surface.Planks));
        const int Poles = 10;
        var (reach, top) = (kind.Width * (1.12f + kind.Corners) + 0.6f, kind.Height + 1.5f);
        for (var i = 0; i < Poles; i++)
        {
            var (turn, next) = (i * MathF.Tau / Poles, (i + 1) * MathF.Tau / Poles);
            made.Bar(Round(turn, reach, -0.4f), Round(turn, reach, top + 0.8f * Noise.Chance(i, 51)), 0.17f, 0.13f, 5, timber);
            // Storeys lie at 2.6, 5.7, 8.8 and so on, as long as they are below the top of the
            // scaffold.
            for (var y = 2.6f; y < top; y += 3.1f)
            {
                made.Bar(Round(turn, reach, y), Round(next, reach, y), 0.11f, 0.11f, 4, timber, false);
                if (Noise.Chance(i, (int)y, 52) < 0.72f)
                    made.Quad(
                        Round(next, reach - 1.05f, y + 0.15f),
                        Round(turn, reach - 1.05f, y + 0.15f),
                        Round(turn, reach + 0.15f, y + 0.15f),
                        Round(next, reach + 0.15f, y + 0.15f),
                        boards
                    );
                // Braces cross every third bay. The lowest storeys have whole parts 2, 5 and 8,
                // which all leave 2, so there the braces stand above one another. Min stops the
                // highest one at the top.
                if (i % 3 == (int)y % 3)
                    made.Bar(Round(turn, reach, y), Round(next, reach, MathF.Min(top, y + 3.1f)), 0.1f, 0.1f, 4, timber, false);
            }
        }
        // The crane stands on the ring of poles and leans in to half its reach; the hook hangs 3.5
        // straight below its head, and the stone is drawn round the hook.
        Vector3 foot = Round(2.4f, reach, top - 0.6f),
            head = Round(2.4f, reach * 0.5f, top + 5),
            hook = head with { Y = top + 1.5f };
        made.Bar(foot, head, 0.26f, 0.18f, 6, timber.Tinted(0.8f));
        made.Bar(Round(1.9f, reach, top - 0.6f), head, 0.15f, 0.12f, 5, timber.Tinted(0.8f));
        made.Bar(head, hook, 0.07f, 0.07f, 4, new Skin(0x3a2c20));
        made.Box(hook, new(1, 0.6f, 0.7f), new Skin(kind.Wall, Surface.Stone), 0.5f);
        return made.Finish("Works");
    }
}
