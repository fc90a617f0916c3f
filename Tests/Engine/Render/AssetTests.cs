/*
 * Checks that models, textures, meshes and curves keep their content when packed, placed, changed
 * or bent. Models and number textures are written to bytes and read back in memory, with no files
 * involved. Placed objects are destroyed at the end of their test, and the static App.Headless is
 * put back, since later tests in the collection would meet both.
 */
using SkiaSharp;

namespace Harrowdeep.Tests.Engine.Render;

[Collection("Engine")]
public class AssetTests
{
    [Fact]
    public void A_model_comes_back_from_its_bundle_as_it_went_in()
    {
        var (near, far) = (new Mesh("Near", [new() { Position = Vector3.One }], [0, 0, 0]), new Mesh("Far", [new()], [0, 0, 0]));
        var model = Model.Read(
            new Model(
                new Model.Node("Hull")
                {
                    Levels = [(0, near), (90, far)],
                    Materials = ["Unlit; _Soot 0.5"],
                    ShadowFall = 2,
                },
                new Model.Node("Muzzle_1", 0) { Position = new(1, 2, 3), Rotation = Turn.Yaw(90) },
                new Model.Node("Trees")
                {
                    Levels = [(0, near)],
                    Materials = ["Unlit"],
                    Places = [new(new(5, 0, 5), 1, 2, Colour.White)],
                }
            ).Write()
        );

        // The muzzle's parent is node 0, the hull, which has no offset, so its place is (10, 0, 0)
        // + (1, 2, 3) = (11, 2, 3).
        var ship = model.Place("Ship", null, new(10, 0, 0));
        var other = model.Place("Other");
        var hull = ship.Find("Hull")!.Get<MeshRenderer>()!;
        Assert.Equal(new Vector3(11, 2, 3), ship.Find("Hull/Muzzle_1")!.Position);
        Assert.Equal(0.5f, hull.Material!.Float("_Soot"));
        // Both copies hold the very same material object, so a value set on it for one ship would
        // show on the other.
        Assert.Same(hull.Material, other.Find("Hull")!.Get<MeshRenderer>()!.Material);
        // On x this is ship 10 + place 5 + mesh corner 1 at twice its size = 17. The place is also
        // turned, which moves the corner, hence the wide tolerance.
        Assert.Equal(new Vector3(17, 2, 7), ship.Find("Trees")!.Get<Scatter>()!.Bounds.Max, (a, b) => Vector3.Distance(a, b) < 3);
        ship.Destroy();
        other.Destroy();
    }

    [Fact]
    public void A_server_has_the_corners_of_solid_ground_alone_but_knows_how_large_all_is()
    {
        // The triangle rises from y 0 at z 0 to y 6 at z 8, so its bounds reach from the origin to
        // (8, 6, 8), a point that is no corner itself.
        Vertex[] corners = [new(), new() { Position = new(8, 0, 0) }, new() { Position = new(0, 6, 8) }];
        // Ground is the node without materials, and that makes it the solid one whose corners a
        // server keeps.
        var packed = new Model(
            new Model.Node("Shore") { Levels = [(0, new Mesh("Shore", corners, [0, 1, 2]))], Materials = ["Unlit"] },
            new Model.Node("Ground") { Levels = [(0, new Mesh("Ground", corners, [0, 1, 2]))] },
            new Model.Node("Palms")
            {
                Levels = [(0, new Mesh("Palm", corners, [0, 1, 2]))],
                Materials = ["Unlit"],
                Places = [new(default, 0, 1, Colour.White)],
            }
        ).Write();
        // The flag matters while reading, so the model is written before it is set. Left on, it
        // would strip the meshes of later tests.
        App.Headless = true;
        try
        {
            var (shore, ground) = (Model.Read(packed).Nodes[0].Levels[0].Mesh, Model.Read(packed).Nodes[1].Levels[0].Mesh);
            Assert.Equal((0, 3), (shore.Vertices.Length, ground.Vertices.Length));
            Assert.Equal(new Bounds(Vector3.Zero, new(8, 6, 8)), shore.Bounds);
            // Above (1, 1) the slope is 6/8 high, so a ray from y 9 meets it after 8.25, well
            // within 20.
            Assert.True(ground.Tree.Meets(new(1, 9, 1), -Vector3.UnitY, 20, out _, out _));
        }
        finally
        {
            App.Headless = false;
        }
    }

