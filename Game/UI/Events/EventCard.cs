/*
 * Shows one running event as a card on the tracker. The constructor builds the plate, picture,
 * texts and bar once, and fixes the layout from the objective of the first notice. After that,
 * Tell stores the newest notice with the moment it was heard, and Step works out from those two
 * what the texts, clock and bar say now. EventHud calls Tell right after making a card, shows and
 * places it by row, and steps it only while it is shown.
 */
using Harrowdeep.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Events;

/// One event: what it is, where, how many are sunk, and how long it still takes.
sealed class EventCard
{
    public const float Width = 400;
    public const float Height = 92;
    public const float Gap = 10;
    /// <summary>
    /// From the top of one card to the top of the next: 92 + 10 = 102, so row 2 stands 204 below
    /// the column's top.
    /// </summary>
    public const float Pitch = Height + Gap;

    const float Sign = 78;
    const float Left = 96;
    const float Across = Width - Left - 12;

    static readonly Colour gold = new(1, 0.86f, 0.5f);
    static readonly Colour paper = new(0.93f, 0.95f, 0.97f);
    static readonly Colour blood = Colour.Hex(0xb8402c);
    static readonly Colour unknown = new(0.2f, 0.2f, 0.22f);

    readonly Rect plate;
    readonly Line title;
    readonly Line where;
    readonly Line done;
    readonly TimeLeft time;
    readonly HudBar bar;

    EventNotice notice;
    /// <summary>
    /// Empty until the first Tell, which therefore splits the zone even though the constructor's
    /// notice names the same one.
    /// </summary>
    string[] regions = [];
    string? region; // its name, where there is only one
    double heardAt;

    public EventCard(SceneObject parent, EventNotice first)
    {
        notice = first;
        var back = HudPlate.Make("Tracker_" + first.eventId, parent, HudPlate.Kind.Chosen, new(Width, Height));
        back.IsTarget = true; // or a press on the card would send the ship to the water under it
        plate = back.Rect.Tie(0, 1, default);
        var sign = HudArt.Get("event_" + first.eventId) ?? HudArt.Get("event_notice");
        // Without even the general picture, a dark square keeps the place.
        var picture = Image.Make("Picture", plate.Object, sign, sign ? Colour.White : unknown, new(Sign));
        picture.KeepsAspect = true;
        picture.Rect.Tie(0, 0.5f, new(7, 0));
        RoundedBar.Apply(picture, HudPlate.Radius);

        title = Write(LoginChrome.Heading, 21, gold, new(Across, 28), new(Left, -5));
        title.Label.Wraps = title.Label.Truncates = true; // operators name some of them
        where = Write(LoginChrome.Body, 16, paper, new(Across, 24), new(Left, -32));
        where.Label.Wraps = true;
        bar = new HudBar("Done", plate.Object, blood, new(Across, 23));
        bar.Rect.Tie(0, 0, new(Left, 8));
        done = Write(LoginChrome.Strong, 16, paper, new(Across / 2 - 8, 23), new(Left + 8, -61));
        // Below two lines of words, or in the bar.
        var isInWords = first.objective == "jolly";
        where.Label.LineSpacing = isInWords ? 0.86f : 1;
        // The bar is 23 high and stands 8 over the lower edge, so its top lies 92 - 8 - 23 = 61
        // below the card's top. At -61 the time lies over the bar.
        var row = isInWords ? -66 : -61;
        var left = Write(LoginChrome.Strong, 16, paper, new(Across / 2 - 8, 23), new(Left + Across / 2, row)).Label;
        left.Place = TextPlace.MiddleRight;
        time = new TimeLeft(left);
    }

    public string Run => notice.instanceId;

    public bool IsShown
    {
        get => plate.Object.Active;
        set => plate.Object.Active = value;
    }

    /// <summary>
    /// Compares whole codes, so part of a code does not match.
    /// </summary>
    public bool IsIn(string region) => Array.IndexOf(regions, region) >= 0;

    public void PlaceAt(int row) => plate.Position = new(0, -row * Pitch);

    public void Destroy() => plate.Object.Destroy();

    public void Tell(EventNotice news, double at)
    {
        if (news.zone != notice.zone || regions.Length == 0)
        {
            regions = news.zone.Split(" + ");
            // Stays null for several regions or a code without a map; the card then writes the
            // zone as it came.
            region = regions.Length == 1 ? SeaWorld.ByCode(regions[0])?.def.displayName : null;
        }
        notice = news;
        heardAt = at;
    }

    /// Every frame; a text is written anew when it says something else.
    public void Step()
    {
        // Counts on between notices: 90 seconds heard 30 seconds ago leave 60. It stops at 0 until
        // other news comes.
        var left = Math.Max(0, notice.secondsLeft - (float)(Clock.Unscaled - heardAt));
        title.Write(notice.name);
        if (notice.objective == "jolly")
            TellInWords(left);
        else
            TellInNumbers(left);
    }

    /// Some say themselves what there is to know.
    void TellInWords(float left)
    {
        bar.Rect.Object.Active = false;
        done.Clear();
        where.Label.Rect.Size = new(Across, notice.secondsLeft > 0 ? 37 : 56);
        where.Tell(notice.zone);
        // Asks what the notice said, not what is left now, so a time that has run out stays as 0
        // while an event without a time shows none.
        if (notice.secondsLeft > 0)
            time.Write("{0} left", left);
        else
            time.Clear();
    }

    void TellInNumbers(float left)
    {
        if (region != null)
            where.Write("{0}  ·  {1}", notice.zone, L10n.T(region));
        else
            where.Write(notice.zone);

        var isBoss = notice.objective == "sink_boss";
        // A boss event without a total counts as one flagship, "0/1". For others a total of 0
        // leaves the bar empty and avoids dividing by it.
        var total = isBoss ? Math.Max(notice.total, 1) : notice.total;
        bar.Amount = total > 0 ? Math.Clamp(notice.progress / (float)total, 0, 1) : 0;
        done.Write(isBoss ? "flagship {0}/{1}" : "sunk {0}/{1}", notice.progress, total);

        if (notice.state == "Starting")
            time.Write("starts in {0}", left);
        else if (notice.state == "Active")
            time.Write("{0} left", left);
        else
            time.Say(notice.state);
    }

    /// <summary>
    /// Places a text by its offset from the card's upper left corner; a negative y goes down.
    /// </summary>
    Line Write(Font font, float size, Colour colour, Vector2 box, Vector2 at)
    {
        var label = UiKit.Text(plate.Object, "", font, size, colour, box);
        label.Rect.Tie(0, 1, at);
        label.SmallestSize = 12;
        HudArt.Outline(label, 1.2f);
        return new Line(label);
    }
}
