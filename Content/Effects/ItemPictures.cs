/*
 * Makes the pictures and the three small models for item effects. The pictures go through
 * EffectPictures.Draw with a single tile, so each painter fills the whole 512 by 512 texture,
 * always gets variant 0 and has its outermost edge faded. The line drawings share one path:
 * FromLine or FromRing gives a distance, Stroke turns it into strength, and Lit limits the sum and
 * adds brightness. The models are put together from simple solids in a MeshMaker, and Of wraps the
 * finished mesh.
 */
using static Harrowdeep.Content.Noise;

namespace Harrowdeep.Content;

/// The signs of item magic: each form tells an item from above, the colour comes from its family. One picture each, no variants.
static class ItemPictures
{
    // csharpier-ignore
    static readonly (string Name, EffectPictures.Painter Paint)[] pictures =
    [
        ("sand",      Sand),
        ("ice",       Ice),
        ("fog",       EffectPictures.Mist),
        ("ring",      Ring),
        ("wind",      Wind),
        ("ember",     Ember),
        ("rune",      Rune),
        ("glyph",     Glyph),
        ("star",      Star),
        ("lightning", Lightning),
        ("shield",    Shield),
        ("heal",      Leaf),
        ("cross",     Cross),
    ];

    /// <summary>
    /// The painters run in parallel, so they must not keep state between calls.
    /// </summary>
    [Step("item effects")]
    static void Make(Output output) =>
        Parallel.ForEach(pictures, picture =>
            output.Add(
                "Fx/Items/fx_" + picture.Name,
                "texture",
                new Texture(picture.Name, EffectPictures.Size, EffectPictures.Size, EffectPictures.Draw(1, picture.Paint))
                {
                    HasMips = true,
                }.Write()
            )
        );

    /// <summary>
    /// Names here are the paths under which the models are stored; they differ from the node names
    /// given to Of.
    /// </summary>
    [Step("item models")]
    static void MakeModels(Output output)
    {
        output.Add("Fx/Items/item_rocket", "model", Rocket().Write());
        output.Add("Fx/Items/item_mine", "model", Mine().Write());
        output.Add("Fx/Items/item_harpoon", "model", Harpoon().Write());
    }

    /// <summary>
    /// The rocket points along +Z: its nose narrows to 0.01 at 0.75, and the stick trails back to
    /// -1.5. The stick hangs at -0.18, just clear of the body's radius of 0.14.
    /// </summary>
    static Model Rocket()
    {
        var made = new MeshMaker();
        var (paper, brass) = (new Skin(0xb23a24, Gloss: 0.3f), new Skin(0xd8ae5e, Gloss: 0.6f));
        made.Bar(new(0, 0, -0.5f), new(0, 0, 0.35f), 0.14f, 0.14f, 10, paper);
        made.Bar(new(0, 0, 0.35f), new(0, 0, 0.75f), 0.17f, 0.01f, 10, brass);
        made.Bar(new(0, 0, -0.58f), new(0, 0, -0.5f), 0.11f, 0.16f, 10, brass);
        made.Bar(new(0, -0.18f, -1.5f), new(0, -0.18f, 0.2f), 0.03f, 0.03f, 6, new Skin(0x94653a));
        return Of("Rocket", made);
    }

    /// Its point lies at the origin, so that it can be stuck into things; the rope is tied to its other end.
    static Model Harpoon()
    {
        var made = new MeshMaker();
        var (ash, iron) = (new Skin(0xb98a50), new Skin(0x6d7480, Gloss: 0.6f));
        // Each piece starts a little inside the one before, shaft to -0.9 and socket from -1, so
        // no gap shows at the joints.
        made.Bar(new(0, 0, -3.2f), new(0, 0, -0.9f), 0.09f, 0.07f, 8, ash);
        made.Bar(new(0, 0, -1), new(0, 0, -0.4f), 0.1f, 0.05f, 8, iron);
        made.Bar(new(0, 0, -0.45f), Vector3.Zero, 0.16f, 0.01f, 4, iron);
        // The barbs run back and outwards from near the point, one to each side.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            made.Bar(new(0, 0, -0.25f), new(side * 0.28f, 0, -0.7f), 0.05f, 0.02f, 4, iron);
        return Of("Harpoon", made);
    }

