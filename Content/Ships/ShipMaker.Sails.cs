/*
 * Builds the ship's cloth and the spars and ropes that carry it. The square, lateen, junk and gaff
 * sails describe their surface as a function of (u, v), wrap it in a Cloth and give it to Hoist,
 * which lays the sheet and lets Paint add signs on the same grid; jibs, flags and pennants lay
 * their own sheets. In all of them v runs from the upper edge at 0 to the lower at 1. The mesh
 * maker keeps a current part: whoever lays cloth selects Sails and must go back to Rig, or the
 * spars and ropes that follow would end up in the sail mesh.
 */
namespace Harrowdeep.Content;

/// Everything of cloth. It lies in its rest shape here; the shader fills it with wind.
sealed partial class ShipMaker
{
    /// <summary>
    /// Hoist and Paint must use the same counts, or the painted layers would bend at other places
    /// than the cloth below them. Jibs take half as many columns: 5, 3 or 2.
    /// </summary>
    int ClothColumns =>
        ship.Detail switch
        {
            2 => 10,
            1 => 6,
            _ => 4,
        };
    int ClothRows =>
        ship.Detail switch
        {
            2 => 8,
            1 => 5,
            _ => 3,
        };

    /// One piece of cloth: a point for every (u, v), the way it faces, and its own directions along and down.
    readonly record struct Cloth(
        Func<float, float, Vector3> Point,
        Func<float, float, (float, float)> Freedom,
        Vector3 Face,
        Vector3 Along,
        float Width,
        float Height
    );

    /// <summary>
    /// Lays the sheet, then the pattern 0.05 off the cloth and the emblem 0.1 off it, so that the
    /// emblem lies over the pattern. Texture coordinates are in lengths, not shares, which keeps
    /// the weave equally coarse on large and small sails; seam shifts them so that sails differ.
    /// </summary>
    void Hoist(in Cloth cloth, uint rgb, int seam, bool bearsSign)
    {
        made.Part("Sails");
        var (width, height) = (cloth.Width, cloth.Height);
        var skin = new Skin(rgb, Surface.Sail, 0.05f, ship.IsTorn ? 1 : 0);
        made.Sheet(
            ClothColumns,
            ClothRows,
            cloth.Point,
            (_, v) => skin.Shaded(1 - 0.12f * Noise.Step(0.08f, 0, v)),
            (u, v) => new Vector2(u * width + seam, v * height),
            cloth.Freedom
        );
        if (ship.Pattern != Emblem.None)
            Paint(cloth, ship.Pattern, ship.PatternInk, 0, new Vector2(width, height) * 1.02f, 0.05f);
        // Drawn tall: the game looks down on it, and sees it squat.
        if (bearsSign && ship.Emblem != Emblem.None)
            Paint(cloth, ship.Emblem, ship.Ink, ship.InkGlow, new Vector2(1, 1.2f) * MathF.Min(width * 0.72f, height * 0.82f), 0.1f);
        made.Part("Rig");
    }

    /// A sign on both faces. It lies on the cloth's own grid, so that no fold of the sail comes through.
    void Paint(in Cloth cloth, Emblem sign, uint ink, float glow, Vector2 size, float away)
    {
        // An in parameter can't be captured by a lambda, so its values are copied to locals first.
        // The sign is centred on the bellied middle of the cloth, not on the middle of its
        // corners.
        var (point, along, middle) = (cloth.Point, cloth.Along, cloth.Point(0.5f, 0.5f));
        var skin = new Skin(ink, ship.IsTorn ? Surface.TornEmblem : Surface.Emblem, glow, CellOf(sign));
        foreach (var side in sides)
        {
            // The same offset serves the whole sheet: one layer lies before the cloth and one
            // behind it, both along the fixed Face and not along the local normal.
            var off = cloth.Face * (away * side);
            made.Sheet(
                ClothColumns,
                ClothRows,
                (u, v) => point(u, v) + off,
                (_, _) => skin,
                (u, v) =>
                {
                    // A border follows the sail's own edges.
                    if (sign == Emblem.Border)
                        return new Vector2(u, v);
                    // Distance from the middle becomes a share of the sign's size, and side flips
                    // it so that the sign isn't mirrored on one face. With size.X = 6, a point 3
                    // along gives 0 on side 1 and 1 on side -1. The sheet covers the whole sail,
                    // so coordinates leave the range 0 to 1 wherever the sail is larger than the
                    // sign.
                    var from = point(u, v) - middle;
                    return new Vector2(0.5f - side * Vector3.Dot(from, along) / size.X, 0.5f - from.Y / size.Y);
                },
                cloth.Freedom
            );
        }
    }

