/*
 * Builds the tavern as a single mesh, turned by 90 degrees, and then tells the town where it is
 * solid and where its hearths are. Inside town.Put, SaltyLantern lets Boards, Room, UpturnedHull,
 * Lantern and Table write in turn to the same MeshMaker, in the tavern's own axes. Solidify and
 * Hearths take town axes, so the turn is repeated for them by hand. The mesh is placed at height
 * 0, so the parts add HarbourTown.Deck themselves, and the constants for length, width and back
 * keep boards, walls and hull in line.
 */
namespace Harrowdeep.Content;

static partial class TownPlans
{
    /// Half length and half width of the tavern's boards, and where the house stands on them.
    const float TerraceLength = 12,
        TerraceWidth = 8.5f,
        HouseLength = 7.6f,
        HouseWidth = 3.7f,
        HouseBack = 3.4f;

    /// The tavern at a pier's head: a house on piles under an upturned ship, and beside it a lantern that no captain sails past.
    /// Made with x to the sea and z to the north.
    static void SaltyLantern(HarbourTown town, float x, float z)
    {
        town.Put(new(x, 0, z), 90, made =>
        {
            Boards(made);
            Room(made);
            UpturnedHull(made);
            Lantern(made, new(9, HarbourTown.Deck + 0.15f, -5.4f));
            foreach (
                var (at, seed) in new[]
                {
                    (new Vector2(-8.6f, -6.4f), 0),
                    (new(-3.2f, -6.6f), 1),
                    (new(2.8f, -6.3f), 2),
                    (new(10.2f, 1.5f), 3),
                }
            )
                Table(made, at, seed);
        });
        // After the quarter turn the length lies along the town's z, so the half sizes change
        // places.
        town.Solidify(x, z, TerraceWidth, TerraceLength);
        // Repeats the quarter turn for single points: the tavern's x becomes the town's -z, and
        // its z becomes x. With the tavern at (17, -46), the lantern's (9, -5.4) becomes (11.6,
        // -55).
        Vector3 At(float east, float up, float north) => new(x + north, up, z - east);
        // The lantern and chimney spots repeat numbers written out in the meshes, so a change to
        // one must be made in the other.
        town.Hearths.Add(("lantern", At(9, 10.6f, -5.4f)));
        town.Hearths.Add(("chimney", At(-3.4f, 15.6f, HouseBack + 1.5f)));
        town.Hearths.Add(("door", At(0, 3.6f, -2.6f)));
    }

    static void Boards(MeshMaker made)
    {
        var (deck, pile) = (HarbourTown.Deck, boards.Tinted(0.5f));
        made.Box(new(0, deck, 0), new(TerraceLength, 0.24f, TerraceWidth), boards.Tinted(0.82f));
        // Steps of 4 from -12 land exactly on 12 and give seven piles in each row; a length that
        // does not fit the step would leave the end without piles. The outer rows rise 1.3 above
        // the deck as rail posts, while the middle row stops at it.
        for (var a = -TerraceLength; a <= TerraceLength; a += 4)
            foreach (var b in new[] { -TerraceWidth, 0, TerraceWidth })
                made.Bar(new(a, -5, b), new(a, b == 0 ? deck : deck + 1.3f, b), 0.4f, 0.36f, 7, pile);
        // A rail with gaps for the pier and for boats.
        foreach (var (from, to) in new[] { (-12f, -4f), (4, 12) })
            made.Bar(new(from, deck + 1.1f, -TerraceWidth), new(to, deck + 1.1f, -TerraceWidth), 0.14f, 0.14f, 5, pile);
        made.Bar(new(-TerraceLength, deck + 1.1f, TerraceWidth), new(TerraceLength, deck + 1.1f, TerraceWidth), 0.14f, 0.14f, 5, pile);
    }

