/*
 * Tests how a canvas turns its elements into a batch of vertices and lets go of them again. The
 * main test makes random changes, draws a frame, then marks everything as touched and draws once
 * more; both batches must be equal. Change picks and applies one random alteration, and Drawn
 * copies the vertices so that the next frame cannot overwrite them. The other tests cover a canvas
 * nested in a window and the release of destroyed pages.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class DrawingTests
{
    /// Only what changed is drawn again; the result must be the picture that a drawing from nothing gives.
    [Fact]
    public void Partial_drawings_equal_whole_ones()
    {
        using var sheet = new Sheet();
        sheet.Frame(2); // the atlas forgets other tests' sizes
        // A fixed seed gives the same changes in each run, so a failing step can be repeated.
        var chance = new Random(7);
        var elements = new List<SceneObject> { sheet.Root };
        for (var step = 0; step < 400; step++)
        {
            // One to three changes fall into one frame, as the upper bound is exclusive.
            for (var i = chance.Next(1, 4); i > 0; i--)
                Change(elements, chance, step);
            sheet.Frame();
            var partial = Drawn(sheet);
            // Marks every element as changed, so that the next frame builds the picture anew for
            // comparison.
            sheet.Canvas.Rect.TouchAll();
            sheet.Frame();
            Assert.True(partial.SequenceEqual(Drawn(sheet)), $"Step {step} left something old on the screen");
        }
        Assert.True(sheet.Canvas.Batch.Count > 50);
    }

    /// <summary>
    /// The array may be longer than what is in use: Count is in quads of four vertices. Tuples
    /// compare by value, which SequenceEqual needs.
    /// </summary>
    static (float, float, ushort, ushort, uint)[] Drawn(Sheet sheet) =>
        [
            .. sheet
                .Canvas.Batch.Vertices.AsSpan(0, sheet.Canvas.Batch.Count * 4)
                .ToArray()
                .Select(static v => (v.X, v.Y, v.U, v.V, v.Colour)),
        ];

    static void Change(List<SceneObject> elements, Random chance, int step)
    {
        var at = elements[chance.Next(elements.Count)];
        var rect = at.Rect!;
        // Halves of pixels are rounded for what has just moved and not for what stands.
        Vector2 Even(int from, int to) => new(chance.Next(from / 2, to / 2) * 2, chance.Next(from / 2, to / 2) * 2);
        // For the root, or with fewer than 12 elements, the draw is always 0 and adds a child. So
        // the root is never moved, hidden or destroyed, and the list never runs empty.
        switch (chance.Next(at.Parent == null || elements.Count < 12 ? 1 : 11))
        {
            // At 80 elements the guard fails, no other case takes 0 or 1, and nothing changes.
            case 0 or 1 when elements.Count < 80:
                var image = Image.Make(
                    $"Element {step}",
                    at,
                    null,
                    new Colour(chance.NextSingle(), 0.5f, 1),
                    Even(20, 300),
                    Even(-200, 200)
                );
                (image.Radius, image.Border) = (chance.Next(3) * 8, chance.Next(2));
                elements.Add(image.Object);
                break;
            case 2:
                rect.Position += Even(-30, 30);
                break;
            case 3:
                at.Get<Image>()!.Colour = new Colour(chance.NextSingle(), 1, 0);
                break;
            case 4:
                at.Active = !at.Active;
                break;
            case 5:
                at.SiblingIndex = chance.Next(5);
                break;
            case 6:
                at.GetOrAdd<CanvasGroup>().Alpha = chance.Next(3) / 2f;
                break;
            case 7:
                at.GetOrAdd<SoftClip>().Softness = new Vector2(chance.Next(2) * 10);
                break;
            case 8:
                rect.Size = Even(20, 300);
                break;
            case 9:
                var above = elements[chance.Next(elements.Count)];
                // Climbs from the new parent to the root. Meeting the element itself means that
                // the move would close a ring, so it is dropped.
                for (var up = above; up != null; up = up.Parent)
                    if (up == at)
                        return;
                at.Parent = above;
                break;
            case 10:
                at.Destroy();
                // Destroying an element takes its children along, so every dead entry is removed
                // and not just this one; a later step would otherwise pick it.
                elements.RemoveAll(static e => !e);
                break;
        }
    }

    [Fact]
    public void A_canvas_with_an_order_of_its_own_stays_with_its_parent()
    {
        using var sheet = new Sheet();
        var window = Rect.Make("Window", sheet.Root, new(400, 400));
        var layer = new SceneObject("Layer", window.Object).Add<Canvas>();
        layer.Order = 50;
        var spark = Image.Make("Spark", layer.Object, null, Colour.White, new(10, 10));
        sheet.Frame();
        Assert.Equal(4, layer.Batch.Count * 4);
        // The spark is 10 wide and centred at 960, so its left edge is at 955. Moving the window
        // by 100 and then to 120 must shift it to 1055 and 1075, though it is drawn in the layer's
        // own batch.
        Assert.Equal(955, layer.Batch.Vertices[0].X);
        window.Position = new Vector2(100, 0);
        sheet.Frame();
        Assert.Equal(1055, layer.Batch.Vertices[0].X);
        window.Position = new Vector2(120, 0);
        sheet.Frame();
        Assert.Equal(1075, layer.Batch.Vertices[0].X);
        // The window's transparency must reach the nested canvas, which then draws no quad while
        // the spark itself lives on.
        window.Object.Add<CanvasGroup>().Alpha = 0;
        sheet.Frame();
        Assert.Equal(0, layer.Batch.Count);
        Assert.True(spark);
    }

    [Fact]
    public void Nothing_holds_a_page_that_is_gone()
    {
        using var sheet = new Sheet();
        var pages = new List<WeakReference>();
        for (var i = 0; i < 12; i++)
            pages.Add(BuildAndDestroy(sheet));
        sheet.Frame();
        // The first collection may leave objects waiting for their finalizers; the second frees
        // what those still held.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.InRange(pages.Count(static p => p.IsAlive), 0, 2); // the pointer may remember where it last was
    }

    /// <summary>
    /// Kept out of line so that no local of this method lingers in the caller's frame and holds the
    /// page.
    /// </summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    static WeakReference BuildAndDestroy(Sheet sheet)
    {
        var page = Canvas.Make("Page", 20);
        for (var i = 0; i < 50; i++)
            sheet.Surface("Button", 0, i * 10, on: page.Object).Object.Add<Button>();
        // Brings the pointer into touch with the page before it is destroyed, as that is a place
        // where a reference could stay behind.
        sheet.Click(0, 0);
        page.Object.Destroy();
        sheet.Frame();
        return new WeakReference(page.Object);
    }
}
