/*
 * Checks in two separate runs that a captain who leaves the sea comes back to the same place:
 * value "1" teleports him to a fixed spot and leaves, and any other value measures how far from
 * that spot he is after login.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Two runs of one captain: the first logs out at a certain place, the second must come back there.
public sealed partial class EscapeItemsProbe
{
    /// <summary>
    /// In metres, measured flat. It allows for some drift between login and the reading.
    /// </summary>
    const float SamePlace = 15;

    static readonly Vector3 leaveSpot = new(-150, 0.3f, 520);

    /// <summary>
    /// An empty string stands for a place outside all zones, so comparing codes needs no null test.
    /// </summary>
    string Code => SeaWorld.ZoneAt(Ship.Position)?.code ?? "";

    IEnumerator<Wait> Resume(IReadOnlyList<string> values) => values[0] == "1" ? LeaveTheSea() : ComeBack();

    IEnumerator<Wait> LeaveTheSea()
    {
        Motor.DevTeleport(leaveSpot, Turn.Yaw(75));
        yield return Wait.For(3);
        var text = $"phase 1: left the sea at {Ship.Position.InMetres()} ({Code}); ";
        Captain.LeaveSeaServerRpc(true);
        Finish(true, text);
    }

    IEnumerator<Wait> ComeBack()
    {
        yield return Wait.For(2);
        var distance = Vector3.Distance(Flat(Ship.Position), Flat(leaveSpot));
        Finish(distance < SamePlace, $"phase 2 after login: at {Ship.Position.InMetres()} ({Code}), {distance:0} m from where we left; ");
    }
}
