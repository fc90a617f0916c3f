using Harrowdeep.Captains;
using Harrowdeep.Events;
using Harrowdeep.Ships;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tools;

/// A sea that only this process knows, with a rich captain in his ship and all that the game's screen shows him there.
sealed class OwnSea : Component
{
    const double HudComesUpIn = 1.5;

    Vector3 berth;
    float yaw;
    Action<SceneObject>? sails;

    static NetSession Session => NetSession.Current;

    /// `sails` gives the ship her first orders.
    public static void Join(Stage stage, Vector3 at, float yaw, Action<SceneObject>? sails = null)
    {
        var sea = stage.Root.Add<OwnSea>();
        sea.berth = at;
        sea.yaw = yaw;
        sea.sails = sails;
        stage.ComesUpIn = HudComesUpIn;
    }

    protected override void OnStart() => StartRoutine(Launch());

    protected override void OnDestroy() => Session.Shutdown();

    IEnumerator<Wait> Launch()
    {
        // The last page's sea needs a frame to close.
        yield return Wait.Until(static () => !Session.IsListening);
        Session.StartHost(0, "127.0.0.1");
        var ship = NetTemplates.Create(GreyboxShipSpawner.Template, berth, Turn.Yaw(yaw));
        ship.Parent = Object;
        ship.Get<NetObject>()!.SpawnAsPlayer(Session.LocalClient);
        ship.Get<CaptainProfile>()!.ServerBind(new Captain(RichCaptain.Make()));
        GuildIslands.Instance.OrNull()?.Hear(new IsleMessage()); // the last page's are not in this sea
        SeaHud.Make(Object);
        yield return Wait.NextFrame;
        sails?.Invoke(ship);
    }
}
