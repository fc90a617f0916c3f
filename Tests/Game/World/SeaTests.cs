/*
 * Checks with plain numbers how the sea is laid out, where its edges are crossed and how its waves
 * behave. xUnit builds a new instance for each test, so the constructor puts the small catalog
 * into the static MapCatalog and Dispose takes it out again. As the whole process shares that
 * catalog, the class belongs to the Engine collection, whose tests do not run beside each other.
 */
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.World;

[Collection("Engine")]
public sealed class SeaTests : IDisposable
{
    readonly Player player = new();

    /// Two maps side by side and one to the north, each joined to the first.
    static MapCatalog Catalog() =>
        new()
        {
            startMapId = "home",
            seaMaps = ["home", "lost", "east", "north"],
            seaNumber = 3,
            maps =
            [
                Map("home", ("east", "east"), ("n", "north"), ("west", "far")),
                Map("east", ("west", "home"), ("north", "north")),
                Map("north"),
                Map("lost"),
                Map("far"),
            ],
        };

    static MapDefinition Map(string id, params (string Edge, string To)[] gates) =>
        new()
        {
            id = id,
            displayName = id + " sea",
            pvp = id == "east",
            gates = [.. gates.Select(g => new SeaGateDef { id = g.Edge, targetMap = g.To })],
        };

    public SeaTests() => MapCatalog.Use(Catalog());

    public void Dispose()
    {
        MapCatalog.Use(null);
        player.Dispose();
    }

    [Fact]
    public void The_joined_sea_lies_as_its_gates_tell()
    {
        // No gate leads to lost, so it gets no region, yet it keeps its place in seaMaps: east is
        // 3-3 and not 3-2.
        Assert.Equal(
            [("home", 0f, 0f, "3-1", true), ("east", 1200, 0, "3-3", false), ("north", 0, 1200, "3-4", true)],
            SeaWorld.Regions.Select(r => (r.def.id, r.offset.X, r.offset.Z, r.code, r.pve))
        );
        Assert.Equal(16, SeaWorld.Arenas.Count);
        Assert.Equal("B-1  Bonus waters", SeaWorld.Arenas[0].Label);
        Assert.Equal(("home", "east"), (SeaWorld.ZoneAt(new(600, 0, 0))!.def.id, SeaWorld.ZoneAt(new(601, 0, 0))!.def.id));
        Assert.Equal("north", SeaWorld.ZoneAt(new(-9000, 0, 9000))!.def.id);
        // At z 601 the point already lies in north, so only x moves, to 25 inside the western
        // edge: -600 + 25.
        Assert.Equal(new Vector3(-575, 3, 601), SeaWorld.Clamp(new(-599, 3, 601)));
        Assert.Equal((-600f, -6600f, 4800f, 8400f), SeaWorld.Bounds);
        Assert.True(SeaWorld.InArena(SeaWorld.Arenas[5].offset));
        // The gate to far exists, but far is not among the seaMaps.
        Assert.Null(MapGrid.Neighbour("home", EdgeDir.West));
    }

    [Fact]
    public void Edges_are_crossed_and_entered_at_the_same_place()
    {
        // An edge at 600 is crossed only from 6 beyond it. In a corner, 100 past both edges, west
        // goes before north.
        Assert.True(MapGrid.Crossed(new(606, 0, 0), out var edge) && edge == EdgeDir.East);
        Assert.False(MapGrid.Crossed(new(605.9f, 0, 0), out _));
        Assert.True(MapGrid.Crossed(new(-700, 0, 700), out edge) && edge == EdgeDir.West);
        // Who leaves by the west arrives in the east, at 600 - 55 = 545, and z 800 is cut to 560.
        Assert.Equal(new Vector3(545, 0.3f, 560), MapGrid.ArrivalPoint(EdgeDir.West, new(-620, 0, 800)));
        Assert.Equal(new Vector3(570, 0, -600), MapGrid.EdgePoint(EdgeDir.South, new(700, 5, 0)));
        // East has a neighbour, so a ship may sail 110 past the edge; south has none and stops her
        // 25 before it.
        Assert.Equal(new Vector3(710, 0, -575), MapGrid.ClampSail("home", new(2000, 0, -2000)));
        // The last value wins, the case of the option does not matter, and an option without a
        // value changes nothing.
        player.Starts("--map", "east", "--MAP", "north", "--map");
        Assert.Equal("north", MapSession.CurrentMapId);
    }

    [Fact]
    public void Waves_stay_in_bounds_and_are_as_exact_after_a_month_as_at_first()
    {
        for (var i = 0; i < 500; i++)
            Assert.InRange(MathF.Abs(OceanWaves.SampleHeight(i * 7.3f, i * -3.1f, i * 0.77)), 0, 1.12f * OceanWaves.Height);
        // A float near 2,592,000 moves in steps of 0.25 s, too coarse for the millisecond added
        // below.
        const double month = 30 * 86400.0;
        var (before, after) = (OceanWaves.SampleHeight(40, 60, month), OceanWaves.SampleHeight(40, 60, month + 0.001));
        Assert.InRange(MathF.Abs(after - before), 0, 0.002f);
        Assert.Equal(1, OceanWaves.SampleNormal(10, 20, 5, 0.35f).Length(), 4);
    }
}
