/*
 * Lists the realms, lets the player pick one and keeps their state fresh. Build makes a row for
 * each realm, marks the selected one and starts Watch, which runs as a loop: Ask fetches the live
 * servers once for all rows, then Show turns that reply into each row's text and light. A click
 * writes RealmCatalog.Selected and repaints the marks; it does not wait for the loop.
 */
using System.Diagnostics;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Login;

/// "Choose your Server": every realm with how full it is and how fast it answers.
public sealed class ServerSelectPanel : Component
{
    sealed class Row(Realm realm, Image plate, Label status, Image dot)
    {
        public readonly Realm Realm = realm;

        /// <summary>
        /// Sets fill and border for both cases, so a row that loses the choice gets its plain look
        /// back.
        /// </summary>
        public void Highlight(bool on)
        {
            plate.Colour = on ? new Colour(0.30f, 0.21f, 0.07f, 0.75f) : UiStyle.CardFill;
            (plate.Border, plate.BorderColour) = on ? (3, new Colour(1, 0.8f, 0.35f, 0.9f)) : (1, LoginChrome.Gold.Faded(0.2f));
        }

        public void Show(string text, Colour light) => (status.Text, dot.Colour) = (text, light);
    }

    const int TimeoutMs = 2000,
        SlowMs = 79,
        PortsOfRealm = 100;
    /// <summary>
    /// Seconds from the start of one question to the start of the next.
    /// </summary>
    const double Every = 3;

    static readonly Colour pale = new(0.93f, 0.95f, 0.90f),
        dim = new(0.80f, 0.85f, 0.82f),
        unknown = new(0.6f, 0.6f, 0.6f);
    static readonly Colour red = new(0.85f, 0.25f, 0.20f),
        orange = new(0.95f, 0.55f, 0.15f);
    static readonly Colour yellow = new(0.95f, 0.75f, 0.25f),
        green = new(0.35f, 0.90f, 0.45f);

    readonly List<Row> rows = [];

    internal void Build(SceneObject parent, Vector2 at, Vector2 size)
    {
        var panel = Image.Make("ServerSelectPanel", parent, null, Colour.White, size, at);
        UiStyle.Window(panel, 22);
        var top = size.Y / 2;
        Text(panel.Object, "Choose your Server", LoginChrome.Heading, 34, LoginChrome.Gold, size.X - 80, new Vector2(0, top - 60)).Shadow =
            new DropShadow(Colour.Black.Faded(0.85f), new Vector2(2, -2));
        ListRealms(panel.Object, size);
        if (rows.Count == 0)
            Text(panel.Object, "No servers listed (realms.json).", LoginChrome.Italic, 22, pale, size.X - 80, default);
        Text(
            panel.Object,
            "Your captain sails on every server.",
            LoginChrome.Italic,
            20,
            pale.Faded(0.8f),
            size.X - 80,
            new Vector2(0, 60 - top)
        );
        // Both calls walk the rows, so ListRealms must have filled them.
        Highlight();
        StartRoutine(Watch());
    }

    /// Three can be seen at once; more of them scroll.
    void ListRealms(SceneObject panel, Vector2 size)
    {
        const float height = 332,
            rowHeight = 108,
            end = 12,
            bar = 16;
        // Rows are 92 high and 108 apart, so the last one's gap of 16 comes off, which equals bar.
        // Three realms need 324 - 16 + 24 = 332, just the visible height; four need 440 and
        // scroll.
        var list = UiKit.List(panel, "Realms", new Vector2(size.X - 90 + bar, height), RealmCatalog.All.Length * rowHeight - bar + 2 * end);
        list.Rect.Position = new Vector2(bar / 2, 2);
        // The count before adding is the new row's index, which gives tops at -12, -120 and -228.
        foreach (var realm in RealmCatalog.All)
            rows.Add(Build(list.Content.Object, realm, size, -end - rowHeight * rows.Count));
    }

