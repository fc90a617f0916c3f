/*
 * Sets out hatches, a boat, barrels, the wheel, side windows and the crew. FurnishDecks decides
 * what the ship gets from its length, detail and state, and the helpers place single items at
 * points read from `hull`, where t is the share of the ship's length from the stern. Scattered
 * things take their places from Noise.Chance with the item's index.
 */
namespace Harrowdeep.Content;

/// What stands on the decks; people give the ship its size at a glance.
sealed partial class ShipMaker
{
    static readonly uint[] shirts = [0xd8d2c0, 0x9c2f28, 0x31537a, 0xc7a05a, 0x3a3a44];

    void FurnishDecks()
    {
        var waist = hull.Deck(0.5f) + 0.15f;
        foreach (var t in new[] { 0.42f, 0.58f, 0.68f })
            Hatch(new Vector3(0, waist, hull.Z(t)));
        if (ship.Length > 30 && !ship.IsIron)
            Boat(new Vector3(1.9f, waist, hull.Z(0.635f)));
        for (var i = 0; i < 7; i++)
        {
            // The second argument differs for place, side and distance, so the three choices do
            // not move in step. Barrels keep to 0.5 to 0.72 of the half beam, which leaves the
            // middle free for the hatches.
            var (z, side) = (hull.Z(Noise.Lerp(0.36f, 0.74f, Noise.Chance(i, 3))), Noise.Chance(i, 5) > 0.5f ? 1 : -1);
            var x = side * Noise.Lerp(0.5f, 0.72f, Noise.Chance(i, 4)) * ship.Beam / 2;
            made.Bar(new(x, waist - 0.1f, z), new(x, waist + 0.75f, z), 0.33f, 0.33f, 7, wood.Tinted(1.1f));
        }
        Wheel(new Vector3(0, hull.Deck(0.2f) + 1.15f, hull.Z(0.235f)));
        QuarterdeckWindows();
        // The crew grows with detail: a ship longer than 34 gets 16 at detail 2, 8 at detail 1 and
        // none at 0.
        if (!ship.IsTorn)
            for (var i = 0; i < (ship.Length > 34 ? 16 : 8) * ship.Detail / 2; i++)
                Sailor(i);
    }

    void Hatch(Vector3 at)
    {
        made.Box(at + new Vector3(0, 0.12f, 0), new(0.95f * scale, 0.16f, 1.1f * scale), wood.Tinted(0.75f));
        for (var bar = 0; bar < 4 && ship.Detail > 1; bar++)
            made.Box(at + new Vector3(0, 0.3f, (bar - 1.5f) * 0.5f * scale), new(0.85f * scale, 0.04f, 0.09f), new Skin(0x2a1d14));
    }

    void Boat(Vector3 at) =>
        made.Sheet(
            12,
            5,
            (u, v) =>
            {
                var (along, round) = (2 * u - 1, (v - 0.5f) * MathF.PI);
                // Max guards Pow, which gives NaN for a negative base with a broken power. The
                // width is 1 amidships and 0 at both ends, which closes the boat.
                var width = MathF.Pow(MathF.Max(0, 1 - along * along), 0.6f);
                return at
                    + new Vector3(MathF.Sin(round) * width, 1.35f - 0.85f * MathF.Cos(round) * width + 0.25f * along * along, along * 3.1f);
            },
            (_, v) => new Skin(MathF.Abs(v - 0.5f) > 0.36f ? ship.Trim : 0xe9e2d0, Surface.Planks, 0.18f)
        );

    void Wheel(Vector3 at) => made.Bar(at - new Vector3(0, 0, 0.04f), at + new Vector3(0, 0, 0.04f), 0.62f, 0.62f, 10, gold.Tinted(0.8f));

    void QuarterdeckWindows()
    {
        if (ship.IsIron)
            return;
        // With QuarterdeckTo at 0.30 the loop stops before 0.28 and gives four windows a side:
        // 0.155, 0.187, 0.219 and 0.251.
        for (var t = 0.155f; t < ship.QuarterdeckTo - 0.02f; t += 0.032f)
            foreach (var side in sides)
            {
                var spot = hull.SpotAt(t, (hull.Sheer(t) + ship.Quarterdeck * 0.47f) / hull.Sheer(t), side);
                Patch(spot, 0.40f * scale, 0.44f * scale, 0.05f, gold);
                Patch(spot, 0.28f * scale, 0.32f * scale, 0.08f, Lamp(ship.WindowGlow));
            }
    }

    void Sailor(int i)
    {
        // One sailor in four stands aft, between 0.08 and 0.27; the others are spread over the
        // waist.
        var t = i % 4 == 0 ? Noise.Lerp(0.08f, 0.27f, Noise.Chance(i, 8)) : Noise.Lerp(0.34f, 0.76f, Noise.Chance(i, 9));
        var feet = new Vector3((Noise.Chance(i, 10) * 2 - 1) * 0.62f * ship.Beam / 2, hull.Deck(t) + 0.12f, hull.Z(t));
        People.Stand(made, feet, shirts[i % shirts.Length]);
    }
}
