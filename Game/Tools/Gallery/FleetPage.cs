/*
 * Deals catalogue entries out over numbered pages, eight from above or three from close by. Each
 * entry becomes a Launch that knows its own design or visual; Pages cuts them into chunks, and
 * Build launches one chunk. The constructor takes arguments, so Gallery's search for page types
 * passes this class over and gets its pages from All.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Tools;

/// Some of the captains' designs or of the sea's own ships and creatures side by side: from the game's camera, or from close by.
sealed class FleetPage(string name, FleetPage.Launch[] ships, bool isClose) : GalleryPage
{
    /// Puts one of them into the picture.
    public delegate void Launch(Stage stage, Vector3 at, float yaw);

    const int FromAbove = 8,
        FromClose = 3;

    static IEnumerable<Launch> Designs =>
        DesignCatalog.All.Select(static design => (Launch)((stage, at, yaw) => stage.Design(design.Id, at, yaw, 4)));

    static IEnumerable<Launch> Npcs =>
        NpcCatalog
            .All.Select(static npc => npc.visual)
            .Distinct()
            .Select(static visual => (Launch)((stage, at, yaw) => stage.Npc(visual, at, yaw, 0)));

    public static IEnumerable<GalleryPage> All =>
        [
            .. Pages("Fleet", Designs, FromAbove),
            .. Pages("Design", Designs, FromClose),
            .. Pages("Npcs", Npcs, FromAbove),
            .. Pages("Npc", Npcs, FromClose),
        ];

    /// <summary>
    /// The number is that of the page's first ship: the second close page, i = 1, gives 1 * 3 + 1,
    /// so "Design 04".
    /// </summary>
    static IEnumerable<GalleryPage> Pages(string name, IEnumerable<Launch> ships, int count) =>
        ships.Chunk(count).Select((some, i) => new FleetPage($"{name} {i * count + 1:00}", some, count == FromClose));

    public override string Name => name;

    public override void Build(Stage stage)
    {
        for (var i = 0; i < ships.Length; i++)
        {
            // Close by, x is -20, 0 and 20; from above, i / 4 drops its fraction, so ships 0 to 3
            // lie at z 17 and 4 to 7 at -17.
            if (isClose)
                ships[i](stage, new((i - 1) * 20, 0, 0), 138);
            else
                ships[i](stage, new((i % 4 - 1.5f) * 20, 0, (0.5f - i / 4) * 34), 8);
        }
        if (isClose)
            stage.Look(new(-1, 5.5f, 0), 0, 16, 50);
        else
            stage.Look(new(0, 3, 0), 0, 50, 92);
    }
}
