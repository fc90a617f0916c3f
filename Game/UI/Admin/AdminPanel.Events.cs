/*
 * Fills the events view of the admin's window: Jolly Roger Day, the Crusade, the server's restart,
 * the defined events and the latest news, in that order. Each `Tell` method picks its rows and
 * buttons by the state in the snapshot, so starting is offered only for what is idle and stopping
 * only for what runs. The buttons carry commands as text, and the announcement in the foot is sent
 * the same way.
 */
using Harrowdeep.Operations;

namespace Harrowdeep.UI.Admin;

/// What goes on beside the captains' own wars, and the restart.
public sealed partial class AdminPanel
{
    const int MostNews = 12;

    InputField announcement = null!;

    void TellEvents(OpsSnapshot sea)
    {
        // A server without one of them says nothing of it.
        if (sea.jolly is { } jolly)
            TellJolly(jolly);
        if (sea.crusade is { } crusade)
            TellCrusade(crusade);
        List.Headline("Server", L10n.T("Server"));
        // The 60 stands in both the text and the command, so change them together.
        Offer("Restart", "Restart the sea server in 60 s", AdminOrder.Ending("Restart", "restart 60 quit"));
        // A run in any other state than these three is passed over, and the event is then told as
        // not running.
        foreach (var known in sea.definitions)
            TellEvent(known, sea.events.Find(run => run.eventId == known.id && run.state is "Starting" or "Active" or "Ending"));
        List.Headline("News", L10n.T("Recent activity"));
        // Takes the end of the feed and turns it round: of 30 entries, the 30th comes first and
        // the 19th last. Named by `seq`, an entry keeps its row while newer ones push it down.
        foreach (var news in sea.feed.TakeLast(MostNews).Reverse())
            List.Row($"News_{news.seq}", $"{news.utc}  {news.text}", Muted);
    }

    void TellJolly(OpsJolly jolly)
    {
        List.Headline("Jolly", L10n.T("Jolly Roger Day"));
        var mode = L10n.T(jolly.mode);
        if (jolly.running)
            List.Row("JollyState", Say($"Running · {jolly.occasion} · {mode}"), Good);
        else if (jolly.next.Length > 0)
            List.Row("JollyState", Say($"Off · {mode} · next {jolly.next}"), Cream);
        else
            List.Row("JollyState", Say($"Off · {mode}"), Cream);
        // The ships share one name on purpose: the list adds an apostrophe to a name already told
        // in this round, so the second becomes `JollyShip'`.
        foreach (var ship in jolly.ships)
            List.Row("JollyShip", "   " + PieceTranslator.Translate(ship), Cream);
        foreach (var ship in jolly.nextShips)
            List.Row("JollyNext", "   " + Say($"next {PieceTranslator.Translate(ship)}"), Muted);
        if (jolly.running)
        {
            List.Row("JollyWrecks", "   " + Say($"{jolly.wrecks} shipwrecks afloat"), Muted);
            Offer("JollyShips", "Send Freedom and Freedom II out now (those not afloat)", new AdminOrder("Ships now", "jolly spawn"));
            Offer("JollyStop", "Stop the day for today", AdminOrder.Ending("Stop", "jolly off"));
        }
        else
        {
            Offer("JollyStart", "Start the day now (until midnight server time)", new AdminOrder("Start now", "jolly on", Asks: true));
        }
        // Independent of whether the day is running: any mode but "calendar" can be handed back,
        // even when the day is off.
        if (jolly.mode != "calendar")
            Offer("JollyCalendar", "Hand back to the calendar", new AdminOrder("Calendar", "jolly auto"));
    }

    void TellCrusade(OpsCrusade crusade)
    {
        List.Headline("Crusade", L10n.T("Crimson Crusade"));
        if (!crusade.running)
        {
            List.Row("CrusadeState", L10n.T("Off"), Cream);
            // The 5 is only wording, while the 24 is also in the command and the caption.
            Offer("CrusadeDay", "Start for 24 hours (5 Crusaders in every map)", new AdminOrder("24 hours", "crusade on 24", Asks: true));
            Offer("CrusadeStart", "Start until stopped", new AdminOrder("Start", "crusade on", Asks: true));
            return;
        }
        // A negative `endsIn` means no set end, so it must not reach `Span`.
        var end = crusade.endsIn < 0 ? L10n.T("until stopped") : Say($"ends in {Span(crusade.endsIn)}");
        List.Row("CrusadeState", Say($"Running · {crusade.afloat} afloat · {crusade.sunk} sunk · {end}"), Good);
        Offer("CrusadeShips", "Fill every map back up to 5 now", new AdminOrder("Ships now", "crusade spawn"));
        Offer("CrusadeStop", "Stop the Crusade", AdminOrder.Ending("Stop", "crusade off"));
    }

    void TellEvent(OpsEventDef known, OpsEvent? run)
    {
        // The row is named by the id and not by the translated name. Both branches below use it
        // and both have a button, so an event keeps its row when it starts or stops.
        var (row, name) = ("Event_" + known.id, L10n.T(known.name));
        if (run != null)
            List.Row(
                row,
                Say($"{name}  ·  {L10n.T(run.state)}  ·  wave {run.wave}  ·  sunk {run.sunk}/{run.total}  ·  {Span(run.secondsLeft)} left"),
                Good,
                AdminOrder.Ending("Stop", "stop " + known.id)
            );
        else
            List.Row(
                row,
                Say($"{name}  ·  {L10n.T(known.enabled ? "enabled" : "disabled")}  ·  next in {Span(known.nextIn)}"),
                known.enabled ? Cream : Muted,
                new AdminOrder("Start now", $"start {known.id} now")
            );
    }

    /// <summary>
    /// Translates the text itself, so callers pass plain English with nothing filled in. Texts with
    /// values go through `Say` and straight to `List.Row`.
    /// </summary>
    void Offer(string name, string text, AdminOrder order) => List.Row(name, L10n.T(text), Cream, order);

    void BuildAnnounce(SceneObject foot)
    {
        announcement = UiKit.Field(foot, "Announcement", "Announcement to every captain…", 160, new(1000, 46));
        announcement.Rect.Tie(0, 0.5f, default);
        UiKit.Button(foot, "Btn_Announce", "Announce", UiStyle.Kind.Primary, new(206, 46), Announce, 19).Rect.Tie(1, 0.5f, default);
    }

    void Announce()
    {
        var text = announcement.Text.Trim();
        // Nothing but spaces is dropped without a message, and the field is left as it is.
        if (text.Length == 0)
            return;
        Command("announce " + text);
        announcement.Text = "";
    }
}
