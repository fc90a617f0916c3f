namespace Harrowdeep.Content;

/// The form of a hull: every other part of the ship asks it where it may stand.
/// A station t runs from 0 (stern) to 1 (stem); a height h is -1 at the keel, 0 at the waterline, 1 at the sheer line.
sealed class HullShape(ShipRecipe ship)
{
    /// On a ship of 40 m.
    const float PoopHeight = 1.5f;

    /// A place on the planking with the directions along it, up it and out of it.
    public readonly record struct Spot(Vector3 At, Vector3 Along, Vector3 Up, Vector3 Out);

    /// 1 for a ship of 40 m: things that grow with the ship are multiplied by it.
    public float Scale { get; } = ship.Length / 40;

    public float Z(float t) => Noise.Lerp(-ship.Length / 2, ship.Length / 2, t);

    /// Height of the main planking's upper edge, rising to bow and stern.
    public float Sheer(float t)
    {
        var away = t > 0.45f ? (t - 0.45f) / 0.55f : (0.45f - t) / 0.45f;
        return ship.Freeboard * (1 + (t > 0.45f ? 0.30f : 0.40f) * away * away);
    }

    /// Height of the bulwark's top, with its steps at the decks' ends.
    public float Rail(float t) =>
        Sheer(t)
        + ship.Quarterdeck * Noise.Step(ship.QuarterdeckTo + 0.012f, ship.QuarterdeckTo - 0.012f, t)
        + ship.Forecastle * Noise.Step(ship.ForecastleFrom - 0.012f, ship.ForecastleFrom + 0.012f, t)
        - (ship.IsBroken ? 1.3f * Noise.Step(0.52f, 0.6f, Noise.At(t * 13, 5)) * (0.6f + 0.4f * Noise.Chance((int)(t * 90))) : 0)
        + PoopsAt(t, 0.012f)
        + (ship.Poops == 0 && ship.Quarterdeck > 1.9f && ship.Length > 34 ? 0.9f * Noise.Step(0.125f, 0.10f, t) : 0);

    /// Where the first, second… deck on top of the quarterdeck begins.
    public float PoopFrom(int number) => ship.QuarterdeckTo * (1 - number / (ship.Poops + 1f));

    float PoopsAt(float t, float step)
    {
        var high = 0f;
        for (var i = 1; i <= ship.Poops; i++)
            high +=
                PoopHeight
                * Scale
                * (
                    step > 0 ? Noise.Step(PoopFrom(i) + step, PoopFrom(i) - step, t)
                    : t < PoopFrom(i) ? 1
                    : 0
                );
        return high;
    }

    /// The planks one walks on.
    public float Deck(float t) =>
        t < ship.QuarterdeckTo ? Sheer(t) + ship.Quarterdeck - 0.95f + PoopsAt(t, 0)
        : t > ship.ForecastleFrom ? Sheer(t) + ship.Forecastle - 0.75f
        : Sheer(t) - 1.05f;

    /// A point of the planking; side is 1 to starboard, -1 to port; out moves it away from the wood.
    public Vector3 At(float t, float h, float side, float @out = 0)
    {
        float bow = Noise.Step(0.60f, 1, t),
            stern = Noise.Step(0.24f, 0, t);
        var width =
            h < 0 ? MathF.Pow(MathF.Max(0, 1 - MathF.Pow(-h, 2.4f)), 0.55f) : 1 - (ship.IsIron ? 0.26f : 0.15f) * MathF.Pow(h, 1.3f);
        // A narrow foot and a flared top at the bow.
        width = Noise.Lerp(width, h < 0 ? 0.5f * (1 + h) : 0.5f + 0.5f * MathF.Min(h, 1.2f), bow * 0.85f);
        if (h < 0.35f)
            width *= Noise.Lerp(1, 0.3f + 0.7f * Noise.Step(-1, 0.35f, h), stern);
        var z = Z(t) + bow * bow * (h - 0.3f) * (ship.IsIron ? -2.2f : 1.5f) * Scale;
        z += stern * (MathF.Max(0, -h) * 2 - MathF.Max(h, 0) * 1.1f * Scale);
        return new Vector3(side * (MathF.Max(0, HalfBeam(t) * width) + @out), h >= 0 ? h * Sheer(t) : h * ship.Draught, z);
    }

    /// The same, by its height in metres.
    public Vector3 AtHeight(float t, float y, float side, float @out = 0) => At(t, y / Sheer(t), side, @out);

    public Spot SpotAt(float t, float h, int side)
    {
        var along = Vector3.Normalize(At(t + 0.01f, h, side) - At(t - 0.01f, h, side));
        var up = Vector3.Normalize(At(t, h + 0.03f, side) - At(t, h - 0.03f, side));
        var outwards = Vector3.Normalize(Vector3.Cross(along, up));
        return new Spot(At(t, h, side), along, up, outwards.X * side < 0 ? -outwards : outwards);
    }

    /// The stern is bowed: its middle stands further aft than its edges. Across runs from -1 (port) to 1.
    public Vector3 Transom(float y, float across, float aft = 0)
    {
        var edge = AtHeight(0, y, 1);
        return new Vector3(across * edge.X, y, edge.Z - 0.55f * (1 - across * across) - aft);
    }

    float HalfBeam(float t)
    {
        var share = t < 0.4f ? Noise.Lerp(0.76f, 1, Noise.Step(0, 1, t / 0.4f)) : 1;
        if (t > 0.56f)
            share = MathF.Pow(MathF.Max(0, 1 - MathF.Pow((t - 0.56f) / 0.44f, 2.5f)), 0.72f);
        return ship.Beam / 2 * share;
    }
}
