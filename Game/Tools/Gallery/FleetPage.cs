using Harrowdeep.Combat;

namespace Harrowdeep.Tools;

/// Some of the captains' designs side by side: from the game's camera, or from close by.
sealed class FleetPage(int part, bool isClose) : GalleryPage
{
    const int Columns = 4, Rows = 2;

    static int Parts => (DesignCatalog.All.Length + Columns * Rows - 1) / (Columns * Rows);

    public static IEnumerable<GalleryPage> All => Enumerable.Range(0, Parts * 2).Select(static i => new FleetPage(i / 2, i % 2 == 1));

    public override string Name => $"Fleet {part + 1}{(isClose ? " close" : "")}";

    public override void Build(Stage stage)
    {
        var ships = DesignCatalog.All.Skip(part * Columns * Rows).Take(Columns * Rows).ToArray();
        for (var i = 0; i < ships.Length; i++)
        {
            var (column, row) = (i % Columns, i / Columns);
            if (isClose) stage.Design(ships[i].Id, new((column - 1.5f) * 24, 0, (1 - row) * 26), 62, 4);
            else stage.Design(ships[i].Id, new((column - 1.5f) * 20, 0, (0.5f - row) * 34), 8, 4);
        }
        if (isClose) stage.Look(new(0, 4, 12), 0, 24, 96);
        else stage.Look(new(0, 3, 0), 0, 50, 92);
    }
}
