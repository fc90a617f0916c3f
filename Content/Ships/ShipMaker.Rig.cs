namespace Harrowdeep.Content;

/// Masts, yards and ropes.
sealed partial class ShipMaker
{
    /// One mast: where it stands, how tall it is, and the yards' turned directions.
    readonly record struct Mast(int Number, float Station, Vector3 Foot, float Height, Vector3 Rake, Vector3 Across, Vector3 Ahead, float Width, bool IsLast)
    {
        /// A point of the mast, 0 at the deck, 1 at its top.
        public Vector3 At(float share) => Foot + Rake * share + new Vector3(0, Height * share, 0);
    }

    /// Stations and heights of the masts, from the bow.
    static readonly (float Station, float Height)[][] plans =
    [
        [], [(0.60f, 1)], [(0.70f, 0.94f), (0.34f, 1)], [(0.775f, 0.90f), (0.50f, 1), (0.215f, 0.74f)],
    ];

    /// Heights of the yards along the mast and their half widths.
    static readonly (float Height, float Width)[] yards = [(0.43f, 1), (0.705f, 0.80f), (0.875f, 0.58f), (0.985f, 0.40f)];

    Skin Spar => new(ship.Mast);

    void BuildRig()
    {
        var masts = plans[ship.Masts].Select((plan, i) => Plan(i, plan.Station, plan.Height)).ToArray();
        foreach (var mast in masts)
        {
            made.Mast = (mast.Number + 1, mast.Foot.Y);
            RaiseMast(mast);
            CrossYards(mast, mast.Number + 1 < masts.Length ? masts[mast.Number + 1] : null);
            if (ship.Detail > 0) Channel(mast);
            Shrouds(mast);
            if (mast.IsLast && ship.Masts > 1 || ship.HasGaff) GaffSail(mast);
            Pennant(mast);
            model.Height = MathF.Max(model.Height, mast.At(1.04f).Y);
        }
        made.Mast = (1, masts[0].Foot.Y);
        BuildJibs(masts[0]);
        for (var i = 0; i + 1 < masts.Length; i++) Stays(masts[i], masts[i + 1]);
        made.Mast = default;
    }

    Mast Plan(int number, float station, float height)
    {
        var tall = ship.MastHeight * ship.Length * height;
        var (sin, cos) = MathF.SinCos(ship.Brace);
        return new Mast(number, station, new(0, hull.Deck(station), hull.Z(station)), tall, new(0, 0, -0.015f * (number + 1) * tall),
            new(cos, 0, -sin), new(sin, 0, cos), ship.Beam * 1.08f * height * ship.SailWidth, number == ship.Masts - 1);
    }

    void RaiseMast(in Mast mast)
    {
        made.Part("Hull");
        made.Bar(mast.At(0), mast.At(0.47f), 0.40f * scale, 0.32f * scale, 10, Spar);
        made.Bar(mast.At(0.42f), mast.At(0.78f), 0.26f * scale, 0.18f * scale, 8, Spar);
        made.Bar(mast.At(0.74f), mast.At(1.04f), 0.19f * scale, 0.09f * scale, 6, Spar);
        foreach (var hoop in new[] { 0.1f, 0.2f, 0.3f }) made.Bar(mast.At(hoop), mast.At(hoop + 0.012f), 0.45f * scale, 0.45f * scale, 10, wale);
        made.Bar(mast.At(0.445f), mast.At(0.455f), 1.25f * scale, 1.4f * scale, 8, wood);
        made.Bar(mast.At(0.755f), mast.At(0.762f), 0.65f * scale, 0.7f * scale, 6, wood);
    }

