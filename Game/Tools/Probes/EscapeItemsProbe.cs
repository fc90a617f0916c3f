/*
 * Chooses which scenario to play from the command line and runs it to its end; without a known
 * option it plays the escape. Play waits, applies an optional render scale, makes sure that the
 * world and the loadout are there, and then goes through the table of scenarios. Each scenario
 * reports through Finish itself, so nothing is left to do after it returns.
 */
using System.Globalization;
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Hides and escapes, or plays one of several scenarios around leaving and coming back that an option chooses.
public sealed partial class EscapeItemsProbe : Probe
{
    /// The first that was asked for is played. Its values follow the option.
    readonly (string Option, int Values, Func<IReadOnlyList<string>, IEnumerator<Wait>> Play)[] scenarios;

    // csharpier-ignore
    public EscapeItemsProbe() => scenarios =
    [
        ("--design-check", 1, DesignCheck),
        ("--rank-check",   0, RankCheck),
        ("--crew-check",   0, CrewCheck),
        ("--range-check",  0, RangeCheck),
        ("--ammo-check",   1, AmmoCheck),
        ("--claim-check",  2, ClaimCheck),
        ("--corsair-check", 0, CorsairCheck),
        ("--stock-check",  0, StockCheck),
        ("--resume-phase", 1, Resume),
        ("--tortuga-phase", 1, Tortuga),
    ];

    protected override ResultLine Result(bool ok, string log) => new ResultLine().Flag("ok", ok).Text("log", log);

    protected override string PictureName(string name) => $"{Clock.Utc:HHmmss}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.For(3);
        // A missing or unreadable number fails to parse, and the settings stay as they are. The
        // invariant culture makes "0.5" mean the same on every machine.
        if (float.TryParse(CommandLine.GetExact("--render-scale"), NumberStyles.Float, CultureInfo.InvariantCulture, out var scale))
        {
            GameSettings.RenderScale = scale;
            GameSettings.ApplyRendering();
        }
        // Asked before any scenario, even those that never go to 5-2. An empty list of regions
        // also ends here, since All is true of nothing.
        if (SeaWorld.Regions.All(region => region.code != "5-2") || Ship.Get<ShipLoadout>() == null)
        {
            Finish(false, "no 5-2 / loadout");
            yield break;
        }
        // The order of the table decides when several options are given. The number beside each
        // option says how many values are taken after it, and the scenarios index into them
        // without checking, so the two must agree.
        foreach (var (option, count, play) in scenarios)
            if (CommandLine.Get(option, count, isExact: true) is { } values)
            {
                yield return Wait.For(play(values));
                yield break;
            }
        yield return Wait.For(Escape());
    }
}
