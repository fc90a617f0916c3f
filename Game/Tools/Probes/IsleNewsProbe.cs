using Harrowdeep.CameraFx;
using Harrowdeep.Events;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Guilds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Who comes after a siege reads whose the first island is: over its keep, on the chart and in the guild window.
/// `--isle-news-test TAG FOLDER`, for a captain of level 6 in any guild.
public sealed class IsleNewsProbe : Probe
{
    const float Berth = 45; // west of the keep, in its quiet water
    const int Farthest = 4; // zoom
    const double Patience = 20;

    string Owner => $"[{Values[0]}]";

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return MapTravel.Patiently(static () => GuildIslands.Live is { islands.Count: > 0 }, Patience);
        if (GuildIslands.Live?.islands.FirstOrDefault() is not { } island)
        {
            Finish(false, "no island");
            yield break;
        }
        var keep = new Vector3(island.keepX, 0, island.keepZ);
        Motor.DevTeleport(keep - Berth * Vector3.UnitX, Turn.Along(Vector3.UnitX));

        var window = GuildWindow.Ensure()!;
        window.Open();
        yield return MapTravel.Patiently(() => window.InGuild, Patience);
        window.DebugTab(3, 0);
        yield return Wait.For(Look("window", window.Object.Name, "Held by " + Owner));
        window.Close();

        SeaChart.ToggleChart();
        yield return Wait.For(Look("chart", "SeaChart", "Guild isle " + Owner));
        SeaChart.ToggleChart();

        // Last: the region's name has left the picture by now.
        if (ShipCameraFollow.Instance.OrNull() is { } follow)
        {
            follow.SetZoom(Farthest);
            follow.SnapToShip();
        }
        yield return Wait.For(Look("label", "IsleLabel_" + island.id, Owner));
        Finish();
    }

    IEnumerator<Wait> Look(string where, string root, string wanted)
    {
        yield return Wait.For(Snap(where, 1.5));
        var texts = Named(root).SelectMany(static place => place.AllBelow<Label>()).Select(static label => AsIs.Unwrap(label.Text));
        Check(texts.Any(text => text.Contains(wanted)), $"{where}: {wanted}");
    }
}
