using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.UI.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A special event from its beginning to its end, both by an operator's command. For a captain who never won its design, alone at sea.
public abstract class HuntProbe : DuelProbe
{
    const float HardestBlow = 100_000,
        Overkill = 10;
    const float Charted = 720,
        Room = 15,
        Close = 25;
    const int MostBlows = 24;
    const double Told = 20;

    static readonly Vector3 inView = new(-0.9f, 0, 0.44f);

    /// What the files with its commands begin with.
    protected abstract string Run { get; }

    /// Of its card.
    protected abstract string EventId { get; }

    protected static string Zone => EventHud.LastNotice?.zone ?? "";

    protected void Command(string line) => Inbox(Run, line);

    /// Has the event begin and waits for its card.
    protected IEnumerator<Wait> Begin(string command)
    {
        Command(command);
        yield return MapTravel.Patiently(() => IsTold, Told);
    }

    protected bool IsTold => EventHud.LastNotice?.eventId == EventId;

    protected ShipHullHealth? Find(string kind) => NearestOf(kind)?.Get<ShipHullHealth>();

    /// Hits her by the server's own hand until no more than that is left of her hull.
    protected IEnumerator<Wait> HitDown(string kind, ShipHullHealth ship, float leave = 0)
    {
        for (var i = 0; i < MostBlows && ship && !ship.IsSunk && ship.Hp > leave + Blow; i++)
        {
            Captain.DevHitNearest(kind, Math.Min(ship.Hp - leave + (leave > 0 ? 0 : Overkill), HardestBlow));
            yield return Wait.ForReal(0.5);
        }
    }

    /// Lies still beside her, whole again and with his guns on her. If there is water, where the interface doesn't cover her.
    protected IEnumerator<Wait> Beset(ShipHullHealth ship, float distance, double settles)
    {
        Hull.DevSetHullServerRpc(1);
        ShipNavGrid.EnsureBuilt(Charted);
        if (ShipNavGrid.OpenWater(ship.Position + distance * inView, Room))
            Park(ship, distance, inView);
        else
            Park(ship, distance);
        Look(distance);
        yield return Wait.ForReal(settles);
        Motor.Stop();
        Targeting.SetManual(ship);
    }

    /// So that both ships find room in the picture.
    protected static void Look(float distance) => ShipCameraFollow.Instance.OrNull()?.SetZoom(distance > Close ? 2 : 1);

    protected IEnumerator<Wait> WinDesign(string id)
    {
        yield return MapTravel.Patiently(() => Captain.Design == id, 6);
        yield return Wait.ForReal(2);
    }

    protected (long Gold, long Pearls, long Crystals, long Xp) Purse => (Captain.Gold, Captain.Pearls, Captain.Crystals, Captain.Xp);
}
