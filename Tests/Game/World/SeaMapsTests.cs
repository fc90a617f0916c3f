/*
 * Lays out the packed game's maps as one world and checks that ships find water and land where
 * they should. xunit makes a new instance for each test: the constructor loads the bundle and the
 * map catalog, places each region's content and builds ShipNavGrid, and Dispose takes this back,
 * since it is reached through static members. Water, Circle and Isles note what they find in
 * faults, and the tests that use them assert an empty list at the end. The quest, patrol and guild
 * island tests of this class share the same set-up.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.Tests.Engine;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.World;

/// The shipped maps, laid out as the sea server does: what the game relies on must be water, reachable, or land.
[Collection("Engine")]
public sealed partial class SeaMapsTests : IDisposable
{
    /// <summary>
    /// The content must have been packed into this folder before the tests run.
    /// </summary>
    static readonly string Bundles = Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "..", "out", "game", "Data", "hot");

    /// Open water everywhere, from a region's centre.
    static readonly Vector2[] everywhere = [new(0, 0), new(0, -500), new(0, -560), new(170, 60), new(140, -170), new(-60, -120)];

    /// Open water in the world, by region.
    // csharpier-ignore
    static readonly Dictionary<string, Vector2[]> places = new()
    {
        ["1-1"] =
        [
            new(-40, -300), new(0, 0), new(0, -120), new(60, -120), new(90, -120), new(150, -60), new(150, 30), new(100, 90), new(40, 60),
            new(-150, 520), new(140, 120), new(200, 120), new(380, 120), new(585, 20), new(300, 250), new(-116, -340),
        ],
        ["2-1"] = [new(700, 0), new(1200, -60), new(1100, 300), new(1795, 0)],
        ["5-1"] = [new(-150, 1000)],
        ["5-2"] = [new(1100, 1000)],
    };

    /// Where ships gather: centre and radius, from the region's centre.
    static readonly Dictionary<string, (float X, float Z, float Radius)[]> circles = new()
    {
        ["1-1"] = [(-280, -200, 160), (260, 260, 150), (200, 120, 170), (-220, 260, 160), (-440, 200, 90), (420, 420, 120)],
        ["2-1"] = [(-150, 220, 170), (250, -230, 170), (260, 220, 150), (0, 320, 170), (-300, -300, 120), (-380, 60, 150), (380, 20, 120)],
        ["3-1"] = [(-250, -200, 160), (200, 250, 150), (-220, 260, 170), (260, -240, 160), (0, -320, 170), (-360, 60, 150), (360, 20, 120)],
        ["4-1"] =
        [
            (-260, 0, 170),
            (0, 300, 160),
            (250, 250, 150),
            (260, -250, 150),
            (0, -320, 150),
            (-250, 300, 160),
            (300, 40, 120),
            (330, 380, 140),
            (-330, -330, 120),
        ],
        ["5-1"] = [(-170, 120, 330), (170, -120, 330), (0, 150, 380), (0, -380, 200), (380, 380, 120)],
        ["5-2"] = [(-170, -120, 330), (170, 120, 330), (0, 150, 380), (0, -380, 200), (380, 380, 120)],
        ["6-1"] = [(-320, -300, 180), (-320, 320, 120)],
    };

    readonly Stage stage = new();
    readonly Player player = new();
    /// <summary>
    /// Field initialisers run before the constructor's body, so this still holds the value from
    /// before the test.
    /// </summary>
    readonly bool usualHeadless = App.Headless;
    readonly Bundle bundle = Bundle.Open(Path.Combine(Bundles, "res"));
    /// <summary>
    /// Gathered rather than asserted one by one, so a single run names each bad place.
    /// </summary>
    readonly List<string> faults = [];

    public SeaMapsTests()
    {
        App.Headless = true;
        // The order matters: the catalog is read through GameRes, and the grid is built from land
        // that already stands.
        GameRes.Use(bundle);
        MapCatalog.Use(Json.Read<MapCatalog>(GameRes.Load<TextAsset>("Maps/MapCatalog")!.Text));
        stage.Show(static () =>
        {
            foreach (var region in SeaWorld.Regions)
                MapContent.Place(region.def, "MapContent_" + region.def.id, region.offset);
        });
        // A grid left from before is dropped first, so that this one is built from the maps just
        // placed.
        ShipNavGrid.Forget();
        ShipNavGrid.EnsureBuilt(720);
    }

    /// <summary>
    /// Gives back what the whole process shares. GameRes lets go of the bundle before the bundle is
    /// disposed.
    /// </summary>
    public void Dispose()
    {
        ShipNavGrid.Forget();
        QuestCatalog.Forget();
        MapCatalog.Use(null);
        GameRes.Use(null);
        bundle.Dispose();
        App.Headless = usualHeadless;
        player.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void Every_place_the_game_relies_on_is_open_water_that_ships_can_reach()
    {
        // The circles are looked up by these codes, so a new region needs an entry there or the
        // loop throws.
        Assert.Equal(["1-1", "2-1", "3-1", "4-1", "5-1", "5-2", "6-1"], SeaWorld.Regions.Select(r => r.code));
        foreach (var region in SeaWorld.Regions)
        {
            foreach (var at in everywhere)
                Water(region, "a common place", region.offset + new Vector3(at.X, 0, at.Y));
            // Unlike the common places and the circles, these count from the world's origin, so no
            // offset is added. A region without an entry is passed over.
            foreach (var at in places.GetValueOrDefault(region.code) ?? [])
                Water(region, "a place of its own", new Vector3(at.X, 0, at.Y));
            // Only these two sides are sampled, each 10 m from 450 to 600 m out.
            foreach (var edge in new[] { EdgeDir.East, EdgeDir.West })
                if (SeaWorld.Neighbour(region, edge) != null)
                    for (var x = 450; x <= 600; x += 10)
                        Water(region, $"the lane {edge}", region.offset + MapGrid.Outward(edge) * x);
            foreach (var circle in circles[region.code])
                Circle(region, circle);
            Isles(region);
        }
        // 24 bearings with nine distances each, from the centre out to 160 m.
        for (var turn = 0; turn < 360; turn += 15)
        for (var far = 0; far <= 160; far += 20)
            Water(SeaWorld.Regions[0], "the wraiths' water", new Vector3(-440, 0, 200) + Around(turn, far));
        var cauldron = new Vector3(221.5f, 0, -417.3f);
        // One hit among the centre and 24 bearings at 40 m is enough: the cauldron itself must be
        // closed to ships, but they have to get near it.
        Assert.True(
            Enumerable.Range(0, 25).Any(i => ShipNavGrid.Reachable(Vector3.Zero, cauldron + Around(i * 15, i == 0 ? 0 : 40))),
            "The cauldron lies out of reach"
        );
        Assert.True(
            ShipNavGrid.Blocked(TavernCatalog.PierPos + new Vector3(12, 0, 3)) && ShipNavGrid.Blocked(cauldron),
            "Ships sail through the tavern or the cauldron"
        );
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Ships_that_are_sent_to_a_shore_arrive_and_lie_afloat()
    {
        var ship = new SceneObject("Ship").Add<ShipMotor>();
        stage.Frames();
        foreach (
            var (x, z, toX, toZ) in new[]
            {
                (-200f, -230f, -287.7f, -301.4f), // before a corner of land
                (173, -435, 229, -440), // between two islands
                (2006, -472, 1860, -412), // onto the land, with a bay on the way
                (2737, 808, 2879, 718), // round a cape, with the bow to the beach
                (471, -291, 346, -466),
                (-158, -372, -158, -312), // past the tavern
                (221, -455, 221, -380), // past the cauldron
            }
        )
        {
            // One ship serves for all voyages, so each begins with a teleport and a new order.
            ship.ServerTeleport(new Vector3(x, 0, z), Quaternion.Identity);
            ship.SailTo(new Vector3(toX, 0, toZ));
            // 1200 frames of a thirtieth of a second give her 40 seconds.
            stage.Frames(1200, 1 / 30.0);
            var name = $"The ship to ({toX}, {toZ})";
            if (ship.Sailing)
                faults.Add($"{name} is still under way at {ship.Position}");
            if (!ShipNavGrid.OpenWater(ship.Position, NavField.ShipRoom))
                faults.Add($"{name} lies too close to land");
            // Eleven points along 20 m of keel, as the middle can float while bow or stern lies on
            // land.
            for (var along = -10; along <= 10; along += 2)
                if (ShipNavGrid.KeelOnLand(ship.Position + ship.Object.Forward * along))
                    faults.Add($"{name} is aground {along} m from her middle");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Searches_beyond_a_frames_share_wait_for_the_next()
    {
        var way = new List<Vector3>();
        // Searches share an allowance for each frame: the first succeeds, at least one of the next
        // hundred is turned away, and after a new frame they pass again.
        bool Search() => ShipNavGrid.TryFindPath(new(-500, 0, 400), new(4100, 0, -400), way);
        Assert.True(Search());
        Assert.Contains(false, Enumerable.Range(0, 100).Select(_ => Search()));
        stage.Frames();
        Assert.True(Search());
    }

    [Fact]
    public void New_captains_lie_side_by_side_at_the_taverns_berth()
    {
        var home = SeaWorld.Regions[0].def.playerSpawn;
        var heading = Turn.Yaw(SeaWorld.Regions[0].def.playerSpawnYaw);
        var ships = new List<Vector3>();
        for (var i = 0; i < 8; i++)
        {
            // PlaceFor is handed no list of ships, so each ship must be put at her place, as
            // below, before the next place is asked for.
            var place = HomeWaters.PlaceFor(home, heading);
            Assert.True(ShipNavGrid.OpenWater(place, NavField.ShipRoom) && TavernCatalog.AtBerth(place), $"Ship {i} lies at {place}");
            Assert.InRange(Vector3.Distance(place, home), 0, 30);
            foreach (var other in ships)
            {
                // Turned back by the heading, the gap is measured along the ships' own axes: X
                // abeam, Z lengthwise. Eight metres abeam are enough; six abeam and fifteen ahead
                // would touch.
                var away = Vector3.Abs(Vector3.Transform(place - other, Quaternion.Conjugate(heading)));
                Assert.True(away.X > 7 || away.Z > 20, $"Ships {ships.IndexOf(other)} and {i} touch");
            }
            var ship = new SceneObject("Ship").Add<ShipHullHealth>();
            ship.Position = place;
            ship.Rotation = heading;
            ships.Add(place);
        }
        Assert.Equal(home, ships[0]);
    }

    [Fact]
    public void A_bonus_maps_islands_are_land_while_they_are_there()
    {
        var arena = SeaWorld.Arenas[0].offset;
        Assert.Equal(0, Land(arena));
        var content = MapContent.Place(SeaWorld.Regions[0].def, "Bonus", arena)!;
        // The grid has to be told when land comes or goes, so the arena is stamped again after the
        // islands are placed and once more after they are destroyed. The corner comes first, then
        // the two sizes.
        ShipNavGrid.Restamp(arena.X - MapGrid.Half, arena.Z - MapGrid.Half, 2 * MapGrid.Half, 2 * MapGrid.Half);
        // The same map sampled at the same points round its centre, so the counts must agree
        // exactly.
        Assert.Equal(Land(SeaWorld.Regions[0].offset), Land(arena));
        content.Destroy();
        ShipNavGrid.Restamp(arena.X - MapGrid.Half, arena.Z - MapGrid.Half, 2 * MapGrid.Half, 2 * MapGrid.Half);
        Assert.Equal(0, Land(arena));

        static int Land(Vector3 centre)
        {
            var count = 0;
            for (var x = -595; x < 600; x += 10)
            for (var z = -595; z < 600; z += 10)
                if (ShipNavGrid.Blocked(centre + new Vector3(x, 0, z)))
                    count++;
            return count;
        }
    }

    /// <summary>
    /// 0 degrees points along x and 90 along z.
    /// </summary>
    static Vector3 Around(float degrees, float far)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new Vector3(cos, 0, sin) * far;
    }

    void Water(SeaWorld.Region region, string what, Vector3 at)
    {
        // To be reachable from the world's origin is more than not to be blocked: a closed lagoon
        // fails.
        if (!ShipNavGrid.Reachable(Vector3.Zero, at))
            faults.Add($"{region.code}: {what} at ({at.X}, {at.Z}) is not open water");
    }

    void Circle(SeaWorld.Region region, (float X, float Z, float Radius) circle)
    {
        var centre = region.offset + new Vector3(circle.X, 0, circle.Z);
        Water(region, "a gathering's centre", centre);
        var (water, all) = (0, 0);
        // 18 bearings with 8 rings make 144 samples, of which at least 72 must be water. The root
        // spreads them evenly over the area: ring 2 of 8 lies at half the radius and encloses a
        // quarter of the circle.
        for (var turn = 0; turn < 360; turn += 20)
        for (var ring = 1; ring <= 8; ring++, all++)
            if (!ShipNavGrid.Blocked(centre + Around(turn, circle.Radius * MathF.Sqrt(ring / 8f))))
                water++;
        if (water * 2 < all)
            faults.Add($"{region.code}: only {water} of {all} samples round ({circle.X}, {circle.Z}) are water");
    }

    /// Solid islands with cards inside their shores, and one for a guild: a keep with a way in from the west.
    void Isles(SeaWorld.Region region)
    {
        var content = Scenes.Find("MapContent_" + region.def.id)!;
        var isles = content.Children.Where(c => c.Name.StartsWith("Isle3D_")).ToList();
        if (isles.Count < 3)
            faults.Add($"{region.code}: only {isles.Count} islands");
        // A mesh collider anywhere in the tree of Land will do; an island without Land fails as
        // well.
        foreach (var isle in isles)
            if (isle.Find("Land") is not { } land || !land.Tree().Any(t => t.Get<MeshCollider>() != null))
                faults.Add($"{region.code}: {isle.Name} is not solid");
        // Only the centre of each box is asked, so a card may reach over the shore with its edge.
        foreach (var box in content.AllBelow<BoxCollider>())
            if (!ShipNavGrid.KeelOnLand(box.Bounds.Centre))
                faults.Add($"{region.code}: a card lies in the water at {box.Bounds.Centre}");
        // Each region must have this island, or the test throws here. The way is measured from the
        // middle of its landmarks, 20 to 360 m towards lower x.
        var watch = content.Find("Isle3D_Watch/Landmarks")!.Get<MeshRenderer>()!.Bounds.Centre;
        // Right up to its gate.
        for (var x = 20; x <= 360; x += 10)
            Water(region, "the way to the guild's keep", watch with { Y = 0 } - new Vector3(x, 0, 0));
    }
}
