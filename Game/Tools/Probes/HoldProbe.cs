using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tools.Probes;

/// Two runs of one captain: what was in the hold, loaded, switched on and running in the first is so in the second.
public sealed class HoldProbe : Probe
{
    const float Slack = 3; // seconds; ends are stored as whole ones

    static readonly string[] switched = ["bronze_plates", "keen_powder"];

    string NotePath => Path.Combine(Folder, "hold.txt");
    ShipLoadout Loadout => Ship.Get<ShipLoadout>()!;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        if (File.Exists(NotePath))
            Compare();
        else
            yield return Wait.For(Change());
        yield return Wait.For(Snap("hold"));
        Finish();
    }

    /// Another shot and harpoon loaded, two things switched on, one running.
    IEnumerator<Wait> Change()
    {
        Loadout.SelectAmmo(LoadoutCatalog.IndexOf("stone"));
        foreach (var id in (string[])[.. switched, "gunners_grog", "harpoon_iron"])
        {
            Loadout.Use(LoadoutCatalog.IndexOf(id));
            yield return Wait.ForReal(0.6);
        }
        yield return Wait.ForReal(1);
        var running = Running();
        Check(running.Count == switched.Length + 1, $"running: {string.Join(' ', running.Select(static i => LoadoutCatalog.All[i].Id))}");
        AtomicFile.Write(NotePath, $"{State()}\n{string.Join(' ', running.Select(End))}");
    }

    void Compare()
    {
        var before = File.ReadAllLines(NotePath);
        var state = State();
        Check(before[0] == state, $"hold {before[0]} -> {state}");
        long[] then = [.. before[1].Split(' ').Select(long.Parse)],
            now = [.. Running().Select(End)];
        Check(
            then.Length == now.Length && then.Zip(now).All(static pair => Math.Abs(pair.First - pair.Second) <= Slack),
            $"running until {string.Join(' ', then)} -> {string.Join(' ', now)}"
        );
    }

    List<int> Running() => [.. Enumerable.Range(0, LoadoutCatalog.All.Length).Where(Loadout.BuffActive)];

    /// By the clock on the wall; what was switched on has no end.
    long End(int i) => Loadout.ToggleOn(i) ? 0 : NetSession.Current.UnixTime + (long)Loadout.BuffLeft(i);

    string State() =>
        $"{string.Join(',', Loadout.Counts)} loaded {Loadout.SelectedAmmo} {Loadout.SelectedRepairAmmo} {Loadout.SelectedHarpoon} on {string.Join(',', Running())}";
}
