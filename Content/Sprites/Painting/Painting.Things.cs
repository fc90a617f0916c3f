/*
 * Builds ready-made motifs from outlines, substances and the painting's own Body, Icon, Flat and
 * light calls. Shapes are laid out in units of 512, often upright round the middle, and then put
 * in place by Placed, which turns and scales them round (256, 256). Later parts cover earlier
 * ones, so the calls run from back to front and joints are hidden by overlap. Since a path is
 * turned before Body lights it, the light keeps its direction however a thing is tilted.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// Things that many pictures share.
sealed partial class Painting
{
    public const string Letters = "@expo-google-fonts/cinzel";

    /// <summary>
    /// Loaded at the first Text call and then shared by all paintings, so Text disposes its font
    /// but not this face.
    /// </summary>
    static readonly Lazy<SKTypeface> face = new(() =>
        SKTypeface.FromFile(Path.Combine(Repository.Package(Letters), "800ExtraBold/Cinzel_800ExtraBold.ttf"))
    );

    /// <summary>
    /// The bulge makes it stand 1.4 times as high as a plain round body, which steepens its
    /// shading.
    /// </summary>
    public Painting Ball(Substance material, float x = 256, float y = 262, float radius = 158) =>
        Body(Disc(x, y, radius), material, bulge: 1.4f);

    /// A ball with a touch hole and a burning fuse.
    public Painting Bomb(Substance material, float x = 244, float y = 284, float radius = 148, uint spark = 0xffc04a)
    {
        // The neck sits on the ball's rim, about 38 degrees right of the top, which is why the
        // brass collar is turned by 38.
        var (neckX, neckY) = (x + radius * 0.62f, y - radius * 0.80f);
        Body(Line($"M{neckX} {neckY} q 24 -52 66 -40 t 44 -26", 17), Substance.Rope);
        Body(Box(256, 256, radius * 0.50f, radius * 0.34f, 8).Placed(neckX - 6, neckY + 8, 1, 38), Substance.Brass);
        // The ball comes after fuse and collar to hide their lower ends.
        Ball(material, x, y, radius);
        // The fuse ends at (110, -66) from the neck, so the spark sits on its tip. These offsets
        // are fixed and don't grow with the radius.
        return Glint(neckX + 112, neckY - 64, 62, spark);
    }

    /// Fire behind what comes next.
    public Painting Flames(uint colour = 0xff7a1c, uint heart = 0xffd25a, float x = 256, float y = 232, float size = 470)
    {
        var tongues = Outlines.Parts("flame")[0];
        Halo(tongues.Placed(x, y, size / Units), colour, 26);
        // No outline or shadow, as both would darken something that gives light.
        Body(tongues.Placed(x, y, size / Units), Substance.Lit(colour, 0.75f), line: 0, shadow: 0);
        // The heart is the same tongue mirrored, at 66% of the size and lowered by 14% of it, so
        // the two outlines don't run alike.
        return Body(tongues.Placed(x, y + size * 0.14f, size / Units * 0.66f, 0, true), Substance.Lit(heart, 0.9f), line: 0, shadow: 0);
    }

    /// A bottle by its profile, filled to a height.
    public Painting Bottle(uint liquid, float fill, params (float Y, float Half)[] profile)
    {
        var glass = Turned(256, profile).Rounded(26);
        Body(glass, Substance.Dyed(0xb9dbe6, 0.9f));
        // The dark hollow is 15 units narrower on each side than the glass and the liquid 19,
        // which leaves a dark seam of 4. The floor of 4 keeps a thin neck from closing or turning
        // inside out.
        Flat(Turned(256, [.. profile.Select(p => (p.Y, Math.Max(4, p.Half - 15)))]).Rounded(20), Colour.Hex(0x101a2c).Faded(0.55f));
        var inner = Turned(256, [.. profile.Select(p => (p.Y, Math.Max(4, p.Half - 19)))]).Rounded(20);
        // The box reaches from fill down to fill + 512, so fill is the height of the surface and a
        // larger number means less liquid.
        Body(inner.Within(Box(256, fill + 256, 512, 512)), Substance.Dyed(liquid, 1), line: 0, shadow: 0);
        Glow(226, fill + 76, 96, liquid, 0.55f);
        // Clipped to the glass, so the blurred highlight can't spill out. It takes its place from
        // the last but one profile entry, so a profile needs two or more.
        Inside(glass, p =>
            p.Flat(Oval(256 - profile[^2].Half * 0.56f, fill + 40, 13, 60).Placed(256, 256, 1, 8), Colour.White.Faded(0.55f), 5)
        );
        var (top, neck) = profile[0];
        // The stopper spans from 41 units above the rim to 13 below it and is three quarters as
        // wide as the neck, since neck is a half width.
        return Body(Box(256, top - 14, neck * 1.5f, 54, 10), Substance.Oak);
    }

    /// Letters and numbers as cast metal.
    public Painting Text(string text, float x, float y, float size, Substance material, float edge = 0, float line = 10, float wide = 1)
    {
        using var font = new SKFont(face.Value, size * wide) { Hinting = SKFontHinting.None };
        var path = font.GetTextPath(text, new SKPoint(0, 0));
        // Centring goes by the bounds of the drawn outline, not by baseline or advance, so x and y
        // mark the visible middle of the text.
        var box = path.Bounds;
        return Body(
            path.Under(SKMatrix.CreateTranslation(x - box.MidX, y - box.MidY)),
            material,
            edge,
            line: line,
            shadow: line > 0 ? 1 : 0
        );
    }

    /// Arrows that say: better than the plain one.
    public Painting Better(int grade, float x = 424, float y = 440)
    {
        var arrow = Poly(-46, 0, 0, -38, 46, 0, 46, 22, 0, -16, -46, 22);
        // Each band is 22 thick and the step is 36, so 14 units stay free between arrows. A grade
        // of 3 draws at 440, 404 and 368; a grade of 0 draws none.
        for (var i = 0; i < grade; i++)
            Body(arrow.Under(SKMatrix.CreateTranslation(x, y - i * 36)), Substance.Gold, line: 12);
        return this;
    }

    /// The mark of mending.
    public Painting Cross(float x, float y, float size) =>
        Body(Joined(Box(x, y, size * 2, size * 0.72f), Box(x, y, size * 0.72f, size * 2)), Substance.Lit(0x8dff8a, 0.5f), line: 12);

    /// Flies to the upper right.
    public Painting Rocket(
        Substance body,
        Substance nose,
        uint fire = 0xff9a2e,
        uint heart = 0xfff0a0,
        float x = 270,
        float y = 242,
        float size = 1
    )
    {
        // The parts below are drawn pointing straight up; the turn of 45 degrees sends them to the
        // upper right together.
        SKPath Part(SKPath path) => path.Placed(x, y, size, 45);
        var plume = Svg("M214 392 Q206 470 230 520 Q238 480 246 500 Q256 560 266 500 Q274 480 282 520 Q306 470 298 392 Z");
        Halo(Part(plume), fire, 20);
        Body(Part(plume), Substance.Lit(fire, 0.7f), line: 0, shadow: 0);
        Body(Part(Turned(256, (392, 20), (470, 10), (500, 3))), Substance.Lit(heart, 0.95f), line: 0, shadow: 0);
        Body(Part(Poly(206, 300, 150, 384, 150, 420, 206, 380)), nose, 12);
        Body(Part(Poly(306, 300, 362, 384, 362, 420, 306, 380)), nose, 12);
        // The hull ends at 397 and covers the plume's top at 392 and the fins' inner edges.
        Body(Part(Box(256, 262, 104, 270, 14)), body);
        Body(Part(Box(256, 376, 116, 24, 8)), Substance.Brass);
        Body(Part(Box(256, 190, 116, 22, 8)), Substance.Brass);
        return Body(Part(Svg("M200 180 Q206 82 256 20 Q306 82 312 180 Z")), nose);
    }

    /// A shaft with a line on it; the head is given point up, as wide as it likes, ending at a height of 190. It fills the
    /// picture's upper right half: at 40 pixels it is all that tells one harpoon from the next.
    public Painting Harpoon(string head, Substance metal, Substance shaft, Substance? rope = null)
    {
        SKPath Part(SKPath path) => path.Placed(256, 256, 1, 45);
        Body(Line("M60 350 Q30 250 120 250 Q230 270 190 350 Q150 420 230 452 Q320 470 380 420", 19), rope ?? Substance.Rope);
        Body(Part(Box(256, 392, 38, 346, 8)), shaft);
        Body(Part(Box(256, 256, 64, 78, 10)), metal);
        // Scaling from the height of 46 takes a head's end from 190 to about 242, inside the
        // collar, which spans 217 to 295. The last turn only turns the grain, as Part has already
        // turned the shape.
        return Body(Part(Svg(head).Under(SKMatrix.CreateScale(1.36f, 1.36f, 256, 46))), metal, 26, turn: 45);
    }

    /// A charm on a cord.
    public Painting Amulet(SKPath plate, Substance metal, uint cord, string sign, Substance carved, float size = 190)
    {
        Body(Line("M96 20 Q130 130 256 150 Q382 130 416 20", 18), Substance.Dyed(cord, 0.2f, Grain.Cloth));
        Body(Disc(150, 104, 18), Substance.Bone).Body(Disc(362, 104, 18), Substance.Bone);
        Body(Ring(256, 150, 34, 17), metal);
        Body(plate, metal, 26);
        // The sign is centred at (256, 312), so the plate passed in should lie round that point.
        return Icon(sign, carved, 256, 312, size, line: 8);
    }

    /// Paper with a rolled edge, torn and stained, for charts and lists.
    public Painting Sheet(uint paper)
    {
        Body(
            Svg(
                "M84 96 L170 84 L262 98 L352 80 L432 98 L424 190 L436 272 L426 360 L434 424 L340 436 L250 424 L166 438 L80 424 L90 "
                    + "330 L78 250 L90 170 Z"
            ),
            Substance.Dyed(paper, 0.05f, Grain.Paper),
            12
        );
        // The two rolls come last and cover the sheet's ragged top and bottom, leaving only its
        // sides to show.
        Body(Box(256, 84, 400, 52, 26), Substance.Dyed(paper, 0.2f, Grain.Paper));
        return Body(Box(256, 434, 400, 52, 26), Substance.Dyed(paper, 0.2f, Grain.Paper));
    }

    /// <summary>
    /// Shapes.Star is written out because this method hides the imported one of the same name.
    /// </summary>
    public Painting Star(float x, float y, float size) =>
        Body(Shapes.Star(x, y, size, size * 0.42f, 5), Substance.Gold).Glow(x, y, size * 1.6f, 0xffe080, 0.6f);

    /// Small coloured lights.
    public Painting Lamps(uint colour, params (float X, float Y)[] places)
    {
        foreach (var (x, y) in places)
            Glow(x, y, 52, colour).Body(Disc(x, y, 19), Substance.Lit(colour, 0.6f), line: 5, shadow: 0);
        return this;
    }

    /// Staves and hoops.
    public Painting Barrel(Substance wood, Substance hoops, float x = 256, float y = 256, float size = 1, float turn = 0)
    {
        SKPath Part(SKPath path) => path.Placed(x, y, size, turn);
        // Body's turn moves only the grain, so it gets the barrel's own turn and a quarter more to
        // run the other way from the default.
        Body(Part(Turned(256, (72, 112), (150, 148), (256, 162), (362, 148), (440, 112)).Rounded(30)), wood, turn: 90 + turn);
        // Hoops stand slightly proud of the staves: at height 110 the wood is about 129 to each
        // side and the hoop 136.
        foreach (var (height, half) in ((float, float)[])[(110, 136), (190, 160), (322, 160), (402, 136)])
            Body(Part(Box(256, height, half * 2, 26, 8)), hoops, line: 7);
        return this;
    }
}