    /// Which picture of all signs the shader takes.
    static float CellOf(Emblem sign) => ((int)sign - 0.5f) / 255;

    /// <summary>
    /// Hangs one sail between its own yard and the one below it. Level 0 is the lowest, the course,
    /// and level must be an index into the mast's yards. Width is half the sail's breadth, since
    /// Point goes that far to either side of the mast.
    /// </summary>
    void SquareSail(in Mast mast, int level, float width)
    {
        var yards = MastPlan.Yards(mast.Plan.Sails);
        var (course, isGreat) = (level == 0, yards.Length == 1);
        // A course ends at a fixed clearance above the mast's foot; a higher sail ends 0.02 of the
        // mast's height above the yard below, so that the two don't cross.
        var (top, foot) = (
            mast.At(yards[level].Height).Y - 0.25f,
            mast.Foot.Y + (course ? 3.6f * scale : mast.Height * (yards[level - 1].Height + 0.02f))
        );
        var footWidth = course ? mast.Width * 0.97f : yards[level - 1].Width * mast.Width * 0.94f;
        // The mast is copied because the local function can't capture an in parameter.
        var (height, at, scallops) = (top - foot, mast, ship.HasBatSails ? 0.16f : 0);

        Vector3 Point(float u, float v)
        {
            var q = 2 * u - 1;
            var half = Noise.Lerp(width * 0.93f, footWidth, v) * (1 - 0.06f * MathF.Sin(v * MathF.PI));
            // The foot arches up in the middle while its corners stay down: at q = 0 and v = 1 it
            // rises by 0.16 of the height for a course with sails above it, otherwise by 0.12. The
            // square of v keeps the upper cloth nearly straight.
            var y = Noise.Lerp(top, foot, v) + (1 - q * q) * v * v * height * (course && !isGreat ? 0.16f : 0.12f);
            // Cuts three arches into the foot of bat sails, with points at u = 0, 1/3, 2/3 and 1.
            // For other sails scallops is 0 and nothing changes.
            y += scallops * height * v * v * MathF.Abs(MathF.Sin(u * MathF.PI * 3));
            // The belly is zero at the yard and at the side edges. It swells downwards until v
            // reaches 1 / 1.55, about 0.65, where Min stops the sine from falling again.
            var belly =
                (course ? 0.36f : 0.42f)
                * width
                * 0.62f
                * (1 - MathF.Pow(MathF.Abs(q), 2.3f))
                * MathF.Sin(MathF.PI / 2 * MathF.Min(1, v * 1.55f))
                * (1 - 0.30f * Noise.Step(0.6f, 1, v));
            // Lets the side edges curve forward too, by a tenth of the width at half height, and
            // by nothing at yard and foot.
            belly += 0.10f * width * MathF.Sin(v * MathF.PI) * MathF.Abs(q);
            // The height is turned back into a share of the mast, so that the sail follows a mast
            // that leans fore or aft.
            var middle = at.At((y - at.Foot.Y) / at.Height);
            return new Vector3(0, y, middle.Z) + at.Ahead * (0.55f * scale + belly) + at.Across * (q * half);
        }

        // The two half widths, at head and foot, add up to the mean full breadth. The sign goes on
        // the only sail of a mast, or on the second from below. The factor 7 keeps seams of
        // neighbouring masts apart as long as there are at most seven levels.
        Hoist(
            new Cloth(Point, Freedom, mast.Ahead, mast.Across, width + footWidth, height),
            level % 2 == 1 ? ship.Sail : ship.OddSail,
            (mast.Number * 7 + level) * 37,
            bearsSign: isGreat || level == 1
        );
    }

    /// A sail is held along its yard and at its lower corners.
    static (float, float) Freedom(float u, float v)
    {
        // The first number is how far the cloth may move. It is zero along both side edges, where
        // q is -1 or 1, and greatest in the middle column.
        var q = 2 * u - 1;
        return ((1 - q * q) * Noise.Step(0, 0.5f, v), v);
    }

    static (float, float) HeldAllRound(float u, float v) => (0.6f * MathF.Sin(u * MathF.PI) * MathF.Sin(v * MathF.PI), v);

