/*
 * Draws the navigation grid as a picture, to compare what counts as land with the map. Build
 * places the regions, has the grid built, then asks the field about each cell and paints one pixel
 * for it. Rows start at the cell of -MapGrid.Half and stop at the grid's end at the latest.
 */
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// The joined sea as ships see it: land, shallows and open water, one pixel a cell.
[Order(90)]
sealed class NavChart : GalleryPage
{
    static readonly Colour land = Colour.Hex(0xd8bd7c),
        water = Colour.Hex(0x0e4f70);

    public override void Build(Stage stage)
    {
        stage.Look(new Vector3(0, 0, -300), 0, 60, 200);
        foreach (var region in SeaWorld.Regions)
            MapContent.Place(region.def, region.def.id, region.offset)?.SetParent(stage.Root);
        ShipNavGrid.EnsureBuilt(720);
        var field = ShipNavGrid.Field!;
        var rows = Math.Min(field.Nz, field.CellZ(MapGrid.Half * 3) + 1) - field.CellZ(-MapGrid.Half);
        var chart = new Texture("Navigation", field.Nx, rows) { IsSmooth = false };
        for (var z = 0; z < rows; z++)
        for (var x = 0; x < field.Nx; x++)
        {
            var colour = (field.IsLand(x, z + field.CellZ(-MapGrid.Half)) ? land : water).Bytes;
            // Rows are written upside down, so z = 0 goes into the last one. With 3 rows of 10
            // cells, cell (2, 0) starts at byte (2 * 10 + 2) * 4 = 88.
            var at = ((rows - 1 - z) * field.Nx + x) * 4;
            (chart.Pixels[at], chart.Pixels[at + 1], chart.Pixels[at + 2], chart.Pixels[at + 3]) = (colour.R, colour.G, colour.B, 255);
        }
        chart.Changed();
        var canvas = Canvas.Make("NavChart", 10, stage.Root);
        Image.Make("Chart", canvas.Object, Sprite.Of(chart), Colour.White, new Vector2(1840, 1840f * rows / field.Nx));
    }
}
