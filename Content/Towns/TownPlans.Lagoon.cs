/*
 * Lays out a harbour in two halves: a ring of walks and huts over the water round a central hall,
 * and a street along a curved beach. Lagoon places the ring by bearing and distance from the
 * hall's centre, and the street by offsets from a shore line worked out for each x. FeastHall and
 * Parasol take a spot and build their meshes there. A Vector2 here holds x and z, so its Y goes
 * into the Z of a Vector3. Colours are picked from town.Style.Awnings by index up to 4, so it
 * needs at least five entries.
 */
namespace Harrowdeep.Content;

static partial class TownPlans
{
    /// Straw huts round a bay, and walks over the lagoon that meet at the great feast hall.
    public static void Lagoon(HarbourTown town)
    {
        var hall = new Vector2(0, -31);
        // Bearings start at +z, the shore side, and grow towards +x: Round(90, 14) is (14, -31). A
        // negative distance lands on the opposite side, so Round(0, -12) is (0, -43).
        Vector2 Round(float degrees, float far) =>
            hall + new Vector2(MathF.Sin(degrees * MathF.PI / 180), MathF.Cos(degrees * MathF.PI / 180)) * far;
        town.Walk(new(0, 1), new(0, -20), 2.4f);
        // Each walk spans 32 degrees while the steps are 30, so neighbours overlap and the ring
        // has no gaps.
        for (var i = 0; i < 12; i++)
            town.Walk(Round(i * 30 - 1, 13.5f), Round(i * 30 + 31, 13.5f), 1.5f);
        FeastHall(town, hall);
        for (var i = 0; i < 7; i++)
        {
            // The seven bearings run from 62 to 299 degrees, which leaves the side towards the
            // shore open for the main walk.
            var turn = 62 + i * 39.5f;
            var (foot, door, hut) = (Round(turn, 14), Round(turn, 19), Round(turn, 23));
            town.Walk(foot, door, 0.8f);
            town.OnPiles(new(hut.X, hut.Y, 2.7f, 2.5f, 2.6f, turn));
            if (i % 2 == 0)
                town.LampPost(new(foot.X, HarbourTown.Deck, foot.Y), isLight: i % 4 == 0);
        }
        // The street follows the beach.
        for (var i = 0; i < 13; i++)
        {
            var x = i * 8.4f - 50;
            // The shore line bends towards the water at both ends: at x = -50 it lies 2.27 * Bay
            // further out than at x = 0. The 2.4 caps the bend for larger x.
            var shore = -MathF.Min(2.4f, x * x / 1100) * town.Style.Bay;
            town.Houses(new Plot(x, shore + 9 + 3 * Noise.Chance(i, 3), 2.6f + Noise.Chance(i, 4), 2.8f, 2.8f, x * 0.8f));
            if (i % 2 == 0 && i != 6)
                town.Houses(new Plot(x * 0.9f + 3, shore + 20 + 4 * Noise.Chance(i, 5), 3 + Noise.Chance(i, 6), 3, 3.2f, x));
            Parasol(town, x + 3.5f, shore + 1.6f + 2 * Noise.Chance(i, 7), i);
            if (i % 3 == 1)
                town.Boat(new(x, town.Ground(x, shore - 3) + 0.7f, shore - 3), 10 * i, 1.1f, i);
        }
        for (var x = -18; x <= 18; x += 6)
            town.Clear(x, 3, 7);
        town.Stalls(-17, 17, 5, 3);
        town.Crowd(20, new(-24, 0), new(24, 6));
        town.Crowd(14, Round(0, -12) - new Vector2(9, 0), Round(0, -12) + new Vector2(9, 2));
        for (var i = 0; i < 4; i++)
            town.Sloop(-29 + i * 19.4f, i % 3 == 0 ? -14 : -63, 40 + i * 70, i);
        town.Lighthouse(58, -34);
    }

