using Harrowdeep.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Guilds;

/// A name over each guild island of the waters that the captain is in, and how the island stands.
[Order(534)]
public sealed class GuildIslandLabels : Component
{
    readonly Dictionary<string, GuildIslandLabel> labels = [];

    public static GuildIslandLabels? Create() => App.Headless ? null : new SceneObject("GuildIslandLabels").Add<GuildIslandLabels>();

    /// After the camera has moved.
    protected override void OnLateUpdate() => Refresh();

    internal void Refresh()
    {
        if (GuildIslands.Live is not { } live || !MapRuntime.LocalShip())
        {
            foreach (var label in labels.Values)
                label.IsShown = false;
            return;
        }
        var now = GuildIslands.LiveNow;
        foreach (var island in live.islands)
        {
            if (!labels.TryGetValue(island.id, out var label))
                labels[island.id] = label = new GuildIslandLabel(Object, island.id);
            label.IsShown = MapIsolation.InCurrentMap(new(island.keepX, 0, island.keepZ));
            if (label.IsShown)
                label.Tell(island, now);
        }
    }
}
