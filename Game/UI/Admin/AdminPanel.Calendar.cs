/*
 * Fills the calendar view of the admin's window from a snapshot of the sea, and builds the foot
 * where a date is added. Nothing is changed here directly: the buttons and `AddDate` send `jolly`
 * commands, and the rows show whatever the next snapshot tells.
 */
using Harrowdeep.Operations;

namespace Harrowdeep.UI.Admin;

/// On which days the Jolly Roger flies.
public sealed partial class AdminPanel
{
    InputField date = null!,
        occasion = null!;

    void TellCalendar(OpsSnapshot sea)
    {
        // No calendar at all and one with an empty server time are treated alike: one row says so
        // and nothing else is told.
        if (sea.jolly is not { serverTime.Length: > 0 } jolly)
        {
            List.Row("None", L10n.T("Jolly Roger Day is not running on this server."), Muted);
            return;
        }
        List.Headline("Calendar", Say($"Jolly Roger Day calendar · {jolly.days.Count} dates · server time {jolly.serverTime}"));
        List.Row("Rule", L10n.T("Each date runs 00:00–23:59 server time. MM-DD repeats every year; YYYY-MM-DD runs once."), Muted);
        List.Row("Next", NextDay(jolly), Cream, AdminOrder.Ending("Defaults", "jolly defaults"));
        // The key names the row as well as the date in its commands, so a row stays with its date
        // when others are added or removed.
        foreach (var day in jolly.days)
            List.Row(
                "Day_" + day.key,
                Described(day),
                day.enabled ? Cream : Muted,
                day.enabled
                    ? new AdminOrder("Switch off", "jolly disable " + day.key)
                    : new AdminOrder("Switch on", "jolly enable " + day.key),
                AdminOrder.Ending("Remove", "jolly remove " + day.key)
            );
    }

    static string NextDay(OpsJolly jolly)
    {
        // Must come first, since without a next date the count of days has nothing to refer to.
        // Otherwise 0 gives "today", 1 "tomorrow" and 5 "in 5 days".
        if (jolly.next.Length == 0)
            return L10n.T("No date ahead in the next year");
        var when =
            jolly.nextInDays == 0 ? L10n.T("today")
            : jolly.nextInDays == 1 ? L10n.T("tomorrow")
            : Say($"in {jolly.nextInDays} days");
        return Say($"Next: {jolly.next} ({when})");
    }

    static string Described(OpsJollyDay day)
    {
        var text = $"{day.key}   {day.occasion}";
        if (day.countries.Length > 0)
            text += "  ·  " + day.countries;
        text += "  ·  " + L10n.T(day.yearly ? "every year" : "once");
        return day.enabled ? text : text + "  ·  " + L10n.T("OFF");
    }

    void BuildCalendar(SceneObject foot)
    {
        date = UiKit.Field(foot, "Date", "MM-DD or YYYY-MM-DD", 160, new(280, 46));
        date.Rect.Tie(0, 0.5f, default);
        occasion = UiKit.Field(foot, "Occasion", "Occasion (e.g. Independence Day, USA)", 160, new(710, 46));
        occasion.Rect.Tie(0, 0.5f, new(290, 0));
        UiKit.Button(foot, "Btn_Add date", "Add date", UiStyle.Kind.Primary, new(206, 46), AddDate, 19).Rect.Tie(1, 0.5f, default);
    }

    void AddDate()
    {
        // Trimmed before the check, so a field with only spaces counts as empty.
        var (day, name) = (date.Text.Trim(), occasion.Text.Trim());
        if (day.Length == 0 || name.Length == 0)
        {
            Status("Enter a date and an occasion.", Bad);
            return;
        }
        Command($"jolly add {day} {name}");
        // Emptied once the command is handed over, so a second press gets the message above
        // instead of adding the date twice.
        date.Text = occasion.Text = "";
    }

    /// For runs that play by themselves.
    internal void DebugType(string day, string name) => (date.Text, occasion.Text) = (day, name);
}
