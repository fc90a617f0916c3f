using Harrowdeep.Ships;
using Harrowdeep.UI;

namespace Harrowdeep.World.Maps;

/// The client's way from one map's sea server to the next, under a card that names where it leads.
public sealed class MapTravel : Component
{
    const int Order = UI.Layers.Crossing;
    const double ShutdownPatience = 4,
        ShipPatience = 15;

    MapDefinition target = null!;

    /// The connection that ends meanwhile was not lost.
    public static bool InProgress { get; private set; }

    public static void Begin(MapDefinition target)
    {
        if (InProgress)
            return;
        InProgress = true;
        var travel = Scenes.Keep<MapTravel>();
        travel.target = target;
        travel.StartRoutine(travel.Run());
    }

    protected override void OnDestroy() => InProgress = false;

    IEnumerator<Wait> Run()
    {
        Log.Info($"Sailing on to {target.id} (port {target.port})");
        var card = new CrossingCard(Object, "TravelCanvas", Order);
        card.Name(target.displayName);
        yield return Wait.NextFrame;
        yield return card.Fade(1, 0.7f);
        MapSession.TravelTo(target.id, "");
        yield return Wait.For(Rejoin(ShutdownPatience));
        yield return Patiently(() => MapRuntime.LocalShip(), ShipPatience);
        yield return Wait.ForReal(0.4);
        yield return card.Fade(0, 0.9f);
        Object.Destroy();
    }

    /// Leaves the server and loads the sea again, which then joins the selected realm.
    internal static IEnumerator<Wait> Rejoin(double patience)
    {
        var session = NetSession.Current;
        if (session.IsListening)
            session.Shutdown();
        yield return Patiently(() => !session.IsListening && !session.IsShuttingDown, patience);
        GreyboxShipSpawner.JoinNext();
        var scene = Scenes.LoadInBackground(GameScenes.Ocean);
        scene.Go();
        yield return Wait.Until(() => scene.IsDone);
    }

    internal static Wait Patiently(Func<bool> isDone, double seconds)
    {
        var until = Clock.Unscaled + seconds;
        return Wait.Until(() => isDone() || Clock.Unscaled >= until);
    }
}
