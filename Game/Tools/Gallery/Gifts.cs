/*
 * Lets two pairs of ships pass a gift, one mending and one of another kind, in the film's first
 * frame. Build lays out four ships in two rows. Direct picks the items and threads ship 0 to 1 and
 * 2 to 3, so the list's order matters.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Magic;

namespace Harrowdeep.Tools;

/// What captains give each other: mending light above, a buff below.
[Order(62)]
sealed class Gifts : FilmPage
{
    readonly List<SceneObject> ships = [];

    protected override double[] Moments => [0.3, 0.5, 0.8, 1.3];

    public override void Build(Stage stage)
    {
        ships.Clear();
        for (var i = 0; i < 4; i++)
            ships.Add(stage.Design("elite_" + (3 + i), new Vector3(i % 2 * 64 - 32, 0, 18 - i / 2 * 40), 20 * i, 0));
        stage.Look(new Vector3(0, 4, 0), 0, 49, 115);
    }

    protected override void Direct(double time)
    {
        // FilmPage passes exactly 0 once, on its first frame.
        if (time > 0)
            return;
        int[] gifts = [.. LoadoutCatalog.All.Where(static item => item.Target == ActionTarget.Ally).Select(static item => item.Index)];
        // Some gift must mend, or First throws; the other pair falls back on the first gift of the
        // list.
        ItemFx.Ensure().Thread(ships[0], ships[1], gifts.First(static item => ItemFamilies.Of(item) == ItemFamily.Mending));
        ItemFx
            .Ensure()
            .Thread(ships[2], ships[3], gifts.FirstOrDefault(static item => ItemFamilies.Of(item) != ItemFamily.Mending, gifts[0]));
    }
}
