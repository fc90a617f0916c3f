/*
 * Checks that hiding a ship silences and hides what hangs on her, whether as a child or through
 * BelongsTo, and that showing her brings it back. The constructor sets up a camera, a ship and a
 * wake that belongs to her without being her child. Surface and LightUp fit them out, and Seen
 * plays frames, draws and reports what reached the eye. Two further tests cover the link itself
 * when the owner is destroyed or copied.
 */
namespace Harrowdeep.Tests.Engine;

/// A ship with all that is hers, and an eye and an ear that must not notice her.
[Collection("Engine")]
public sealed class HiddenTests : IDisposable
{
    static readonly Mesh box = new("Box", [new() { Position = new(-1, 0, -1) }, new() { Position = new(1, 2, 1) }, new()], [0, 1, 2]);

    readonly Stage stage = new();
    readonly Camera eye;
    readonly SceneObject ship = new("Ship"),
        wake = new("Wake");

    /// <summary>
    /// Materials here are made by shader name, so Test/Hull must exist before the first of them.
    /// </summary>
    static HiddenTests()
    {
        _ = new Shader("#shader Test/Hull\n#vertex\nvoid main() { }\n#fragment\nvoid main() { }");
        ParticleBatch.Install();
    }

    public HiddenTests()
    {
        // Static, so Dispose must turn it off again for the tests that follow.
        Costs.SkipsDevice = true;
        eye = new SceneObject("Eye", null, new(0, 0, -50)).Add<Camera>();
        wake.BelongsTo = ship;
    }

    public void Dispose()
    {
        Costs.SkipsDevice = false;
        stage.Dispose();
    }

    static MeshRenderer Surface(SceneObject at)
    {
        var surface = at.Add<MeshRenderer>();
        (surface.Mesh, surface.Material) = (box, new Material("Test/Hull"));
        return surface;
    }

    /// Smoke, a lamp and a bell, below an object that belongs to the ship.
    AudioSource LightUp()
    {
        // Child of the wake, so the ship's hiding must pass through BelongsTo and then through a
        // parent.
        var deck = new SceneObject("Deck", wake);
        var smoke = deck.Add<ParticleSystem>();
        (smoke.Material, smoke.Rate, smoke.IsLooping, smoke.Life) = (new Material("Test/Hull"), 100, true, 10);
        deck.Add<Light>();
        return deck.Add<AudioSource>();
    }

    (int Surfaces, bool HasSmoke, int Lamps) Seen(params MeshRenderer[] surfaces)
    {
        // Gives the smoke time to emit and takes up changes to Hidden before the drawing.
        stage.Frames(3);
        Drawing.DrawCameras();
        var lamps = Views.Of(eye, Screen.Target, null, false).More.X;
        return (surfaces.Count(static surface => surface.IsVisible), ParticleBatch.Count > 0, (int)lamps);
    }

    [Fact]
    public void Nothing_of_a_hidden_ship_is_seen_or_heard_and_all_of_it_comes_back()
    {
        var (hull, foam) = (Surface(ship), Surface(wake));
        var bell = LightUp();
        Assert.Equal((2, true, 1), Seen(hull, foam));
        Assert.True(bell.Loudness().Left > 0);

        ship.Hidden = true;
        // Another design and a new fire, put on meanwhile.
        var sails = Surface(new SceneObject("Design", ship));
        // The sails were added while the ship was hidden and must not show either.
        Assert.Equal((0, false, 0), Seen(hull, foam, sails));
        Assert.Equal(0, bell.Loudness().Left);

        ship.Hidden = false;
        Assert.Equal((3, true, 1), Seen(hull, foam, sails));
    }

    [Fact]
    public void What_a_hidden_ship_leaves_behind_stays_hidden_when_she_is_gone()
    {
        ship.Hidden = true;
        ship.Destroy();
        stage.Frames();
        Assert.True(wake.IsHidden);
    }

    [Fact]
    public void A_copy_belongs_to_whom_its_original_did()
    {
        // Owner and owned both lie below the ship, so the copied lantern must follow the copied
        // mast and not the old one.
        new SceneObject("Lantern", ship).BelongsTo = new SceneObject("Mast", ship);
        var copy = ship.Copy();
        copy.Find("Mast")!.Hidden = true;
        Assert.Equal((true, false), (copy.Find("Lantern")!.IsHidden, ship.Find("Lantern")!.IsHidden));
        // The wake's owner lies outside what is copied, so the link still points to the same ship.
        Assert.Same(ship, wake.Copy().BelongsTo);
        // The wake belongs to the ship already; this would close a ring.
        Assert.Throws<ArgumentException>(() => ship.BelongsTo = wake);
    }
}
