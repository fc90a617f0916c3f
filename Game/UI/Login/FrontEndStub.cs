using Harrowdeep.Boot;
using Harrowdeep.Net;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Login;

/// The road from the title to the sea.
public sealed partial class FrontEndStub : Component
{
    static void Build() => new SceneObject("FrontEnd").Add<FrontEndStub>();

    protected override void OnStart()
    {
        if (CommandLine.Has("--join-local") && string.IsNullOrEmpty(RealmCatalog.LastRejection))
        {
            Log.Info("--join-local → auto Join Local");
            JoinRealm();
            return;
        }
        NetworkGameManager.EnsureExists();
        Object.Add<FrontEndScene>();
    }

    /// Puts to sea in the selected realm.
    static void JoinRealm()
    {
        CommitChoice();
        GreyboxShipSpawner.JoinNext();
        Scenes.Load(BootLoader.OceanScene);
    }

    static void CommitChoice()
    {
        if (!CommandLine.Has("--map")) MapSession.ResetToStart();
        Log.Info($"Sail as {PlayerShipChoice.ShipName} ({PlayerShipChoice.SelectedClass}) map={MapSession.CurrentMapId}");
    }
}