    /// Timber and plaster; the doors stand open, and what burns inside shines out over the boards.
    static void Room(MeshMaker made)
    {
        // The boards' top is at Deck + 0.24, so the patch of light before the door, at Floor +
        // 0.06, clears it by just 0.02.
        const float Floor = HarbourTown.Deck + 0.2f,
            High = 2.6f;
        Skin wall = new(0xe0a860, Gloss: 0.05f),
            beam = new(0x4a2c1c),
            fire = new(0xffb648, Surface.Glass, 0.4f, 1);
        // No opening is cut into this box: windows and doorway are panels laid on its faces, each
        // glowing one a little further out than its frame.
        made.Box(new(0, Floor + High, HouseBack), new(HouseLength, High, HouseWidth), wall);
        var front = HouseBack - HouseWidth;
        // Six additions of a third can leave a slightly above 7.6. The extra 0.1 makes sure that
        // the last corner post is still built.
        for (var a = -HouseLength; a <= HouseLength + 0.1f; a += HouseLength / 3)
            made.Box(new(a, Floor + High, front), new(0.2f, High, 0.14f), beam);
        foreach (var y in new[] { 0.2f, 2.9f, 5 })
            made.Box(new(0, Floor + y, front), new(HouseLength, 0.17f, 0.13f), beam);
        foreach (var side in new[] { -1, 1 })
        {
            foreach (var a in new[] { 3.7f, 6.2f })
            {
                made.Box(new(side * a, Floor + 1.7f, front - 0.08f), new(0.95f, 0.9f, 0.1f), beam);
                made.Box(new(side * a, Floor + 1.7f, front - 0.16f), new(0.76f, 0.7f, 0.1f), fire);
            }
            made.Box(new(side * (HouseLength + 0.06f), Floor + 2.4f, HouseBack), new(0.1f, 1, 1.3f), fire);
            made.Box(new(side * 2.35f, Floor + 1.6f, front - 1), new(0.1f, 1.6f, 0.95f), new Skin(0x2f6a5a, Surface.Planks), side * 0.35f);
        }
        made.Box(new(0, Floor + 1.7f, front - 0.1f), new(1.95f, 1.75f, 0.14f), beam);
        made.Box(new(0, Floor + 1.6f, front - 0.2f), new(1.7f, 1.6f, 0.12f), fire with { Rgb = 0xffc860 });
        // The light on the boards before the door.
        made.Quad(
            new(2.7f, Floor + 0.06f, -4.8f),
            new(-2.7f, Floor + 0.06f, -4.8f),
            new(-1.7f, Floor + 0.06f, front - 0.2f),
            new(1.7f, Floor + 0.06f, front - 0.2f),
            new Skin(0xe8a850, Surface.Planks)
        );
    }

