using Harrowdeep.Combat;

namespace Harrowdeep.Tools;

/// Some of the captains' designs side by side: from the game's camera, or from close by.
sealed class FleetPage(int first, int count, bool isClose) : GalleryPage
{
    const int FromAbove = 8, FromClose = 3;

    public static IEnumerable<GalleryPage> All => [.. Pages(FromAbove, false), .. Pages(FromClose, true)];

    static IEnumerable<GalleryPage> Pages(int count, bool isClose)
    {
        for (var i = 0; i < DesignCatalog.All.Length; i += count) yield return new FleetPage(i, count, isClose);
    }

    public override string Name => $"{(isClose ? "Design" : "Fleet")} {first + 1:00}";

    public override void Build(Stage stage)
    {
        var ships = DesignCatalog.All.Skip(first).Take(count).ToArray();
        for (var i = 0; i < ships.Length; i++)
        {
            if (isClose) stage.Design(ships[i].Id, new((i - 1) * 20, 0, 0), 138, 3);
            else stage.Design(ships[i].Id, new((i % 4 - 1.5f) * 20, 0, (0.5f - i / 4) * 34), 8, 4);
        }
        if (isClose) stage.Look(new(-1, 5.5f, 0), 0, 16, 50);
        else stage.Look(new(0, 3, 0), 0, 50, 92);
    }
}
