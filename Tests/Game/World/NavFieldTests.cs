/*
 * Checks NavField on small charts and on random land: free lines, reach between waters, and the
 * paths it finds. Sea turns rows of text into a field with its named places, and Way returns a
 * path that leaves out the start and ends where the ship is to lie. Columns run along x and rows
 * along z in cells of 10 m, so column 3 of row 2 covers x 30 to 40 and z 20 to 30.
 */
using Harrowdeep.Ships;

namespace Harrowdeep.Tests.Game.World;

public class NavFieldTests
{
    /// A chart of cells: # is land, digits name places.
    static (NavField Field, Vector3[] Places) Sea(params string[] rows)
    {
        // The first row sets the width, so the others must be as long. A digit that is not on the
        // chart leaves its place at zero.
        var field = new NavField(0, 0, rows[0].Length, rows.Length);
        var places = new Vector3[10];
        for (var z = 0; z < rows.Length; z++)
        for (var x = 0; x < rows[z].Length; x++)
        {
            if (rows[z][x] == '#')
                field.MarkLand(x, z);
            if (char.IsDigit(rows[z][x]))
                places[rows[z][x] - '0'] = field.Centre(x, z);
        }
        // What hangs together is worked out here, so it must follow the last mark of land.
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
            "..................."
        );
        var way = Way(sea, at[1], at[2]);
        Assert.Equal(at[2], way[^1]);
        // Two legs at least, as the straight line is blocked; four at most, so the path can't be a
        // list of cells.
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
        // The ring round 2 closes only corner to corner in two spots: column 9 of row 1 with
        // column 10 of row 0, and column 8 of row 3 with column 9 of row 4. A search that slipped
        // through diagonally would get in.
        var (sea, at) = Sea(
            "..........#####",
            ".1......##....#",
            "........#..2..#",
            "........#.....#",
            ".........######",
            "..............."
        );
        Assert.False(sea.Reachable(at[1], at[2]));
        var way = Way(sea, at[1], at[2]);
        Assert.True(sea.Reachable(at[1], way[^1]));
        Assert.InRange(Vector3.Distance(way[^1], at[2]), 0, 50);
    }

    [Fact]
    public void A_line_is_free_only_when_it_touches_no_land_at_all()
    {
        var (sea, at) = Sea("........", ".1......", "...#....", "..#.....", ".....2..");
        // Through the last two metres of a corner, and between two islands that touch there.
        Assert.False(sea.LineFree(new(22, 0, 15), new(35, 0, 22)));
        Assert.False(sea.LineFree(sea.Centre(2, 2), sea.Centre(3, 3)));
        Assert.True(sea.LineFree(at[1], sea.Centre(7, 1)));
        // The fifth row ends at z 50, and whatever is off the field counts as land.
        Assert.False(sea.LineFree(at[2], at[2] + new Vector3(0, 0, 10)));
    }

    [Fact]
    public void An_order_ends_where_a_whole_ship_has_room()
    {
        var (sea, at) = Sea(
            "............",
            "............",
            "............",
            ".1......###.",
            "........###.",
            "............",
            "............",
            "............"
        );
        // Land begins at x 80. To lie 10.5 m off is room enough, while 8 m, 1 m and a place on the
        // land itself must be moved.
        var free = new Vector3(69.5f, 0, 38);
        Assert.Equal([free], Way(sea, at[1], free));
        foreach (var close in new Vector3[] { new(72, 0, 38), new(79, 0, 45), new(84, 0, 38) })
        {
            var end = Way(sea, at[1], close)[^1];
            Assert.True(sea.OpenWater(end, NavField.ShipRoom), $"{end} lies too close to land");
            Assert.InRange(Vector3.Distance(end, close), 1, 15);
        }
        // A shoal in the cell from x 50 to 60 takes the room from a ship that would end beside it,
        // yet a line across it stays free.
        sea.MarkShoal(5, 3);
        Assert.NotEqual(free, Way(sea, at[1], free)[^1]);
        Assert.True(sea.LineFree(at[1], free));
    }

    [Fact]
    public void Land_that_comes_and_goes_in_one_place_changes_what_hangs_together_everywhere()
    {
        const int size = 40;
        var dice = new Dice(5);
        var sea = new NavField(0, 0, size, size);
        for (var round = 0; round < 30; round++)
        {
            var (x0, z0) = (dice.Range(0, size - 12), dice.Range(0, size - 12));
            for (var z = z0; z < z0 + 12; z++)
            for (var x = x0; x < x0 + 12; x++)
                if (dice.Chance(0.4))
                    sea.MarkLand(x, z);
                else
                    sea.Clear(x, z);
            // Only the changed patch is labelled, both corners included. The field built whole
            // from the same land must then give the same answers, down to each point of a path.
            sea.Label(x0, z0, x0 + 11, z0 + 11);

            var anew = new NavField(0, 0, size, size);
            for (var at = 0; at < size * size; at++)
                if (sea.IsLand(at % size, at / size))
                    anew.MarkLand(at % size, at / size);
            anew.Label();
            for (var pair = 0; pair < 60; pair++)
            {
                var (from, to) = (Place(), Place());
                Assert.Equal(anew.Reachable(from, to), sea.Reachable(from, to));
                Assert.Equal(Way(anew, from, to), Way(sea, from, to));
            }
        }

        Vector3 Place() => sea.Centre(dice.Range(0, size), dice.Range(0, size));
    }

    [Fact]
    public void A_target_on_land_becomes_the_nearest_water()
    {
        var (sea, at) = Sea("..........", "....###...", "1...#2#...", "....###...", "..........");
        // A cell can't hold both a digit and #, so the land under 2 is added afterwards and the
        // field labelled again.
        sea.MarkLand(5, 2);
        sea.Label();
        Assert.False(sea.Blocked(Way(sea, at[1], at[2])[^1]));
        Assert.True(sea.Blocked(new(-5, 0, 0)));
    }

    [Fact]
    public void A_place_far_off_the_field_is_approached_from_its_border()
    {
        var (sea, at) = Sea(".......", ".......", ".1.....", ".......", ".......");
        // The last of these fit no int, and their squares overflow a float.
        foreach (var far in (float[])[500, 1e9f, 1e30f, float.MaxValue])
        {
            // The field is 70 m wide, so this is 10 to 15 m inside its border.
            Assert.InRange(Way(sea, at[1], new(far, 0, 25))[^1].X, 55, 60);
            Assert.InRange(Way(sea, at[1], new(-far, 0, -far))[^1].Z, 10, 15);
            Assert.Equal(at[1], Way(sea, new(far), at[1])[^1]);
        }
    }
}