    Row Build(SceneObject list, Realm realm, Vector2 size, float y)
    {
        var plate = Image.Make("Realm_" + realm.id, list, null, Colour.White, new Vector2(size.X - 90, 92));
        plate.Rect.Tie(0, 1, new Vector2(0, y));
        UiStyle.Card(plate, 12);
        plate.IsTarget = true;
        plate.Object.Add<Button>().Clicked += () =>
        {
            RealmCatalog.Selected = realm;
            // All rows are painted again, since the one chosen before must lose its mark.
            Highlight();
        };
        Text(plate.Object, realm.name, LoginChrome.Heading, 28, pale, size.X - 230, new Vector2(-34, 16), TextPlace.MiddleLeft);
        // As far as the status beside it.
        Text(
            plate.Object,
            realm.region,
            LoginChrome.Italic,
            19,
            dim.Faded(0.85f),
            size.X - 350,
            new Vector2(-94, -18),
            TextPlace.MiddleLeft
        );
        // Its 200 units begin at size.X / 2 - 266, three to the right of where the region text
        // ends. Change the two widths together, or long texts overlap. The first answer replaces
        // the wording.
        var status = Text(
            plate.Object,
            "checking…",
            LoginChrome.Body,
            19,
            dim,
            200,
            new Vector2(size.X / 2 - 166, -18),
            TextPlace.MiddleRight
        );
        var dot = Image.Make("Dot", plate.Object, null, unknown, new Vector2(14), new Vector2(size.X / 2 - 90, 16));
        dot.Radius = 7;
        return new Row(realm, plate, status, dot);
    }

    static Label Text(
        SceneObject parent,
        string text,
        Font font,
        float size,
        Colour colour,
        float width,
        Vector2 at,
        TextPlace place = TextPlace.Middle
    ) => UiKit.Text(parent, text, font, size, colour, new Vector2(width, size * 1.6f), place, at);

    void Highlight()
    {
        // Compared by id, so the selected realm need not be the same object as the row's.
        foreach (var row in rows)
            row.Highlight(row.Realm.id == RealmCatalog.Selected.id);
    }

    IEnumerator<Wait> Watch()
    {
        while (true)
        {
            var asking = Ask();
            yield return Wait.For(asking);
            // The task has ended by now, so reading its result does not hold up the frame.
            var (servers, took) = asking.Result;
            foreach (var row in rows)
                Show(row, servers, (long)took.TotalMilliseconds);
            // The time spent asking counts: after 0.4 seconds it waits 2.6, and after more than 3
            // it asks again without a pause.
            yield return Wait.ForReal(Math.Max(0, Every - took.TotalSeconds));
        }
    }

    /// The time ends with the answer, on its own thread: waiting for the next frame is not the server's.
    static async Task<(List<LiveServer> Servers, TimeSpan Took)> Ask()
    {
        var since = Stopwatch.GetTimestamp();
        // One question covers all realms, so the open ones show the same milliseconds in a round.
        var reply = await ProfileClient.Send(new ProfileRequest { op = "realms" }, TimeoutMs).ConfigureAwait(false);
        return (reply.servers, Stopwatch.GetElapsedTime(since));
    }

    /// A realm is open when the server of its first map is; its captains are those of all its maps.
    static void Show(Row row, List<LiveServer> servers, long ms)
    {
        // A realm's ports begin at the start map's port, or the usual one when no map gives it,
        // plus its offset. With 7000 and an offset of 200 it owns 7200 to 7299. Offsets less than
        // 100 apart would mix the captains of two realms.
        var first = (MapCatalog.Load()?.Start?.port ?? CaptainRegistry.UsualPort) + row.Realm.portOffset;
        if (servers.Find(server => server.port == first) is not { } harbour)
        {
            row.Show("offline", red);
            return;
        }
        // A cap of 0 means none is known here; without the first test an empty server with cap 0
        // would read as full.
        if (harbour.cap > 0 && harbour.players >= harbour.cap)
        {
            row.Show("Full", orange);
            return;
        }
        var aboard = servers.Where(server => server.port >= first && server.port < first + PortsOfRealm).Sum(server => server.players);
        // The captains are those of all maps but the cap is the first map's, so the left number
        // can exceed the right. 79 ms is still green, 80 is yellow.
        row.Show(harbour.cap < 1 ? $"{aboard} aboard · {ms} ms" : $"{aboard}/{harbour.cap} aboard · {ms} ms", ms > SlowMs ? yellow : green);
    }
}