    void CrossYards(in Mast mast, Mast? next)
    {
        var count = ship.Length < 30 || ship.IsIron ? 3 : 4;
        for (var i = 0; i < count; i++)
        {
            var (height, width) = (yards[i].Height, yards[i].Width * mast.Width);
            var middle = mast.At(height) + mast.Ahead * 0.5f * scale;
            made.Part("Hull");
            foreach (var side in sides)
            {
                var end = middle + mast.Across * width * side;
                made.Bar(middle, end, 0.2f * scale, 0.09f * scale, 6, Spar);
                Rope(Vector3.Lerp(middle, end, 0.97f), mast.At(MathF.Min(1.02f, height + 0.1f)), 0.03f);
                if (next is { } aft) Rope(Vector3.Lerp(middle, end, 0.97f), new(0, mast.Foot.Y + mast.Height * (height - 0.12f), aft.Foot.Z), 0.028f);
                else if (ship.Masts == 1) Rope(Vector3.Lerp(middle, end, 0.97f), new(side * ship.Beam * 0.35f, mast.Foot.Y + 1, 2 - ship.Length / 2), 0.028f);
            }
            // The last mast's lowest yard carries no sail: the gaff sail hangs there.
            if (i == 0 && (mast.IsLast && ship.Masts == 3 || ship.HasGaff)) continue;
            if (ship.IsFurled) FurledSail(mast, middle, width);
            else SquareSail(mast, i, width);
        }
    }

    void Rope(Vector3 a, Vector3 b, float radius = 0.045f)
    {
        made.Part("Ropes");
        made.Rope(a, b, radius);
        made.Part("Hull");
    }

    /// The ledge outside the hull that spreads the shrouds.
    void Channel(in Mast mast)
    {
        var station = mast.Station;
        ReadOnlyMemory<(float Out, float Up)> profile = new[] { (0.02f, 0.10f), (0.62f, 0.10f), (0.62f, -0.06f), (0.02f, -0.06f) };
        var fixedTo = made.Mast;
        made.Mast = default;
        foreach (var side in sides)
            made.Sheet(8, 3, (u, v) =>
            {
                var (@out, up) = Along(profile.Span, v);
                return hull.At(station - 0.075f + u * 0.08f, 0.90f, side, @out) + new Vector3(0, up, 0);
            }, wale.Tinted(1.3f));
        made.Mast = fixedTo;
    }

    void Shrouds(in Mast mast)
    {
        var station = mast.Station;
        var count = ship.Detail > 1 ? 6 : 4;
        foreach (var side in sides)
        {
            Vector3 Foot(int i)
            {
                var t = station - 0.012f - i * 0.0099f / scale;
                return hull.AtHeight(t, hull.Rail(t), side, 0.3f) - new Vector3(0, 0.2f, 0);
            }
            var top = mast.At(0.45f) + new Vector3(side * 0.5f * scale, 0, -0.3f);
            for (var i = 0; i < count; i++) Rope(Foot(i), top, 0.055f);
            var steps = (int)(mast.Height * 0.45f / 0.85f);
            if (ship.Detail > 1)
                for (var i = 1; i < steps - 2; i++) Rope(Vector3.Lerp(Foot(0), top, i / (float)steps), Vector3.Lerp(Foot(count - 1), top, i / (float)steps), 0.026f);
            for (var i = 0; i < 3; i++) Rope(mast.At(0.455f) + new Vector3(side * 1.25f, 0, -0.5f * i) * scale, mast.At(0.76f), 0.035f);
            Rope(hull.AtHeight(station - 0.09f, hull.Rail(station - 0.09f), side, 0.2f), mast.At(0.77f), 0.04f);
            Rope(hull.AtHeight(station - 0.10f, hull.Rail(station - 0.10f), side, 0.2f), mast.At(1), 0.03f);
        }
    }

    void Stays(in Mast fore, in Mast aft)
    {
        Rope(aft.At(1.04f) - new Vector3(0, 2 * scale, 0), fore.At(1.04f) - new Vector3(0, 6 * scale, 0), 0.035f);
        Rope(aft.At(0.45f), fore.Foot + new Vector3(0, 2, -0.5f), 0.06f);
    }
}
