/*
 * Raises the masts and hangs yards, sails and ropes on them. BuildRig turns the plans into masts,
 * foremost first, then takes them one by one through spars, sails chosen by Cut, channel, shrouds
 * and pennant; what joins two masts waits until all are known. The mesh maker's Mast marks which
 * mast new geometry belongs to, so it must be set before a piece is built, and it is cleared at
 * the end.
 */
namespace Harrowdeep.Content;

/// Masts, yards and ropes.
sealed partial class ShipMaker
{
    /// One mast: where it stands, how tall it is, and the yards' turned directions.
    readonly record struct Mast(
        int Number,
        MastPlan Plan,
        Vector3 Foot,
        float Height,
        Vector3 Rake,
        Vector3 Across,
        Vector3 Ahead,
        float Width,
        bool IsLast
    )
    {
        /// A point of the mast, 0 at the deck, 1 at its top.
        public Vector3 At(float share) => Foot + Rake * share + new Vector3(0, Height * share, 0);
    }

    Skin Spar => new(ship.Mast);

    void BuildRig()
    {
        // A rig needs at least one plan: with none, MaxBy and masts[0] would throw.
        var plans = MastPlan.Of(ship.Rig);
        var masts = plans.Select((plan, i) => Raised(i, plan, i == plans.Length - 1)).ToArray();
        foreach (var mast in masts)
        {
            // Numbered from 1, because the default of 0 marks pieces that belong to no mast.
            made.Mast = (mast.Number + 1, mast.Foot.Y);
            RaiseMast(mast);
            if (mast.Plan.Cut == Cut.Square)
                CrossYards(mast, mast.IsLast ? null : masts[mast.Number + 1]);
            else if (mast.Plan.Cut == Cut.Lateen)
                LateenSail(mast);
            else
                JunkSail(mast);
            if (ship.Detail > 0)
                Channel(mast);
            Shrouds(mast);
            if (mast.Plan.HasGaff)
                GaffSail(mast);
            Pennant(mast);
            model.Height = MathF.Max(model.Height, mast.At(1.04f).Y);
        }
        var tallest = masts.MaxBy(static mast => mast.Plan.Height);
        made.Mast = (tallest.Number + 1, tallest.Foot.Y);
        DressMasthead(tallest);
        made.Mast = (1, masts[0].Foot.Y);
        BuildJibs(masts[0]);
        for (var i = 0; i + 1 < masts.Length; i++)
            Stays(masts[i], masts[i + 1]);
        if (masts.All(static mast => !mast.Plan.HasGaff))
            SternFlag();
        made.Mast = default;
    }

    Mast Raised(int number, MastPlan plan, bool isLast)
    {
        var tall = ship.MastHeight * ship.Length * plan.Height;
        // Brace turns the yards about the mast: at 0, Across is X and Ahead is Z, and they stay at
        // right angles. The rake grows with the number, from 1.5% of the height for the first mast
        // to 4.5% for a third.
        var (sin, cos) = MathF.SinCos(ship.Brace);
        return new Mast(
            number,
            plan,
            new(0, hull.Deck(plan.Station), hull.Z(plan.Station)),
            tall,
            new(0, 0, -0.015f * (number + 1) * tall),
            new(cos, 0, -sin),
            new(sin, 0, cos),
            ship.Length * 0.26f * plan.Width * ship.SailWidth,
            isLast
        );
    }

    void RaiseMast(in Mast mast)
    {
        made.Part("Rig");
        var skin = ship.Has(Fittings.Bones) ? new Skin(0xd9d2b8, Gloss: 0.3f) : Spar;
        // Three spars overlap at 0.42 to 0.47 and at 0.74 to 0.78. The platforms sit on these
        // overlaps and the shrouds are made fast there, so the heights must change together.
        made.Bar(mast.At(0), mast.At(0.47f), 0.44f * scale, 0.34f * scale, 10, skin);
        made.Bar(mast.At(0.42f), mast.At(0.78f), 0.28f * scale, 0.2f * scale, 8, skin);
        made.Bar(mast.At(0.74f), mast.At(1.04f), 0.2f * scale, 0.09f * scale, 6, skin);
        if (mast.Plan.Cut != Cut.Square || ship.Detail == 0)
            return;
        if (ship.Detail > 1)
            foreach (var hoop in new[] { 0.1f, 0.2f, 0.3f })
                made.Bar(mast.At(hoop), mast.At(hoop + 0.012f), 0.48f * scale, 0.48f * scale, 10, wale);
        made.Bar(mast.At(0.445f), mast.At(0.465f), 1.25f * scale, 1.5f * scale, 8, wood);
        made.Bar(mast.At(0.755f), mast.At(0.765f), 0.65f * scale, 0.7f * scale, 6, wood);
    }

