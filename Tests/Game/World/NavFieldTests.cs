using Harrowdeep.Ships;

namespace Harrowdeep.Tests.Game.World;

public class NavFieldTests
{
    /// A chart of cells: # is land, digits name places.
    static (NavField Field, Vector3[] Places) Sea(params string[] rows)
    {
        var field = new NavField(0, 0, rows[0].Length, rows.Length);
        var places = new Vector3[10];
        for (var z = 0; z < rows.Length; z++)
            for (var x = 0; x < rows[z].Length; x++)
            {
                if (rows[z][x] == '#') field.MarkLand(x, z);
                if (char.IsDigit(rows[z][x])) places[rows[z][x] - '0'] = field.Centre(x, z);
            }
        field.Label();
        return (field, places);
    }

    static List<Vector3> Way(NavField field, Vector3 from, Vector3 to)
    {
        var path = new List<Vector3>();
        field.FindPath(from, to, path);
        return path;
    }

    [Fact]
    public void A_ship_sails_round_an_island_in_open_water()
    {
        var (sea, at) = Sea(
            "...................",
            "...................",
            "...................",
            "........###........",
            ".1......###......2.",
            "........###........",
            "...................",
            "...................",
            "...................");
        var way = Way(sea, at[1], at[2]);
        Assert.Equal(at[2], way[^1]);
        Assert.InRange(way.Count, 2, 4);
        var from = at[1];
        foreach (var to in way)
        {
            Assert.True(sea.LineFree(from, to), $"Land between {from} and {to}");
            from = to;
        }
        Assert.Equal([at[1] + new Vector3(0, 0, 30)], Way(sea, at[1], at[1] + new Vector3(0, 0, 30)));
    }

    [Fact]
    public void Corners_are_not_cut_and_closed_waters_are_approached_as_near_as_can_be()
    {
        var (sea, at) = Sea(
            "..........#####",
            ".1......##....#",
            "........#..2..#",
            "........#.....#",
            ".........######",
            "...............");
        Assert.False(sea.Reachable(at[1], at[2]));
        var way = Way(sea, at[1], at[2]);
        Assert.True(sea.Reachable(at[1], way[^1]));
        Assert.InRange(Vector3.Distance(way[^1], at[2]), 0, 45);
    }

    [Fact]
    public void A_target_on_land_becomes_the_nearest_water()
    {
        var (sea, at) = Sea("..........", "....###...", "1...#2#...", "....###...", "..........");
        sea.MarkLand(5, 2);
        sea.Label();
        Assert.False(sea.Blocked(Way(sea, at[1], at[2])[^1]));
        Assert.True(sea.Blocked(new(-5, 0, 0)));
    }
}