    /// Keel up, as she was dragged ashore: copper green, with the red and white bands of her best days.
    static void UpturnedHull(MeshMaker made)
    {
        // The walls end at Deck + 5.4, which is 0.4 above Eaves, so amidships they reach up into
        // the hull.
        const float Long = 10.4f,
            Wide = 4.9f,
            High = 5.4f,
            Eaves = HarbourTown.Deck + 5;
        const int Strakes = 17;
        // along runs from -1 at the stern to 1 at the bow. The result is 0.7 at the stern, 1
        // amidships and 0 at the bow, where both sides meet in one line. Above 1 the outer Pow
        // would get a negative base and give NaN.
        static float Width(float along) => along > 0 ? MathF.Pow(1 - MathF.Pow(along, 2.6f), 0.75f) : 1 - 0.3f * MathF.Pow(-along, 3);
        static Vector3 Side(float along, float round)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * round);
            // MathF.PI is a little more than pi, so at round = 1 the sine comes out just below 0.
            // A fractional power of that would be NaN and spoil the hull's edge, hence the Max.
            var rise = High * MathF.Pow(MathF.Max(0, sin), 0.8f) * (0.55f + 0.45f * Width(along));
            return new(along * Long, Eaves - 0.9f * along * along + rise, HouseBack - cos * Wide * Width(along));
        }
        Skin copper = new(0x35806f, Surface.Planks, 0.3f),
            band = new(0xa83524, Surface.Planks, 0.2f),
            white = new(0xf2e6cc, Surface.Planks, 0.2f);
        // A strake at a time, so that their colours meet in clean lines.
        for (var strake = 0; strake < Strakes; strake++)
        {
            // Counts from the nearer edge, so both sides match: strakes 0 and 16 are white, 1 and
            // 15 red, and the rest alternate two shades of copper.
            var fromEdge = Math.Min(strake, Strakes - 1 - strake);
            var skin = fromEdge switch
            {
                0 => white,
                1 => band,
                _ => copper.Tinted(strake % 2 == 0 ? 1.08f : 0.84f),
            };
            made.Sheet(20, 2, (u, v) => Side(2 * u - 1, (strake + v) / Strakes), skin);
        }
        // The keel follows the hull's top line. The cubed term acts only forward of the middle,
        // where the hull drops: at the bow the keel is at Eaves + 2.25 and the hull's top at Eaves
        // + 2.07.
        made.Tube(
            q =>
                new(
                    (2 * q - 1) * Long,
                    Eaves + High + 0.15f - 0.9f * (2 * q - 1) * (2 * q - 1) - 2.4f * MathF.Pow(MathF.Max(0, 2 * q - 1), 3),
                    HouseBack
                ),
            _ => 0.34f,
            12,
            6,
            new Skin(0x5a3424)
        );
        // Her transom closes the landward end.
        made.Box(new(-Long + 0.3f, Eaves + 1, HouseBack), new(0.16f, 2.4f, Wide * 0.62f), white);
        made.Box(new(-3.4f, Eaves + 4.6f, HouseBack + 1.5f), new(0.95f, 3.6f, 0.95f), new Skin(0xa8705a, Surface.Stone));
        made.Box(new(-3.4f, Eaves + 8.2f, HouseBack + 1.5f), new(1.2f, 0.25f, 1.2f), new Skin(0x6a4a40));
    }

    /// A ship's stern lantern, three times a man's height, on a stout stand.
    static void Lantern(MeshMaker made, Vector3 foot)
    {
        Vector3 Up(float y) => foot + new Vector3(0, y, 0);
        var (wood, brass, glass) = (boards.Tinted(0.6f), gold, new Skin(0xffa52e, Surface.Glass, 0.5f, 1));
        made.Bar(Up(0), Up(0.6f), 2.1f, 2, 8, wood);
        made.Bar(Up(0.5f), Up(4.6f), 0.75f, 0.6f, 8, wood);
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2 + 0.78f);
            made.Bar(Up(0.5f) + new Vector3(sin, 0, cos) * 1.7f, Up(4.4f) + new Vector3(sin, 0, cos) * 0.5f, 0.2f, 0.18f, 5, wood);
        }
        made.Bar(Up(4.5f), Up(5.2f), 1.1f, 2.2f, 8, brass);
        // The glass widens from 1.75 to 2.25, and the brass bars below lean with it about 0.1
        // further out, so change the radii together.
        made.Bar(Up(5.2f), Up(9.6f), 1.75f, 2.25f, 8, glass);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.PI / 4);
            made.Bar(
                Up(5.2f) + new Vector3(sin, 0, cos) * 1.85f,
                Up(9.7f) + new Vector3(sin, 0, cos) * 2.36f,
                0.15f,
                0.15f,
                5,
                brass,
                false
            );
        }
        made.Bar(Up(7.3f), Up(7.6f), 2.16f, 2.2f, 8, brass);
        made.Bar(Up(9.6f), Up(10.1f), 2.75f, 2.75f, 8, brass);
        made.Bar(Up(10.1f), Up(11.7f), 2.5f, 0.9f, 8, new Skin(0x7a2c22, Gloss: 0.4f));
        made.Bar(Up(11.7f), Up(12.3f), 0.95f, 0.75f, 8, brass);
        made.Blob(Up(12.8f), new(0.55f, 0.7f, 0.55f), 7, 5, _ => brass);
    }

    static readonly uint[] guests = [0xc9402f, 0x2f6f9c, 0xe8d8b0, 0x6a4a7a, 0xd8a24a];

    /// <summary>
    /// seed turns the guests round the table and shifts their colours. It must not be negative,
    /// because % keeps the sign in C# and the index would fall outside guests.
    /// </summary>
    static void Table(MeshMaker made, Vector2 at, int seed)
    {
        var foot = new Vector3(at.X, HarbourTown.Deck + 0.24f, at.Y);
        made.Bar(foot, foot + new Vector3(0, 0.85f, 0), 0.35f, 0.3f, 6, boards.Tinted(0.6f));
        made.Bar(foot + new Vector3(0, 0.85f, 0), foot + new Vector3(0, 1, 0), 0.95f, 0.95f, 9, boards.Tinted(1.1f));
        foreach (var side in new[] { -0.4f, 0.35f })
            made.Bar(foot + new Vector3(side, 1, 0.2f), foot + new Vector3(side, 1.35f, 0.2f), 0.14f, 0.14f, 5, gold);
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.1f + seed);
            // The factor 1.6 also scales the -0.1, so the guests are placed 0.16 below foot, at
            // Deck + 0.08. With seed 3 they take colours 3, 4 and 0.
            People.Stand(made, foot + new Vector3(sin, -0.1f, cos) * 1.6f, guests[(i + seed) % guests.Length]);
        }
    }
}
