/*
 * Checks two things of the sea display in one run: that both rulers change as the ship sails, and
 * that asking to leave stops her and starts a countdown. Play runs the steps in order and compares
 * the strings that Read makes of each ruler's labels. The logout part needs a ship under way, so a
 * new course is ordered first.
 */
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tools.Probes;

/// The rulers go along with the ship; leaving stops her, and a second press stays.
public sealed class RulersLogoutProbe : Probe
{
    protected override string PictureName(string name) => name + ".png";

    protected override ResultLine Result(bool ok, string log) => new ResultLine().ExactTime().Flag("ok", ok).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        var (top, left, start) = (Read("TopRuler"), Read("LeftRuler"), Ship.Position);
        Note($"start {MapRulers.Coords}: top {top}, left {left}");
        yield return Wait.For(Snap("01_rulers_start"));
        // The course is diagonal so that both X and Z change, and with them both rulers.
        Motor.SailTo(start + new Vector3(140, 0, -140));
        yield return Wait.ForReal(12);
        var (topNow, leftNow) = (Read("TopRuler"), Read("LeftRuler"));
        Check(
            topNow != top && leftNow != left,
            $"after sailing {Vector3.Distance(start, Ship.Position):0} m, at {MapRulers.Coords}: top {topNow}, left {leftNow}"
        );
        yield return Wait.For(Snap("02_rulers_after_sailing"));

        Motor.SailTo(Ship.Position + new Vector3(-200, 0, 0));
        yield return Wait.ForReal(3);
        // Taken before the request to leave, since standing still afterwards proves nothing if she
        // was not sailing.
        var wasSailing = Motor is { Sailing: true, CurrentSpeed: > 0.5f };
        SeaCommandPanel.RequestLeave();
        yield return Wait.ForReal(1);
        // Measured from one second after the request, so the way she still makes while stopping
        // does not count.
        var at = Ship.Position;
        yield return Wait.ForReal(2);
        var (moved, isCounting) = (Flat(Ship.Position - at).Length(), Captain.LeaveAt > 0);
        Check(
            wasSailing && isCounting && moved < 0.5f && !Motor.Sailing,
            $"sailing before logout {wasSailing} (speed was >0.5); after logout: sailing {Motor.Sailing}, moved {moved:0.00} m in 2 s, countdown on {isCounting}"
        );
        yield return Wait.For(Snap("03_logout_stopped"));
        SeaCommandPanel.RequestLeave();
        yield return Wait.ForReal(1.5);
        Note($"pressed again: countdown off {Captain.LeaveAt <= 0}");
        Finish();
    }

    /// <summary>
    /// Sums up the enabled labels as first, last and count: 10, 20 and 30 give "10..30 (3)". A
    /// missing ruler or one without labels gives "?", and two such readings are equal, so the check
    /// for change fails.
    /// </summary>
    static string Read(string ruler)
    {
        var names = Scenes
            .Find("MapRulers")
            ?.Find(ruler)
            ?.AllBelow<Label>()
            .Where(static label => label.Enabled)
            .Select(static label => label.Text)
            .ToArray();
        return names is { Length: > 0 } ? $"{names[0]}..{names[^1]} ({names.Length})" : "?";
    }
}