    /// Three skirts of straw over a ring of posts, open to every wind.
    static void FeastHall(HarbourTown town, Vector2 at)
    {
        for (var i = 0; i < 4; i++)
            town.Walk(at - Side(i) * 9.5f, at + Side(i) * 9.5f, 4.6f);
        town.Put(new(at.X, HarbourTown.Deck, at.Y), 0, made =>
        {
            for (var i = 0; i < 12; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
                made.Bar(
                    new(sin * 8.6f, 0, cos * 8.6f),
                    new(sin * 8.6f, 4.4f, cos * 8.6f),
                    0.3f,
                    0.3f,
                    6,
                    new Skin(town.Style.Awnings[i % 2 * 4]),
                    false
                );
            }
            for (var tier = 0; tier < 3; tier++)
            {
                var (wide, low) = (10.6f - tier * 3.3f, 3.6f + tier * 3.4f);
                // v runs from eave to top. The lowest tier ends at radius 5.4 and height 7.6,
                // inside the next one, which starts at radius 7.3 and height 7, so the roof stays
                // closed. The callbacks read tier, a loop variable shared by all passes, so they
                // rely on Sheet running them before the loop moves on.
                made.Sheet(
                    28,
                    3,
                    (u, v) =>
                    {
                        var (sin, cos) = MathF.SinCos(-u * MathF.Tau);
                        // Frays the lowest row alone. Adding 0.5 rounds u * 28 to its column, and
                        // % 28 turns the last column, 28, into 0, so both ends of the seam get the
                        // same value and meet. The 28 must match the first argument of Sheet.
                        var edge =
                            Noise.Lerp(wide, wide - 5.2f + tier, v) + (v == 0 ? 0.5f * Noise.Chance((int)(u * 28 + 0.5f) % 28, tier) : 0);
                        return new(sin * edge, low + 4 * MathF.Pow(v, 0.8f), cos * edge);
                    },
                    (u, v) =>
                        new Skin(
                            Skin.Mix(0xb98c40, 0xecd184, 0.3f + 0.4f * v + 0.3f * Noise.Chance((int)(u * 28 + 0.5f) % 28, 9)),
                            Gloss: 0.04f
                        )
                );
                made.Bar(
                    new(0, low + 0.15f, 0),
                    new(0, low + 0.45f, 0),
                    wide - 0.2f,
                    wide - 0.5f,
                    24,
                    new Skin(town.Style.Awnings[tier]),
                    false
                );
            }
            made.Bar(new(0, 13.6f, 0), new(0, 17, 0), 0.5f, 0.06f, 6, new Skin(town.Style.Awnings[0]), false);
        });
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8 + 0.2f);
            town.Garland(new(at.X + sin * 3, 14, at.Y + cos * 3), new(at.X + sin * 13.5f, 6, at.Y + cos * 13.5f), 7);
            town.LampPost(new(at.X + sin * 13.5f, HarbourTown.Deck, at.Y + cos * 13.5f));
        }

        static Vector2 Side(int i) => new(MathF.Cos(i * MathF.PI / 4), MathF.Sin(i * MathF.PI / 4));
    }

    static void Parasol(HarbourTown town, float x, float z, int i) => town.Put(new(x, town.Ground(x, z), z), i * 50, made =>
        {
            made.Bar(new(0, 0, 0), new(0, 2.8f, 0), 0.06f, 0.06f, 4, boards, false);
            for (var wedge = 0; wedge < 8; wedge++)
            {
                Vector3 Rim(int n) => new(MathF.Sin(n * MathF.PI / 4) * 1.8f, 2.2f, MathF.Cos(n * MathF.PI / 4) * 1.8f);
                made.Triangle(Rim(wedge + 1), Rim(wedge), new(0, 3, 0), new Skin(wedge % 2 == 0 ? town.Style.Awnings[i % 5] : 0xfdf6e6u));
            }
            // (i + 2) % 5 never equals i % 5, so the mat takes another entry than its parasol.
            made.Box(new(1.1f, 0.12f, 0.5f), new(0.45f, 0.08f, 1), new Skin(town.Style.Awnings[(i + 2) % 5]));
        });
}