    /// <summary>
    /// Two rolls run from the middle of the yard to either side, thinning from 0.46 to about 0.22
    /// of the scale. Radius and sag share one sine, so that the thick lumps also hang lowest.
    /// </summary>
    void FurledSail(in Mast mast, Vector3 middle, float width)
    {
        var (across, ahead) = (mast.Across, mast.Ahead);
        foreach (var side in sides)
            made.Tube(
                q =>
                    middle
                    + across * (side * q * width * 0.9f)
                    + ahead * 0.2f
                    - new Vector3(0, 0.30f * scale + 0.16f * MathF.Sin(q * 22), 0),
                q => (0.46f - 0.24f * q + 0.05f * MathF.Sin(q * 22)) * scale,
                8,
                6,
                new Skin(ship.Sail, Shade: 0.9f)
            );
    }

    /// Aft and to lee by an angle, with the direction that such a sail bellies to.
    static (Vector3 Aft, Vector3 Lee) Set(float angle)
    {
        // Both directions are level, of length 1 and at right angles. Angle 0 gives straight
        // astern and starboard; a larger one swings the sail's after end to port.
        var aft = new Vector3(-MathF.Sin(angle), 0, -MathF.Cos(angle));
        return (aft, new Vector3(-aft.Z, 0, aft.X));
    }

    /// A triangle below a long slanted yard.
    void LateenSail(in Mast mast)
    {
        const float slope = 0.72f;
        var (aft, lee) = Set(0.95f);
        var up = aft * MathF.Cos(slope) + new Vector3(0, MathF.Sin(slope), 0);
        var (middle, length, foot) = (mast.At(0.74f) - lee * 0.5f * scale, mast.Width * 1.35f, mast.Foot);
        // The lower arm of the yard is shortened where it would come nearer than 2 * scale to the
        // height of the mast's foot. With the middle 10 above the foot and a scale of 1, it may be
        // 8 / sin(0.72), about 12.1 long.
        var (tack, peak) = (middle - up * MathF.Min(length, (middle.Y - foot.Y - 2 * scale) / MathF.Sin(slope)), middle + up * length);
        var clew = foot + aft * (length * 0.95f) + new Vector3(0, 2.2f * scale, 0);
        // Two bars make one yard that is thickest in its middle, since a bar only tapers from one
        // end to the other.
        made.Bar(tack - up * 0.4f, Vector3.Lerp(tack, peak, 0.5f), 0.16f * scale, 0.26f * scale, 6, Spar);
        made.Bar(Vector3.Lerp(tack, peak, 0.5f), peak + up * 0.6f, 0.26f * scale, 0.1f * scale, 6, Spar);
        Rope(clew, new(0, hull.Deck(0.1f) + 1, hull.Z(0.08f)));
        if (ship.IsFurled)
        {
            made.Tube(
                q => Vector3.Lerp(tack, peak, q),
                q => 0.42f * scale * MathF.Sin(0.3f + q * 2.5f),
                8,
                6,
                new Skin(ship.Sail, Shade: 0.9f)
            );
            return;
        }

        Vector3 Point(float u, float v)
        {
            // At u = 0 both edges start at the tack, so that side of the grid shrinks to a point
            // and makes the triangle. Mapping v to 0.1..0.9 leaves about a third of the belly
            // along yard and foot; over the full range it would vanish there.
            var low = Vector3.Lerp(tack, clew, u) - new Vector3(0, 0.5f * MathF.Sin(u * MathF.PI), 0);
            return Vector3.Lerp(Vector3.Lerp(tack, peak, u), low, v)
                + lee * (MathF.Sin(u * MathF.PI) * MathF.Sin(Noise.Lerp(0.1f, 0.9f, v) * MathF.PI) * length * 0.24f);
        }

        Hoist(
            new Cloth(Point, HeldAllRound, lee, -aft, length * 1.6f, peak.Y - clew.Y),
            mast.Number % 2 == 0 ? ship.Sail : ship.OddSail,
            mast.Number * 50,
            bearsSign: true
        );
    }

