/*
 * Takes one of two courses, depending on whether the player is an admin. Rule opens the panel and
 * sends real commands, then looks for their effect in panel.Sea; Forge sends a command anyway and
 * demands a refusal and no visible panel or button. Replies arrive later, so Answered empties
 * panel.LastAnswer, asks, and waits for text. What a command changes is awaited separately from
 * its reply.
 */
using System.Globalization;
using Harrowdeep.Operations;
using Harrowdeep.UI.Admin;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// An admin goes through his window's pages, sends out a ship, takes it back, and keeps the calendar. Everybody else must be refused.
public sealed class AdminPanelProbe : Probe
{
    const double Patience = 8;
    const string Occasion = "Panel Probe Day";

    AdminPanel panel = null!;

    protected override string PictureName(string name) => $"{Clock.Utc:HHmmss}_admin_{name}.png";

    protected override ResultLine Result(bool ok, string log) =>
        new ResultLine().Text("utc", Clock.Utc.ToString("O", CultureInfo.InvariantCulture)).Flag("ok", ok).Text("log", log);

    /// <summary>
    /// Holds only for a question put through Answered, which empties the text first.
    /// </summary>
    bool IsAnswered => panel.LastAnswer.Text.Length > 0;
    List<OpsJollyDay> Days => panel.Sea?.jolly?.days ?? [];

    protected override IEnumerator<Wait> Play()
    {
        panel = AdminPanel.Instance!;
        yield return Wait.ForReal(6);
        Note($"admin flag {AdminPanel.IAmAdmin}");
        yield return Wait.For(AdminPanel.IAmAdmin ? Rule() : Forge());
        Finish();
    }

    /// What a changed client could send.
    IEnumerator<Wait> Forge()
    {
        // Goes straight to Send, without opening the panel.
        yield return Answered(() => panel.Send(AdminRequest.Command, "npc spawn reef_raider 1-1 1"));
        var (text, isRefused) = (panel.LastAnswer.Text, panel.LastAnswer.Text == "Admins only.");
        AdminPanel.Toggle();
        // Toggle must have left the panel closed, and the button must be absent or inactive.
        var isShown = panel.IsShown || Interface.Find("AdminButton//Btn_Admin") is { IsActive: true };
        Note($"forged command answer: '{text}' (refused {isRefused}); button shown {isShown}");
        Require(isRefused && !isShown);
    }

    IEnumerator<Wait> Rule()
    {
        AdminPanel.Toggle();
        yield return MapTravel.Patiently(() => panel.Sea != null, Patience);
        Check(panel.Sea != null, "state");
        yield return Wait.For(Snap("overview", 0.5));
        yield return Wait.For(SendShip());
        panel.Turn("events");
        yield return Wait.For(Snap("events", 0.5));
        yield return Wait.For(KeepCalendar());
    }

    IEnumerator<Wait> SendShip()
    {
        panel.Turn("maps");
        yield return Wait.For(Snap("maps", 0.5));
        var (map, before) = (panel.Map, Afloat());
        yield return Answered(() => panel.Command($"npc spawn {panel.Types.FirstOrDefault()} {map} 1"));
        Check(panel.LastAnswer.IsDone, $"spawn: '{panel.LastAnswer.Text}'");
        // The reply can come before the new ship is in the panel's list.
        yield return Wait.ForReal(3);
        var after = Afloat();
        Check(after == before + 1, $"{map} NPCs {before} -> {after}");
        // Takes back a ship of kind "admin" on this map, so planned NPCs stay. The removal is only
        // noted, not checked.
        if (panel.Sea?.npcs.Find(npc => npc.kind == "admin" && npc.map == map) is not { } sent)
            yield break;
        yield return Answered(() => panel.Command($"npc despawn {sent.id}"));
        Note($"remove: '{panel.LastAnswer.Text}'");
    }

    IEnumerator<Wait> KeepCalendar()
    {
        panel.Turn("calendar");
        // Far ahead, to stay clear of today's calendar; the same text is the key by which the day
        // is found again.
        var date = Clock.Utc.ToLocalTime().AddDays(200).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        OpsJollyDay? Listed() => Days.Find(day => day.key == date);
        var before = Days.Count;
        panel.DebugType(date, Occasion);
        yield return Answered(() => panel.Command($"jolly add {date} {Occasion}"));
        yield return MapTravel.Patiently(() => Listed() != null, Patience);
        Check(Listed() is { enabled: true, yearly: false }, $"calendar add '{panel.LastAnswer.Text}' -> listed");
        yield return Wait.For(Snap("calendar", 0.5));

        // Waits for the listed day itself to change, which proves more than a reply would.
        panel.Command($"jolly disable {date}");
        yield return MapTravel.Patiently(() => Listed() is { enabled: false }, Patience);
        Check(Listed() is { enabled: false }, "switched off");
        panel.Command($"jolly remove {date}");
        yield return MapTravel.Patiently(() => Listed() == null, Patience);
        // The same count as at the start shows that nothing was left behind.
        Check(Listed() == null && Days.Count == before, $"removed ({Days.Count} dates)");
        // There is no month 13 and no day 45, so this must come back undone, with the usage text.
        yield return Answered(() => panel.Command("jolly add 13-45 Bad Date"));
        Check(
            panel.LastAnswer is { IsDone: false } answer && answer.Text.StartsWith("usage", StringComparison.Ordinal),
            "bad date refused"
        );
    }

    /// <summary>
    /// -1 means no state has arrived, which keeps it apart from a map with 0 ships afloat.
    /// </summary>
    int Afloat() => panel.Sea?.npcs.Count(npc => npc.map == panel.Map && !npc.sunk) ?? -1;

    Wait Answered(Action ask)
    {
        // Without this the previous answer would end the wait at once.
        panel.LastAnswer = ("", false);
        ask();
        return MapTravel.Patiently(() => IsAnswered, Patience);
    }
}
