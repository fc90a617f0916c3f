/*
 * Checks the guild islands against the shipped maps, quests and events. An island's coordinates
 * count from the centre of its region, so the tests add the region's offset before they ask the
 * navigation grid or measure a distance. The constructor has laid out the maps and built that grid
 * before a test starts. What harbours and towers do wrong goes into the shared faults list, which
 * must be empty at the end, so one run names it all.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Content;
using Harrowdeep.Events;
using Harrowdeep.Ships;
using Harrowdeep.Tests.Sea;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.World;

/// The guild islands as they are shipped: harbours that can be entered, and towers that trouble nobody who doesn't come for them.
public sealed partial class SeaMapsTests
{
    /// <summary>
    /// IslandReckoning has the same number in a constant of its own; nothing links the two, so
    /// change both.
    /// </summary>
    const float TowerReach = 195;

    /// <summary>
    /// Read anew on each use, through GameRes, which the constructor points at the bundle.
    /// </summary>
    static IsleConfig Islands => Json.Read<IsleConfig>(GameRes.Load<TextAsset>("Events/guild_islands")!.Text)!;

    [Fact]
    public void Captains_may_fight_for_two_islands_where_no_quest_and_no_event_leads()
    {
        QuestCatalog.Forget();
        var wild = SeaWorld.Regions.Where(static region => !region.pve).Select(static region => region.code).ToArray();
        Assert.Equal(["6-1"], wild);
        Assert.Equal(2, Islands.islands.Count(island => wild.Contains(island.map)));
        var events = Json.Read<EventDefList>(GameRes.Load<TextAsset>("Events/events")!.Text)!.events;
        // Map codes from three sources: where givers live, where objectives lead and where events
        // take place.
        string[] led =
        [
            .. QuestCatalog.Givers.Select(static giver => giver.map),
            .. QuestCatalog.All.SelectMany(static quest => quest.objectives).Select(static objective => objective.map),
            .. events.SelectMany(static one => one.zones),
        ];
        Assert.DoesNotContain(led, wild.Contains);
    }

    [Fact]
    public void A_guilds_harbour_lets_ships_in_and_its_stands_stop_them()
    {
        var ship = new SceneObject("Ship").Add<ShipMotor>();
        stage.Frames();
        foreach (var island in Islands.islands)
        {
            var waters = SeaWorld.Regions.Single(region => region.code == island.map).offset;
            var keep = waters + new Vector3(island.keep.x, 0, island.keep.z);
            // Twelve stands on twelve different spots; the message test in GuildIslandsTests
            // counts on twelve slots too.
            Assert.Equal(12, island.slots.DistinctBy(static stand => (stand.x, stand.z)).Count());
            foreach (var stand in island.slots)
                if (!ShipNavGrid.Blocked(waters + new Vector3(stand.x, 0, stand.z)))
                    faults.Add($"{island.name}: ships sail through {stand.id}");

            // The gates look at the region's open water.
            var outside = island.id == "veilcrown" ? -Vector3.UnitZ : -Vector3.UnitX;
            ship.ServerTeleport(keep + outside * 330, Quaternion.Identity);
            ship.SailTo(keep + outside * 20);
            // Ninety seconds for the 310 m from the start to the quay; the ship may end up to 30 m
            // short.
            stage.Frames(2700, 1 / 30.0);
            var left = Vector3.Distance(ship.Position with { Y = 0 }, keep + outside * 20);
            if (left > 30)
                faults.Add($"{island.name}: a ship stops {left:0} m before the quay");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void No_tower_reaches_a_lane_a_berth_or_a_quest()
    {
        QuestCatalog.Forget();
        // Each place has a radius of its own, which is added to the tower's reach: a quay with 40
        // must lie at least 235 m from each stand.
        List<(string What, Vector3 At, float Round)> quiet = [];
        foreach (var region in SeaWorld.Regions)
        {
            quiet.Add(("the spawn", region.offset + region.def.playerSpawn, 30));
            // A lane is sampled each 50 m from the region's centre to 600 m, and only towards a
            // side with a neighbour.
            foreach (var edge in Enum.GetValues<EdgeDir>())
                if (SeaWorld.Neighbour(region, edge) != null)
                    for (var far = 0; far <= 600; far += 50)
                        quiet.Add(($"the lane {edge}", region.offset + MapGrid.Outward(edge) * far, 0));
            var land = Json.Read<MapRecipe>(
                File.ReadAllText(Path.Combine(SeaProcess.Repository, "Content", "Maps", region.def.id + ".json"))
            )!;
            // An island whose quay doesn't give at least two numbers is passed over.
            foreach (var isle in land.islands)
                if (isle.quay is [var x, var z, ..])
                    quiet.Add(($"the quay of {isle.name}", region.offset + new Vector3(x, 0, z), 40));
        }
        // Place gives null for an unknown map and has then noted the fault itself.
        foreach (var giver in QuestCatalog.Givers)
            if (Place(giver.name, giver.map, giver.x, giver.z) is { } home)
                quiet.Add((giver.name, home, Talk));
        foreach (var objective in QuestCatalog.All.SelectMany(static quest => quest.objectives).Where(static one => one.kind == "reach"))
            if (Place(objective.label, objective.map, objective.x, objective.z) is { } place)
                quiet.Add((objective.label, place, objective.r));

        foreach (var island in Islands.islands)
        foreach (var stand in island.slots)
        {
            var tower = SeaWorld.Regions.Single(region => region.code == island.map).offset + new Vector3(stand.x, 0, stand.z);
            foreach (var (what, at, round) in quiet)
                if (Vector3.Distance(tower, at with { Y = 0 }) < TowerReach + round)
                    faults.Add($"{island.name}: {stand.id} shoots at {what} ({at.X:0}, {at.Z:0})");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
