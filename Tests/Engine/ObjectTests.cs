/*
 * Tests how scene objects and components are born, updated, copied, moved and destroyed, and how
 * scenes are found. Stage shows a scene from a build action and runs frames. Components derived
 * from Told write their callbacks to the static log, which the tests compare with the expected
 * order. Scenes, Loop and Live are shared by the whole process, so the class belongs to the
 * "Engine" collection, whose tests xUnit doesn't run in parallel.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class ObjectTests : IDisposable
{
    readonly Stage stage = new();
    /// <summary>
    /// Static, because the nested components write to it and hold no reference to the test.
    /// </summary>
    static readonly List<string> log = [];

    /// <summary>
    /// xUnit makes a new instance for each test case, so this empties the log that the previous
    /// case left behind.
    /// </summary>
    public ObjectTests() => log.Clear();

    public void Dispose() => stage.Dispose();

    abstract class Told : Component
    {
        /// <summary>
        /// GetType gives the derived class, so a Wake logs "Wake.Create" and not "Told.Create".
        /// </summary>
        protected void Tell(string what) => log.Add($"{GetType().Name}.{what}");

        protected override void OnCreate() => Tell("Create");

        protected override void OnEnable() => Tell("Enable");

        protected override void OnStart() => Tell("Start");

        protected override void OnUpdate() => Tell("Update");

        protected override void OnLateUpdate() => Tell("Late");

        protected override void OnDisable() => Tell("Disable");

        protected override void OnDestroy() => Tell("Destroy");
    }

    [Order(5)]
    sealed class Wake : Told;

    /// <summary>
    /// Comes before Wake by number but is added after it in the test below, so the log tells the
    /// two orders apart.
    /// </summary>
    [Order(-5)]
    sealed class Hull : Told;

    [Fact]
    public void Callbacks_come_in_their_order_also_when_the_scene_is_loaded_again()
    {
        void Build()
        {
            log.Add("build");
            var ship = new SceneObject("Ship");
            ship.Add<Wake>();
            ship.Add<Hull>();
        }
        void Phases() => log.Add("input");
        Loop.On(Phase.Input, Phases);
        Scenes.Loaded += Loaded;
        stage.Show(Build);
        stage.Frames();
        Scenes.Load("Stage");
        stage.Frames(2);
        // Both handlers hang on static events. They are taken off before the comparison, so a
        // failing one leaves nothing behind for other tests.
        Loop.Off(Phase.Input, Phases);
        Scenes.Loaded -= Loaded;

        // Create, Enable and Start, and later Disable and Destroy, follow the order of adding,
        // Wake first. Update and Late follow the Order attribute, Hull first.
        string[] born = ["build", "Wake.Create", "Wake.Enable", "Hull.Create", "Hull.Enable", "loaded"];
        string[] frame = ["Hull.Update", "Wake.Update", "Hull.Late", "Wake.Late"];
        string[] gone = ["Wake.Disable", "Wake.Destroy", "Hull.Disable", "Hull.Destroy"];
        // Four frames, each opened by "input": the scene is built in the first and runs in the
        // second. In the third the old ship still gets its full update before it goes and the new
        // one is born, and the fourth starts the new one.
        Assert.Equal(
            [
                "input",
                .. born,
                "input",
                "Wake.Start",
                "Hull.Start",
                .. frame,
                "input",
                .. frame,
                .. gone,
                .. born,
                "input",
                "Wake.Start",
                "Hull.Start",
                .. frame,
            ],
            log
        );

        static void Loaded(string scene) => log.Add("loaded");
    }

    sealed class Early : Component
    {
        protected override void OnUpdate() => log.Add("early");
    }

    [Order(10)]
    sealed class Maker : Component
    {
        protected override void OnUpdate()
        {
            log.Add("maker");
            if (Object.Get<Early>() == null)
                Object.Add<Early>();
        }
    }

    [Fact]
    public void A_kind_first_seen_during_updates_disturbs_nobody()
    {
        stage.Show(static () => new SceneObject("Yard").Add<Maker>());
        stage.Frames(2);
        // Early is born during Maker's update in the first frame and has to wait. In the second it
        // runs ahead of Maker, whose order is 10.
        Assert.Equal(["maker", "early", "maker"], log);
    }

    [Fact]
    public void Destroyed_things_are_gone_at_once_and_freed_at_the_end_of_the_frame()
    {
        Hull hull = null!;
        stage.Show(() => hull = new SceneObject("Ship").Add<Hull>());
        var ship = hull.Object;
        // Taken before the destruction and still of length 1 after it, while a new question to
        // Live finds nothing.
        var before = Live.All<Hull>();
        ship.Destroy();
        // A destroyed thing converts to false although the C# reference isn't null; OrNull turns
        // it into a real null.
        Assert.False(ship);
        Assert.False(hull);
        Assert.Null(hull.OrNull());
        Assert.Null(Scenes.Find("Ship"));
        Assert.True(Live.All<Hull>().IsEmpty);
        Assert.Equal(1, before.Length);
        // The object already counts as gone, but OnDestroy waits for the end of the frame.
        Assert.DoesNotContain("Hull.Destroy", log);
        stage.Frames();
        Assert.Equal(["Hull.Disable", "Hull.Destroy"], log[^2..]);
    }

    /// <summary>
    /// With 0 the ship is destroyed but not yet freed; with 2 its end of frame has passed.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void What_joins_a_destroyed_object_dies_with_it(int framesLater)
    {
        SceneObject ship = null!,
            model = null!,
            boat = null!;
        stage.Show(() =>
        {
            ship = new SceneObject("Ship");
            model = new SceneObject("Model");
            model.Add<Wake>();
            boat = new SceneObject("Boat");
            boat.Add<Wake>();
        });
        ship.Destroy();
        stage.Frames(framesLater);
        log.Clear();
        var added = ship.Add<Hull>();
        var child = new SceneObject("Mast", ship).Add<Hull>();
        var copy = model.Copy(ship);
        boat.SetParent(ship);
        Assert.All(new Thing[] { added, child, child.Object, copy, boat }, static thing => Assert.True(thing.IsDestroyed));
        // The one living Wake is that of model itself. Those of copy and boat went with the ship.
        Assert.Equal((0, 1), (Live.All<Hull>().Length, Live.All<Wake>().Length));
        // Leaving the destroyed parent doesn't revive the boat, so model is the sole root at the
        // end.
        boat.SetParent(null);
        stage.Frames();
        var births = log.FindAll(static line => line.EndsWith("Create", StringComparison.Ordinal));
        // Even what is born under a destroyed parent gets its Create: two Hulls and the Wake of
        // the copy. The boat's Wake was created before the log was cleared.
        Assert.Equal(["Hull.Create", "Hull.Create", "Wake.Create"], births);
        var ends = log.FindAll(static line => line.EndsWith("Destroy", StringComparison.Ordinal));
        // Sorted, because the order of the four ends isn't part of this test.
        Assert.Equal(["Hull.Destroy", "Hull.Destroy", "Wake.Destroy", "Wake.Destroy"], ends.Order());
        Assert.Equal([model], Scenes.Roots);
    }

    [Fact]
    public void A_kept_object_outlives_its_scene_until_it_is_moved_into_one()
    {
        SceneObject service = null!;
        stage.Show(() => (service = new SceneObject("Service")).KeepAcrossScenes());
        stage.Show(static () => { });
        Assert.True(service);
        // Ends the exemption: the service now belongs to the scene shown second and goes when the
        // third replaces it.
        service.MoveToCurrentScene();
        stage.Show(static () => { });
        Assert.False(service);
    }

    sealed class Follower : Component
    {
        public SceneObject Target = null!,
            Leader = null!;
    }

    [Fact]
    public void A_copy_refers_to_its_own_parts()
    {
        SceneObject fleet = null!,
            leader = null!;
        stage.Show(() =>
        {
            leader = new SceneObject("Leader");
            fleet = new SceneObject("Fleet", null, new Vector3(10, 0, 0));
            // Target lies inside the tree that gets copied, Leader outside it. Copy must redirect
            // the first to the new tree and leave the second alone.
            var follower = new SceneObject("Boat", fleet, new Vector3(0, 0, 5)).Add<Follower>();
            (follower.Target, follower.Leader) = (fleet, leader);
        });
        var copy = fleet.Copy(name: "Second");
        copy.Position = new Vector3(20, 0, 0);
        var boat = copy.GetBelow<Follower>()!;
        Assert.Same(copy, boat.Target);
        Assert.Same(leader, boat.Leader);
        // The boat keeps its local offset under the moved copy: (20, 0, 0) + (0, 0, 5).
        Assert.Equal(new Vector3(20, 0, 5), boat.Position);
    }

    [Fact]
    public void Scenes_of_bundles_are_found_by_path_by_name_and_by_hash()
    {
        Scenes.RegisterExternalScene("", static () => { });
        Scenes.RegisterExternalScene("Sea/Harbour.scene", static () => log.Add("first"));
        Scenes.RegisterExternalScene("Land/Harbour.scene", static () => log.Add("second"));
        var hash = Scenes.HashOf("Harbour");
        // Two scenes share the name "Harbour"; by name the one registered first is found, and the
        // other needs its full path.
        Assert.Equal(hash, Scenes.HashOf("Sea/Harbour.scene"));
        Assert.Equal("Sea/Harbour.scene", Scenes.PathOf(hash));
        Assert.Equal(0x02CC5D05u, System.IO.Hashing.XxHash32.HashToUInt32([]));
        // Names are case-sensitive, and an unknown one throws.
        Assert.Throws<ArgumentException>(static () => Scenes.HashOf("harbour"));
        Scenes.Load("Land/Harbour.scene");
        stage.Frames();
        Assert.Equal(("second", "Harbour"), (log[^1], Scenes.Current));
    }
}