    void CrossYards(in Mast mast, Mast? next)
    {
        var yards = MastPlan.Yards(mast.Plan.Sails);
        for (var i = 0; i < yards.Length; i++)
        {
            var (height, width) = (yards[i].Height, yards[i].Width * mast.Width);
            // Moved ahead so that the yard passes in front of the mast. Width is measured from
            // here to one end, so it is half the yard.
            var middle = mast.At(height) + mast.Ahead * 0.5f * scale;
            made.Part("Rig");
            foreach (var side in sides)
            {
                var end = middle + mast.Across * width * side;
                made.Bar(middle, end, 0.24f * scale, 0.11f * scale, 6, Spar);
                Rope(Vector3.Lerp(middle, end, 0.97f), mast.At(MathF.Min(1.02f, height + 0.1f)), 0.03f);
                // The line leads to the next mast aft, a little lower than the yard. A lone mast,
                // both last and number 0, leads it to the stern instead; the last of several gets
                // none.
                if (next is { } aft)
                    Rope(Vector3.Lerp(middle, end, 0.97f), new(0, mast.Foot.Y + mast.Height * (height - 0.12f), aft.Foot.Z), 0.028f);
                else if (mast.Number == 0)
                    Rope(Vector3.Lerp(middle, end, 0.97f), new(side * ship.Beam * 0.35f, mast.Foot.Y + 1, 2 - ship.Length / 2), 0.028f);
            }
            // Where a gaff sail hangs, the lowest yard carries none.
            if (i == 0 && mast.Plan.HasGaff && yards.Length > 1)
                continue;
            if (ship.IsFurled)
                FurledSail(mast, middle, width);
            else
                SquareSail(mast, i, width);
        }
    }

    /// <summary>
    /// Hands back the Rig part whatever was current before, so a caller building another part must
    /// name it again.
    /// </summary>
    void Rope(Vector3 a, Vector3 b, float radius = 0.045f)
    {
        made.Part("Ropes");
        made.Rope(a, b, radius);
        made.Part("Rig");
    }

    /// The ledge outside the hull that spreads the shrouds.
    void Channel(in Mast mast)
    {
        var station = mast.Plan.Station;
        ReadOnlyMemory<(float Out, float Up)> profile = new[] { (0.02f, 0.10f), (0.62f, 0.10f), (0.62f, -0.06f), (0.02f, -0.06f) };
        // The ledge belongs to the hull, so it is built with no mast marked; the mark is put back
        // for the shrouds that follow.
        var fixedTo = made.Mast;
        made.Mast = default;
        foreach (var side in sides)
            made.Sheet(
                8,
                3,
                (u, v) =>
                {
                    var (@out, up) = Along(profile.Span, v);
                    return hull.At(station - 0.075f + u * 0.08f, 0.90f, side, @out) + new Vector3(0, up, 0);
                },
                wale.Tinted(1.3f)
            );
        made.Mast = fixedTo;
    }

    void Shrouds(in Mast mast)
    {
        var station = mast.Plan.Station;
        var count = ship.Detail > 1 ? 6 : 4;
        foreach (var side in sides)
        {
            Vector3 Foot(int i)
            {
                // At a scale of 1, six feet lie 0.012 to 0.0615 behind the station, within the
                // 0.075 that the channel reaches aft.
                var t = station - 0.012f - i * 0.0099f / scale;
                return hull.AtHeight(t, hull.Rail(t), side, 0.3f) - new Vector3(0, 0.2f, 0);
            }
            var top = mast.At(0.45f) + new Vector3(side * 0.5f * scale, 0, -0.3f);
            for (var i = 0; i < count; i++)
                Rope(Foot(i), top, 0.055f);
            // Rungs are about 0.85 apart in height. A mast of 20 gives 9 / 0.85, cut to 10 steps,
            // and rungs 1 to 7; the topmost are left out where the shrouds close up.
            var steps = (int)(mast.Height * 0.45f / 0.85f);
            if (ship.Detail > 1)
                for (var i = 1; i < steps - 2; i++)
                    Rope(Vector3.Lerp(Foot(0), top, i / (float)steps), Vector3.Lerp(Foot(count - 1), top, i / (float)steps), 0.026f);
            for (var i = 0; i < 3; i++)
                Rope(mast.At(0.455f) + new Vector3(side * 1.25f, 0, -0.5f * i) * scale, mast.At(0.76f), 0.035f);
            Rope(hull.AtHeight(station - 0.09f, hull.Rail(station - 0.09f), side, 0.2f), mast.At(0.77f), 0.04f);
        }
    }

    void Stays(in Mast fore, in Mast aft)
    {
        // The line starts nearer the tip on the after mast than on the fore one, so between equal
        // masts it slopes down forward.
        Rope(aft.At(1.04f) - new Vector3(0, 2 * scale, 0), fore.At(1.04f) - new Vector3(0, 6 * scale, 0), 0.035f);
        Rope(aft.At(0.45f), fore.Foot + new Vector3(0, 2, -0.5f), 0.06f);
    }
}