    [Fact]
    public void Data_pictures_keep_their_numbers()
    {
        // Both numbers lie outside 0 to 1, where a format for colours would clip them.
        var floor = Texture.Read("Floor", Texture.FromNumbers("Floor", 2, 1, [-34, 2.5f]).Write());
        Assert.Equal(TextureFormat.Float, floor.Format);
        // Pixels holds bytes, four to a float, so the second number starts at 4.
        Assert.Equal(2.5f, BitConverter.ToSingle(floor.Pixels, 4));
        Assert.Throws<ArgumentException>(() => new Texture("Short", 2, 2, [1, 2, 3], TextureFormat.Raw));
        Assert.Throws<InvalidDataException>(() => Texture.FromPng("Text", "no picture"u8.ToArray()));
    }

    [Fact]
    public void Of_a_changed_picture_only_the_changed_rows_are_sent()
    {
        var letters = new Texture("Letters", 4, 100, TextureFormat.Raw);
        foreach (var (row, rows) in new[] { (0, 3), (50, 4), (90, 10), (54, 2), (2, 5) })
            letters.Changed(row, rows);
        // Changed takes a first row and a count, ChangedRows gives a first row and the row after
        // the last. Spans that touch are joined, as 50 to 54 with 54 to 56, and so are those that
        // overlap, as 0 to 3 with 2 to 7.
        Assert.Equal([(0, 7), (50, 56), (90, 100)], letters.ChangedRows.Order());
        // Rows 7 to 57 touch the first span and cover the second, so three spans become two.
        letters.Changed(7, 50);
        Assert.Equal([(0, 57), (90, 100)], letters.ChangedRows.Order());
    }

    [Fact]
    public void Pictures_are_packed_again_once_they_were_drawn_but_never_what_was_written_into_them()
    {
        using var bitmap = new SKBitmap(300, 300);
        bitmap.Erase(SKColors.Red);
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        Texture Picture() => Texture.FromPng("Sail", png.ToArray(), TextureFormat.Raw);
        var (drawn, written) = (Picture(), Picture());
        var before = drawn.Pixels;
        // Opaque red has only bytes of 0 and 255, so a 7 found later can't have come from the PNG.
        written.Pixels[0] = 7;
        written.Changed();

        foreach (var picture in new[] { drawn, written })
        {
            picture.Drawn();
            Assert.True(picture.Pack(double.PositiveInfinity));
        }

        // Another array with equal content shows that the pixels were let go and unpacked anew.
        // The written picture can't be regained that way, so its own pixels have to stay.
        Assert.NotSame(before, drawn.Pixels);
        Assert.Equal(before, drawn.Pixels);
        Assert.Equal(7, written.Pixels[0]);
    }

    [Fact]
    public void Morphs_bend_a_copy_and_leave_the_shared_mesh_alone()
    {
        var mesh = new Mesh("Sail", [new() { Position = Vector3.One }], [0, 0, 0]) { Morphs = [new("Billow", [new(0, 0, 4)])] };
        var place = new SceneObject("Sail");
        var renderer = place.Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SetMorph("Billow", 0.5f);
        // Half of the morph's offset of 4 is added to z: 1 + 0.5 * 4 = 3.
        Assert.Equal(new Vector3(1, 1, 3), renderer.Drawn()!.Vertices[0].Position);
        Assert.Equal(Vector3.One, mesh.Vertices[0].Position);
        place.Destroy();
    }

    [Fact]
    public void Curves_and_gradients_hold_their_ends()
    {
        var curve = new Curve((0, 1), (0.35f, 0.52f), (1, 0.2f));
        // 0.175 lies halfway between the first two keys, so the value is (1 + 0.52) / 2 = 0.76.
        // Before the first key and after the last, the end values hold.
        Assert.Equal([1, 1, 0.76f, 0.52f, 0.2f, 0.2f], new[] { -1, 0, 0.175f, 0.35f, 1, 2 }.Select(t => MathF.Round(curve.At(t), 4)));
        // Colour and alpha have keys of their own: in the middle the colour is half grey while
        // alpha is at its peak of 1.
        var fade = Gradient.Of([(0, Colour.White), (1, Colour.Black)], [(0, 0), (0.5f, 1), (1, 0)]);
        Assert.Equal(new Colour(0.5f, 0.5f, 0.5f, 1), fade.At(0.5f));
        Assert.Equal(0.5f, fade.At(0.25f).A);
    }
}
