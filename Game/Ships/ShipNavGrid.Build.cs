/*
 * Turns the land of the scene into the cells that answer where ships can sail. EnsureBuilt may be
 * called as often as wanted: it returns at once while the field belongs to the current map, and
 * otherwise lays a new one, surveys it and labels it. Restamp clears, surveys and labels just one
 * rectangle of an existing field.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// Builds the grid from the land of the scene, and again where content came or went.
public static partial class ShipNavGrid
{
    /// <summary>
    /// Added on both sides, so the field is 240 metres wider and deeper than the sea's bounds.
    /// </summary>
    const float Margin = 120;

    /// Builds the grid when there is none for this scene yet. The half size counts only where the sea is one map.
    public static void EnsureBuilt(float halfExtent)
    {
        if (cells != null && builtFor == MapRuntime.Current)
            return;
        builtFor = MapRuntime.Current;
        if (SeaWorld.Active)
        {
            var (x, z, width, height) = SeaWorld.Bounds;
            cells = new NavField(x - Margin, z - Margin, Cells(width + 2 * Margin), Cells(height + 2 * Margin));
        }
        else
            cells = new NavField(-halfExtent, -halfExtent, Cells(2 * halfExtent), Cells(2 * halfExtent));
        // Cell bounds are inclusive. Labelling follows the survey, since it has to see the
        // finished land.
        var marked = new LandSurvey(cells, 0, 0, cells.Nx - 1, cells.Nz - 1, skipArenas: true).Run().Marked;
        cells.Label();
        Log.Info($"Ship nav grid {cells.Nx}x{cells.Nz} ({NavField.Cell:0} m) from ({cells.X0:0},{cells.Z0:0}): {marked} land cells");
        if (SeaWorld.Active)
            foreach (var region in SeaWorld.Regions)
                Report(region);
    }

    /// Content came or went in a part of the world.
    public static void Restamp(float xMin, float zMin, float width, float height)
    {
        // Nothing is lost: the first build surveys the whole scene.
        if (cells == null)
            return;
        // A rectangle outside the field shrinks onto its border: with 100 columns, 120 to 130 both
        // become 99.
        var (x0, z0) = (Math.Clamp(cells.CellX(xMin), 0, cells.Nx - 1), Math.Clamp(cells.CellZ(zMin), 0, cells.Nz - 1));
        var (x1, z1) = (Math.Clamp(cells.CellX(xMin + width), 0, cells.Nx - 1), Math.Clamp(cells.CellZ(zMin + height), 0, cells.Nz - 1));
        // Cleared first, or land whose content has gone would stay marked.
        for (var z = z0; z <= z1; z++)
        for (var x = x0; x <= x1; x++)
            cells.Clear(x, z);
        var marked = new LandSurvey(cells, x0, z0, x1, z1, skipArenas: false).Run().Marked;
        cells.Label(x0, z0, x1, z1);
        Log.Info($"Nav grid slot ({xMin + width / 2:0}, {zMin + height / 2:0}): {marked} land cells");
    }

    /// <summary>
    /// Rounded up so that the last metres are covered: with cells of 4 metres, 10 metres take 3.
    /// </summary>
    static int Cells(float metres) => (int)MathF.Ceiling(metres / NavField.Cell);

    static void Report(SeaWorld.Region region)
    {
        var (land, total) = (0, 0);
        for (var z = cells!.CellZ(region.offset.Z - MapGrid.Half); z <= cells.CellZ(region.offset.Z + MapGrid.Half); z++)
        for (var x = cells.CellX(region.offset.X - MapGrid.Half); x <= cells.CellX(region.offset.X + MapGrid.Half); x++)
        {
            // Cells beyond the field count neither as land nor in the total, which may therefore
            // be 0.
            if (!cells.IsInside(x, z))
                continue;
            total++;
            if (cells.IsLand(x, z))
                land++;
        }
        Log.Info($"Nav grid {region.code}: {land}/{total} land cells ({(total > 0 ? land * 100.0 / total : 0):0.0} %)");
    }
}