    /// A fan of panels between battens; a dragon's rig draws its trailing edge in like a wing.
    void JunkSail(in Mast mast)
    {
        const int panels = 5;
        var (aft, lee) = Set(1.02f);
        var (at, width, isWing) = (mast, mast.Width * 1.9f, ship.Rig == Rig.Dragon);

        Vector3 Point(float u, float v)
        {
            // The fold is zero at v = 0, 0.2, 0.4 and so on, just where the battens lie, and 1
            // midway between them. There the trailing edge is drawn in by 5%, or by 22% for a
            // dragon's rig.
            var fold = MathF.Abs(MathF.Sin(v * panels * MathF.PI));
            var reach = width * (0.70f + 0.16f * MathF.Sin(v * 2.4f)) * (1 - (isWing ? 0.22f : 0.05f) * fold);
            // The root lifts the upper edge steeply near the front: at u = 0.25 it has already
            // made half its rise.
            var top = at.Foot.Y + at.Height * Noise.Lerp(0.74f, 1.03f, MathF.Sqrt(u));
            var foot = at.Foot.Y + at.Height * 0.10f + 1.6f * scale + u * at.Height * 0.05f;
            return at.At(0.5f) with
                {
                    Y = Noise.Lerp(top, foot, v),
                }
                + aft * Noise.Lerp(-0.34f * width, reach, u)
                + lee * (0.45f * scale + (MathF.Sin(u * MathF.PI) * 0.13f + fold * 0.03f) * width);
        }

        // Five panels need six battens, so the last index is included. They follow Point, a little
        // to lee of the cloth, and are built for a furled ship as well, which then gets no sheet.
        for (var i = 0; i <= panels; i++)
        {
            var v = i / (float)panels;
            made.Tube(
                q => Point(q, v) + lee * 0.1f,
                q => (i is 0 or panels ? 0.2f : 0.14f) * scale,
                6,
                5,
                new Skin(ship.Trim, Gloss: 0.4f)
            );
        }
        if (!ship.IsFurled)
            Hoist(
                new Cloth(Point, HeldAllRound, lee, -aft, width * 1.1f, mast.Height * 0.85f),
                mast.Number % 2 == 0 ? ship.Sail : ship.OddSail,
                mast.Number * 50,
                bearsSign: true
            );
    }

    /// The fore-and-aft sail behind the last mast, with the ship's flag at its peak.
    void GaffSail(in Mast mast)
    {
        // The boom is shorter the higher the mast's number: a ship 30 long gets 13.8, 7.8 or 5.7.
        var length =
            ship.Length
            * (
                mast.Number switch
                {
                    0 => 0.46f,
                    1 => 0.26f,
                    _ => 0.19f,
                }
            );
        var (aft, lee) = Set(0.3f);
        var tack = new Vector3(0, mast.Foot.Y + 2.9f * scale, mast.Foot.Z - 0.5f);
        var clew = tack + aft * length + new Vector3(0, 0.5f, 0);
        var throat = new Vector3(0, mast.At(0.48f).Y, mast.At(0.46f).Z - 0.4f);
        var peak = throat + aft * length * 0.72f + new Vector3(0, length * 0.72f * 0.52f, 0);
        made.Bar(tack - aft * 0.3f, clew + aft * 0.6f, 0.2f * scale, 0.12f * scale, 6, Spar);
        made.Bar(throat - aft * 0.2f, peak + aft * 0.4f, 0.17f * scale, 0.1f * scale, 6, Spar);
        Rope(peak, mast.At(0.78f), 0.035f);
        // Furled cloth lies as a roll on the boom. Set cloth runs from the gaff at v = 0 to 0.25
        // above the boom at v = 1. The flag below is flown in both cases.
        if (ship.IsFurled)
            made.Tube(
                q => Vector3.Lerp(tack, clew, q) + new Vector3(0, 0.35f, 0),
                _ => 0.4f * scale,
                6,
                6,
                new Skin(ship.Sail, Shade: 0.9f)
            );
        else
            Hoist(
                new Cloth(
                    (u, v) =>
                        Vector3.Lerp(Vector3.Lerp(throat, peak, u), Vector3.Lerp(tack, clew, u) + new Vector3(0, 0.25f, 0), v)
                        + lee * (MathF.Sin(u * MathF.PI) * MathF.Sin(Noise.Lerp(0.1f, 0.9f, v) * MathF.PI) * length * 0.13f),
                    HeldAllRound,
                    lee,
                    -aft,
                    length,
                    peak.Y - tack.Y
                ),
                ship.Sail,
                200,
                bearsSign: false
            );
        Flag(peak + aft * 0.3f, aft, ship.Length * 0.15f);
    }

    void SternFlag()
    {
        var foot = new Vector3(0, hull.Deck(0.06f), hull.Z(0.07f));
        var top = foot + new Vector3(0, 8.5f, -0.8f) * scale;
        // The mesh maker's mast stays set until it is changed, so it is cleared before a staff
        // that belongs to none.
        made.Mast = default;
        made.Bar(foot, top, 0.13f * scale, 0.07f * scale, 5, Spar);
        Flag(top, Set(0.6f).Aft, ship.Length * 0.13f);
    }

