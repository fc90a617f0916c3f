/*
 * Asks for the crew rewards through Captain.DevCrewRewards, waits for more than one profile
 * snapshot, and checks that the last one lists a veteran with about a week left and a common hand.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// An admiral's end brings a veteran for a week, an event a common hand.
public sealed class CrewRewardProbe : Probe
{
    protected override string NoShip => "no captain";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        var snapshots = 0;
        // Subscribed ahead of the order, so that its snapshots are counted from the first; the
        // event belongs to the class and not to this run, hence the removal below.
        CaptainProfile.SnapshotReceived += Count;
        Captain.DevCrewRewards();
        yield return MapTravel.Patiently(() => snapshots > 1, 8);
        yield return Wait.ForReal(0.5);
        CaptainProfile.SnapshotReceived -= Count;
        var crew = CaptainProfile.LastSnapshot?.crew ?? [];
        var veteran = crew.FindLast(static one => CrewRewards.Veteran.Contains(one.id));
        var common = crew.FindLast(static one => CrewRewards.Common.Contains(one.id));
        // 86400 seconds make a day: 600 000 s left give 6.94 days and pass the limit of 6.9. No
        // veteran gives 0 and fails.
        var days = veteran == null ? 0 : (veteran.expiresUnix - CrewEffects.NowUnix) / 86400.0;
        Finish(
            days > 6.9 && common != null,
            $"snapshots {snapshots}; veteran {veteran?.id ?? "none"} ({days:0.00} days); common {common?.id ?? "none"}; crew {crew.Count}"
        );

        void Count(ProfileData _) => snapshots++;
    }
}