    static Model Mine()
    {
        var made = new MeshMaker();
        var (iron, horn) = (new Skin(0x2a2d33, Gloss: 0.5f), new Skin(0xc24335, Gloss: 0.4f));
        made.Blob(Vector3.Zero, new(0.5f), 14, 10, _ => iron);
        // The belt's radius of 0.53 lets it stand 0.03 out of the ball.
        made.Bar(new(0, -0.05f, 0), new(0, 0.05f, 0), 0.53f, 0.53f, 16, new Skin(0xd8ae5e, Gloss: 0.6f));
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
            // The horns stand 45 degrees apart and lean up and down by turns. Normalizing makes
            // them equally long: each starts at 0.45, inside the ball of 0.5, and ends at 0.72.
            var away = Vector3.Normalize(new Vector3(cos, i % 2 == 0 ? 0.5f : -0.3f, sin));
            made.Bar(away * 0.45f, away * 0.72f, 0.07f, 0.05f, 6, horn);
        }
        return Of("Mine", made);
    }

    /// <summary>
    /// There is one level and one material for the whole model, so differences such as paper and
    /// brass come from the skins alone.
    /// </summary>
    static Model Of(string name, MeshMaker made) =>
        new(new Model.Node(name) { Levels = [(0, made.Finish(name))], Materials = ["Harrowdeep/Building"] });

    /// A soft stroke: full within its width, gone a little beyond.
    static float Stroke(float away, float width) => Step(width * 1.6f, width * 0.7f, away) + 0.35f * Step(width * 6, width, away);

    /// <summary>
    /// Distance from a place to the stretch between a and b, not to the endless line. From (2, 1)
    /// to the stretch (0, 0) to (1, 0), t is cut from 2 to 1 and the result is about 1.41. The two
    /// ends must differ, or the division is zero by zero.
    /// </summary>
    static float FromLine(float x, float y, float ax, float ay, float bx, float by)
    {
        var (dx, dy) = (bx - ax, by - ay);
        var t = Math.Clamp(((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy), 0, 1);
        return MathF.Sqrt(MathF.Pow(x - ax - dx * t, 2) + MathF.Pow(y - ay - dy * t, 2));
    }

    /// <summary>
    /// Distance to the circle's line, positive inside and outside alike: at 0.9 from the middle, a
    /// ring of 0.82 is 0.08 away.
    /// </summary>
    static float FromRing(float x, float y, float radius) => MathF.Abs(MathF.Sqrt(x * x + y * y) - radius);

    /// <summary>
    /// Strokes may add up past 1 where they cross, so the sum is limited here. Faint places are
    /// also a little darker: strength 0.5 gives (0.5, 0.9).
    /// </summary>
    static (float, float) Lit(float strength) => (Math.Min(1, strength), 0.8f + 0.2f * Math.Min(1, strength));

    /// <summary>
    /// Besides its line the ring has a faint wash that grows from 0.4 outwards and stops just past
    /// the line.
    /// </summary>
    static (float, float) Ring(float x, float y, int _) =>
        Lit(
            Stroke(FromRing(x, y, 0.82f), 0.025f)
                + 0.12f * Step(0.4f, 0.8f, MathF.Sqrt(x * x + y * y)) * Step(0.86f, 0.8f, MathF.Sqrt(x * x + y * y))
        );

    /// Three arms of sand that run into the middle.
    static (float, float) Sand(float x, float y, int _)
    {
        var r = MathF.Sqrt(x * x + y * y);
        // The cosine of three times the angle has three crests, and adding 3.2 * r winds them into
        // a spiral. The factor must stay whole, or a seam would show where Atan2 jumps.
        var arm = 0.5f + 0.5f * MathF.Cos(3 * (MathF.Atan2(y, x) + 3.2f * r));
        var grains = Layers(x * 24 + 40, y * 24 + 40, 2, 211);
        return Lit(
            Step(0.55f, 0.95f, arm) * Step(0.95f, 0.7f, r) * Step(0, 0.15f, r) * (0.35f + 1.1f * grains)
                + Stroke(FromRing(x, y, 0.88f), 0.014f)
        );
    }

    static (float, float) Ice(float x, float y, int _)
    {
        // 1 in the crystal's middle and 0 on its outline, a tall lozenge 0.26 to each side and 0.9
        // up and down.
        var edge = 1 - Math.Abs(x) / 0.26f - Math.Abs(y + 0.05f) / 0.9f;
        var facet = x > 0 ? 0.65f : 1;
        // The rim is stronger than the inside, which lets 0.55 through, and the right half is
        // darker, so the two read as facets.
        return (Step(0, 0.05f, edge) * (0.55f + 0.45f * Step(0.2f, 0, edge)), facet);
    }

    /// Streaks that taper to both ends.
    static (float, float) Wind(float x, float y, int _)
    {
        var all = 0f;
        for (var i = 0; i < 4; i++)
        {
            var at = (i - 1.5f) * 0.3f + 0.12f * MathF.Sin(y * 2.4f + i * 1.7f);
            // Chance depends on the streak's number only, so its length and width hold for all
            // pixels.
            var half = 0.9f - 0.18f * Chance(i, 3);
            all += Stroke(Math.Abs(x - at), 0.016f + 0.018f * Chance(i, 5)) * Step(half, 0.1f, Math.Abs(y));
        }
        return Lit(all * 0.8f);
    }

    static (float, float) Ember(float x, float y, int _)
    {
        var r = MathF.Sqrt(x * x + y * y);
        // The core reaches 1.7 in the middle and is cut to 1 before the outer fade.
        return (Math.Min(1, MathF.Exp(-r * r * 22) * 1.4f + 0.3f * MathF.Exp(-r * r * 5)) * Step(1, 0.6f, r), 1);
    }

    /// A compass for spells: two rings, a star of eight, ticks between.
    static (float, float) Rune(float x, float y, int _)
    {
        var all = Stroke(FromRing(x, y, 0.88f), 0.014f) + Stroke(FromRing(x, y, 0.7f), 0.009f) + Stroke(FromRing(x, y, 0.2f), 0.01f);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
            // Joining each corner to the third one after it draws the eight-pointed star: 0, 3, 6,
            // 1, 4, 7, 2, 5 and back to 0.
            var (sin3, cos3) = MathF.SinCos((i + 3) * MathF.PI / 4);
            all += 0.8f * Stroke(FromLine(x, y, cos * 0.7f, sin * 0.7f, cos3 * 0.7f, sin3 * 0.7f), 0.008f);
            // SinCos gives the sine first, so Y comes before X. The half step sets the ticks
            // between the star's points.
            var (tickY, tickX) = MathF.SinCos((i + 0.5f) * MathF.PI / 4);
            all += Stroke(FromLine(x, y, tickX * 0.75f, tickY * 0.75f, tickX * 0.83f, tickY * 0.83f), 0.014f);
        }
        return Lit(all);
    }

    /// A standard's sign: a trident in a lozenge.
    static (float, float) Glyph(float x, float y, int _)
    {
        // The sum of both distances grows faster than the true distance to the slanted side; 0.7,
        // about one over the root of two, makes up for it and keeps the line's width right.
        var all = Stroke(Math.Abs(Math.Abs(x) + Math.Abs(y) - 0.84f) * 0.7f, 0.03f) + Stroke(FromLine(x, y, 0, -0.5f, 0, 0.55f), 0.035f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            all +=
                Stroke(FromLine(x, y, 0, 0, side * 0.26f, -0.12f), 0.03f)
                + Stroke(FromLine(x, y, side * 0.26f, -0.12f, side * 0.26f, -0.4f), 0.03f);
        return Lit(all);
    }

    static (float, float) Star(float x, float y, int _)
    {
        var (ax, ay) = (Math.Abs(x), Math.Abs(y));
        var rays = MathF.Exp(-ax * 30) * MathF.Exp(-ay * 3.4f) + MathF.Exp(-ay * 30) * MathF.Exp(-ax * 3.4f);
        // The rays cross at the middle and add up beyond 1, so they are limited first and then
        // faded towards the picture's edge.
        return (Math.Min(1, rays * 1.2f + MathF.Exp(-(x * x + y * y) * 40)) * Step(1, 0.7f, Math.Max(ax, ay)), 1);
    }

    static (float, float) Lightning(float x, float y, int _)
    {
        var (all, fromX) = (0f, 0.1f);
        // Seven stretches of 0.262 lead from -0.92 to about 0.91. Each starts where the last one
        // ended, which fromX carries over.
        for (var i = 0; i < 7; i++)
        {
            var toX = 0.45f * (Chance(i, 17) - 0.5f);
            var (fromY, toY) = (-0.92f + i * 0.262f, -0.92f + (i + 1) * 0.262f);
            all += Stroke(FromLine(x, y, fromX, fromY, toX, toY), 0.022f);
            // Bends 1, 3 and 5 throw off a thinner fork; the one at 3 goes left, the others right.
            if (i % 2 == 1)
                all += 0.7f * Stroke(FromLine(x, y, toX, toY, toX + (i == 3 ? -0.4f : 0.38f), toY + 0.3f), 0.012f);
            fromX = toX;
        }
        return Lit(all);
    }

    /// A round shield seen from above: rim, boss and eight plates.
    static (float, float) Shield(float x, float y, int _)
    {
        var r = MathF.Sqrt(x * x + y * y);
        // The sine is zero at eight angles, which gives eight seams. Multiplying by r keeps a seam
        // about equally wide from boss to rim.
        var seam = MathF.Abs(MathF.Sin(4 * MathF.Atan2(y, x))) * r;
        var plates = Step(0.3f, 0.36f, r) * Step(0.78f, 0.72f, r) * (0.16f + 0.5f * Step(0.07f, 0.01f, seam));
        return Lit(plates + Stroke(FromRing(x, y, 0.84f), 0.035f) + Stroke(FromRing(x, y, 0.3f), 0.025f) + 0.6f * Step(0.14f, 0.1f, r));
    }

    static (float, float) Leaf(float x, float y, int _)
    {
        var up = (y + 0.85f) / 1.7f;
        var broad = 0.42f * MathF.Sin(MathF.PI * Math.Clamp(up, 0, 1));
        // The second step leaves a clear vein down the middle. The width follows a half wave and
        // is zero at both ends.
        return (Step(broad, broad - 0.08f, Math.Abs(x)) * Step(0.012f, 0.03f, Math.Abs(x)), 0.75f + 0.25f * up);
    }

    static (float, float) Cross(float x, float y, int _)
    {
        var (ax, ay) = (Math.Abs(x), Math.Abs(y));
        // Each Max is the distance to one bar, negative inside it, and the smaller one joins both.
        // At (0.5, 0.1) the upright gives 0.3 and the crossbar -0.1, so the place is inside.
        var away = Math.Min(Math.Max(ax - 0.2f, ay - 0.66f), Math.Max(ay - 0.2f, ax - 0.66f));
        return (Math.Min(1, Step(0.03f, -0.03f, away) + 0.3f * Step(0.26f, 0, away)), 1);
    }
}