    /// <summary>
    /// Hangs from at, its upper corner on the staff. Aft must be level and of length 1, or the
    /// flag's size changes with it. The ripple grows with u and is zero at the staff. Unlike the
    /// other sheets, this one passes the ink, not v, as the second number of its freedom.
    /// </summary>
    void Flag(Vector3 at, Vector3 aft, float length)
    {
        var lee = new Vector3(-aft.Z, 0, aft.X);
        var sign = ship.Emblem == Emblem.None ? Emblem.Anchor : ship.Emblem;
        made.Part("Sails");
        made.Sheet(
            ClothColumns,
            4,
            (u, v) =>
                at
                + aft * (u * length)
                - new Vector3(0, v * length * 0.62f + u * 0.6f, 0)
                + lee * (MathF.Sin(u * 7.5f + v * 1.2f) * 0.30f * u),
            (_, _) => new Skin(ship.Flag, Surface.Flag, ship.InkGlow, CellOf(sign)),
            (u, v) => new Vector2(u, v),
            (u, _) => (u, ship.FlagInk)
        );
        made.Part("Rig");
    }

    void Pennant(in Mast mast)
    {
        // The mast's number also shifts the phase of the wave, so that pennants don't ripple
        // alike.
        var (top, length, turn) = (mast.At(1.04f), (mast.Plan.Height == 1 ? 6.5f : 4) * scale, mast.Number);
        made.Part("Sails");
        made.Sheet(
            ClothColumns,
            2,
            (u, v) =>
                top
                + new Vector3(
                    MathF.Sin(u * 8 + turn) * 0.35f * u,
                    -0.2f - (v - 0.5f) * Noise.Lerp(1.3f, 0.1f, u) * scale - u * 0.5f,
                    -u * length
                ),
            (_, _) => new Skin(turn == 1 ? ship.Trim : ship.Flag, Surface.Pennant, 0.05f),
            (u, v) => new Vector2(u, v),
            (u, v) => (u, v)
        );
        made.Part("Rig");
    }

    /// Slim triangles between foremast and bowsprit; longer ones would merge into one big sheet.
    void BuildJibs(in Mast fore)
    {
        if (ship.IsIron || ship.IsFurled || fore.Plan.Cut != Cut.Square)
        {
            Rope(BowspritTip, fore.At(0.95f), 0.05f);
            return;
        }
        (float Out, float Up, float Foot)[] jibs =
            ship.Length > 34 ? [(0.97f, 0.93f, 0.30f), (0.52f, 0.66f, 0.36f)] : [(0.95f, 0.80f, 0.52f)];
        for (var i = 0; i < jibs.Length; i++)
        {
            var (tack, head) = (Vector3.Lerp(BowspritFoot, BowspritTip, jibs[i].Out), fore.At(jibs[i].Up));
            Rope(tack, head, 0.04f);
            // The cloth takes only the stretch from 6% to 84% of the stay and leaves rope bare at
            // both ends.
            var (top, low) = (Vector3.Lerp(tack, head, 0.84f), Vector3.Lerp(tack, head, 0.06f));
            // The foot is limited by the room before the foremast. With a scale of 1 and a gap of
            // 8, the smaller of 14.3 and 12 counts, and a share of 0.30 gives 3.6.
            var foot = jibs[i].Foot * MathF.Min(14.3f * scale, (tack.Z - fore.Foot.Z) * 1.5f);
            var clew = low + new Vector3(1.5f * scale, (head.Y - tack.Y) * 0.13f, -foot);
            var seam = 300 + i * 40;
            made.Part("Sails");
            // Here the row v = 0 shrinks to the head, u = 0 lies on the stay and u = 1 on the free
            // edge. The belly is zero on both of those, so the cloth doesn't leave its rope.
            made.Sheet(
                ClothColumns / 2,
                ClothRows,
                (u, v) =>
                    Vector3.Lerp(Vector3.Lerp(top, low, v), Vector3.Lerp(top, clew, v), u)
                    + new Vector3(v * (1 - v * 0.35f) * 1.5f, -0.5f * v * v, 0) * (MathF.Sin(u * MathF.PI) * scale),
                (_, _) => new Skin(ship.OddSail, Surface.Sail, 0.05f, ship.IsTorn ? 1 : 0),
                (u, v) => new Vector2(u * 6 * v + seam, v * 12),
                (u, v) => (0.5f * MathF.Sin(u * MathF.PI) * v, v)
            );
            made.Part("Rig");
            Rope(clew, fore.Foot + new Vector3(2.5f * scale, 0.8f, 1), 0.03f);
        }
    }
}
