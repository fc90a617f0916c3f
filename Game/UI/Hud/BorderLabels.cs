/*
 * Puts a sign at each border that has a neighbour, and shows those of the region the viewer is in.
 * OnCreate builds the list once, from the regions of a joined sea or from the neighbours of a
 * single map. OnLateUpdate then moves the signs along their edges with the local ship, or with the
 * camera when there is no ship.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// Names the waters beyond a border to whoever comes near it.
[Order(410)]
sealed class BorderLabels : Component
{
    const float Along = 30;

    /// A sea of one map has no regions.
    sealed record Border(SeaWorld.Region? Region, EdgeDir Edge, EdgeLabel Label);

    readonly List<Border> borders = [];

    public static BorderLabels Create() => new SceneObject("BorderLabels").Add<BorderLabels>();

    protected override void OnCreate()
    {
        foreach (var edge in Enum.GetValues<EdgeDir>())
            if (SeaWorld.Active)
                Sign(edge);
            else if (MapRuntime.Current.OrNull()?.Definition is { } map && MapGrid.Neighbour(map.id, edge) is { } beyond)
                borders.Add(new Border(null, edge, new EdgeLabel(Object, "NeighbourLabel", beyond.displayName + "  →")));
    }

    void Sign(EdgeDir edge)
    {
        foreach (var region in SeaWorld.Regions)
        {
            if (SeaWorld.Neighbour(region, edge) is not { } beyond)
                continue;
            var text = edge switch
            {
                EdgeDir.East => beyond.Label + "  →",
                EdgeDir.West => "←  " + beyond.Label,
                _ => beyond.Label,
            };
            borders.Add(new Border(region, edge, new EdgeLabel(Object, "BorderLabel", text)));
        }
    }

    protected override void OnLateUpdate()
    {
        if (borders.Count == 0)
            return;
        var at = MapRuntime.LocalShip().OrNull()?.Position ?? Camera.Main.OrNull()?.Position ?? Vector3.Zero;
        var here = SeaWorld.Active ? SeaWorld.ZoneAt(at) : null;
        var centre = here?.offset ?? Vector3.Zero;
        foreach (var border in borders)
        {
            // In a sea of one map both sides are null, so its signs pass this test.
            if (border.Region != here)
            {
                border.Label.Hide();
                continue;
            }
            var outward = MapGrid.Outward(border.Edge);
            var side = Vector3.Cross(Vector3.UnitY, outward);
            var edge = MapGrid.EdgePoint(border.Edge, at - centre);
            // Towards the border's middle, so that the ship does not hide it.
            var shift =
                here == null ? 0
                : Vector3.Dot(edge, side) > 0 ? -Along
                : Along;
            // An edge point 200 to the side gives a shift of -30, so the sign stands at 170; the
            // offset of 60 passed as otherwise leads to the mirrored place at 230. Without a
            // region the shift is 0 and both places are the same.
            border.Label.Show(centre + edge + side * shift - outward * EdgeLabel.Inside, at, otherwise: -2 * shift * side);
        }
    }
}
