/*
 * Puts the interface through combinations of screen size, scale and language and saves a picture
 * of each crowded moment. Play sets size and scale, then either runs the windows alone or goes
 * through border, fights, sinkings, menu, berth and configurator. Size, scale and language are
 * global and stay as the last step left them, so the order of steps decides what a picture shows.
 * The foe is remembered between fights and sought anew only when sunk or gone. Picture names carry
 * the combination, so a fault seen in one can be traced to its settings.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Npc;
using Harrowdeep.UI;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Guilds;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Logbook;
using Harrowdeep.UI.Quests;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A border, one fight, one open menu, a phone's chat and the tavern's berth in every size of screen, scale and language: nothing may be covered or cut off.
/// With `--windows`, all windows instead. People judge it.
public sealed class HudSizesTour : DuelProbe
{
    const string LongNews = "The Raider Armada burns every trader off Cinder. Sink her raiders, and the Commodores will want a word.";
    /// <summary>
    /// The first two are slots of the action bar, the last two limit how many other ships are
    /// reported as attackers or as sunk.
    /// </summary>
    const int Ammunition = 3,
        Items = 5,
        Attackers = 4,
        Sinkings = 12;
    const float Apart = 38,
        Hurt = 0.7f,
        CombatLasts = 15;

    /// <summary>
    /// Besides 16:9 the desks cover the narrow 4:3 of 1440x1080 and the wide 2560x1080, and the
    /// phones the long 2340x1080.
    /// </summary>
    static readonly (int Width, int Height)[] desks = [(1280, 720), (1920, 1080), (3840, 2160), (1440, 1080), (2560, 1080)],
        phones = [(1280, 720), (1920, 1080), (2340, 1080)];
    /// <summary>
    /// The last of the readers is the only one used beyond the first width, so its place in the
    /// list matters.
    /// </summary>
    static readonly string[] languages = ["en", "tr", "el"],
        readers = ["en", "pt", "tr", "el"];

    ShipHullHealth? foe;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        foreach (var quest in QuestCatalog.ForLevel(1).Where(static quest => !quest.test).Take(3))
        {
            Captain.Quest(QuestOp.Accept, quest.id);
            yield return Wait.ForReal(0.6);
        }
        // Must match width and height exactly, as in 1920x1080. A value that matches none skips
        // every size, and the run ends without these pictures.
        var only = CommandLine.Get("--probe-size");
        foreach (var (width, height) in MobileControls.Active ? phones : desks)
        {
            if (only != null && only != $"{width}x{height}")
                continue;
            Screen.Fix(width, height);
            foreach (var scale in (float[])[HudCanvas.UsualScale, 1.35f])
            {
                // The invariant culture keeps the point in 1.35 whatever the system's language, so
                // names are the same on each machine, such as 1280x720_1.35.
                var size = string.Create(CultureInfo.InvariantCulture, $"{width}x{height}_{scale}");
                GameSettings.UiScale = scale;
                GameSettings.ApplyUiScale();
                if (CommandLine.Has("--windows"))
                {
                    yield return Wait.For(Windows(size));
                    continue;
                }
                yield return Wait.For(Border(size));
                // Brings the ship to a foe before the languages are tried, so that each fight
                // finds the same one as long as she floats.
                yield return Wait.For(Seek(Foe));
                foreach (var language in languages)
                {
                    // The language is not set back after this loop, so the pictures below, and the
                    // next size's border, are in the last one, el.
                    L10n.Speak(language);
                    yield return Wait.For(Fight());
                    yield return Wait.For(Snap($"fight_{size}_{language}"));
                }
                // These ships are still afloat. They are only reported to the combat display,
                // which thus gets up to twelve sinkings at once without a battle.
                foreach (var other in Afloat().Take(Sinkings))
                    CombatHud.Instance.OrNull()?.Report(other.Get<ShipHullHealth>());
                yield return Wait.For(Snap("sunk_" + size, 0.6));
                if (MobileControls.Active)
                    yield return Wait.For(OpenChat(size));
                var bar = Live.All<ActionBarHud>()[0];
                bar.DebugActivate(Items);
                yield return Wait.For(Snap("menu_" + size, 0.5));
                bar.DebugActivate(Items);
                yield return Wait.For(Berth(size, bar));
                SettingsWindow.Open();
                SettingsWindow.StartConfigurator();
                yield return Wait.For(Snap("configurator_" + size, 0.5));
                // The configurator has to be gone before the next size begins, or it would lie
                // over its pictures.
                SettingsWindow.EndConfigurator();
            }
        }
        L10n.Speak("en");
        Finish();
    }

    /// All languages in the first size, the longest words in the others.
    IEnumerator<Wait> Windows(string size)
    {
        // The ship is moved to the tavern's berth first, and the wait lets her arrive and the
        // logbook fill before any window opens.
        Motor.DevTeleport(TavernCatalog.BerthPos with { Y = 0.3f }, Quaternion.Identity);
        Captain.DevFillLogbook();
        yield return Wait.ForReal(3);
        var guild = GuildWindow.Ensure()!;
        (string Name, Action Open, Action Close)[] windows =
        [
            ("quests", QuestUi.Instance!.Open, QuestUi.Instance.Close),
            ("tavern", TavernUi.Instance!.Enter, TavernUi.Instance.Leave),
            ("chart", SeaChart.ToggleChart, SeaChart.ToggleChart),
            ("cauldron", CauldronWindow.Open, CauldronWindow.Toggle),
            ("logbook", LogbookWindow.Instance!.Open, LogbookWindow.Instance.Close),
            .. Enumerable.Range(0, 5).Select(GuildTab),
            .. Enumerable
                .Range(0, 4)
                .Select(static tab => ($"settings{tab}", (Action)(() => SettingsWindow.Open(tab)), (Action)SettingsWindow.Close)),
            ("poster", () => EventPosterWindow.DebugShow(Poster(size + L10n.Code)), EventPosterWindow.Close),
            .. new[] { "overview", "maps", "events", "calendar" }.Select(static page =>
                (
                    "admin_" + page,
                    (Action)(() => AdminPanel.Instance!.DebugShow(MadeUpSea.Busy, page)),
                    (Action)(() => AdminPanel.Instance!.Hide())
                )
            ),
            .. Enum.GetValues<CaptainsLedgerWindow.Tab>()
                .Select(static tab =>
                    (
                        $"ledger{(int)tab}",
                        (Action)(() => CaptainsLedgerWindow.Instance!.Open(tab)),
                        (Action)CaptainsLedgerWindow.Instance!.Close
                    )
                ),
        ];
        // Sizes 1280 wide go through all four readers. For others the range from the end yields a
        // single language, so 1920x1080 is done in el alone.
        foreach (var language in size.StartsWith("1280", StringComparison.Ordinal) ? readers : readers[^1..])
        {
            // Set before the windows open, because the poster builds its name from the size and
            // the current language when it is opened. Each round thus has a new name, and the
            // poster appears again.
            L10n.Speak(language);
            foreach (var (name, open, close) in windows)
            {
                // Each entry brings its own way to open and close, and the next window relies on
                // this one being closed. The chart uses one toggle for both, so it must be closed
                // when its turn comes.
                open();
                yield return Wait.For(Snap($"{name}_{size}_{language}", 0.6));
                // Searched while the window is still open, so that the lines found belong to the
                // picture just saved.
                foreach (var text in SmallPrint.Find())
                    Log.Info($"Can't be read: {name}_{size}_{language}: {text}");
                close();
            }
            if (MobileControls.Active)
                yield return Wait.For(OpenChat($"{size}_{language}"));
        }

        (string, Action, Action) GuildTab(int tab) =>
            (
                $"guild{tab}",
                () =>
                {
                    // The made-up islands and guilds are put in before the tab is chosen, so that
                    // the tab has something to show.
                    GuildIslands.Instance!.Hear(MadeUpIslands.Around(default));
                    guild.DebugShow(MadeUpGuilds.Grown, MadeUpGuilds.List);
                    guild.DebugTab(tab, 0);
                },
                guild.Close
            );
    }

    /// On a phone it shares the left side with plates and buttons.
    IEnumerator<Wait> OpenChat(string size)
    {
        // Toggled once before and once after the picture, so the chat ends as it began. It is
        // expected to be collapsed at the start.
        ChatHud.Instance.OrNull()?.ToggleCollapsed();
        yield return Wait.For(Snap("chat_" + size, 0.8));
        ChatHud.Instance.OrNull()?.ToggleCollapsed();
    }

    /// The next waters' name stands over the buoys, and the chart beside it.
    IEnumerator<Wait> Border(string size)
    {
        foreach (var north in (float[])[60, 200])
        {
            GoTo("emerald", new(545, 0, north));
            yield return Wait.For(Snap($"border{north}_{size}", 5));
        }
    }

    /// The tavern calls, and the captain is about to leave the sea. Then he looks into a menu.
    IEnumerator<Wait> Berth(string size, ActionBarHud bar)
    {
        // The guns must be silent, or she would stay in combat and the wait below would only run
        // out.
        Battery.AutoAttack = false;
        Motor.DevTeleport(TavernCatalog.BerthPos with { Y = 0.3f }, Quaternion.Identity);
        yield return Wait.ForReal(2.5);
        yield return MapTravel.Patiently(() => !Hull.InCombat, CombatLasts);
        SeaCommandPanel.RequestLeave();
        // Waits for the countdown to start, so that it stands in the same picture as the toast.
        yield return MapTravel.Patiently(static () => SeaCommandPanel.LeaveSecondsLeft > 0, 5);
        ShipLoadout.Toast("No target in range", false);
        yield return Wait.For(Snap("berth_" + size, 0.4));
        // A second request takes the first one back. It is sent only while the countdown runs,
        // since otherwise it would start a new one and the ship would leave in the middle of the
        // tour.
        if (SeaCommandPanel.LeaveSecondsLeft > 0)
            SeaCommandPanel.RequestLeave();
        bar.DebugActivate(Ammunition);
        yield return Wait.For(Snap("berth_menu_" + size, 0.5));
        bar.DebugActivate(Ammunition);
    }

    protected override string PictureName(string name) => name + ".png";

    /// One of a name is shown once.
    static EventNotice Poster(string name) =>
        new()
        {
            kind = "poster",
            eventId = "raider_armada",
            instanceId = name,
            name = "Raider Armada",
            text = LongNews,
            secondsLeft = 86_400,
        };

    /// As long as they get.
    static EventNotice WithNews(EventNotice of)
    {
        // Writing and reading back makes a copy, so the long text doesn't end up in the notice the
        // event display holds.
        var news = Json.Read<EventNotice>(Json.Write(of))!;
        news.text = LongNews;
        return news;
    }

    /// <summary>
    /// The pattern rules out null and sunk, the second test an object already destroyed. If either
    /// fails, the nearest hostile ship is looked up and stored, which may again be none.
    /// </summary>
    ShipHullHealth? Foe() => foe is { IsSunk: false } && foe ? foe : foe = Nearest(IsHostile);

    /// Both are whole enough to go on, both hit, somebody speaks, and the bar says something.
    IEnumerator<Wait> Fight()
    {
        // Set anew for each language, so that damage from earlier fights doesn't add up and sink
        // her during the tour.
        Hull.DevSetHullServerRpc(Hurt);
        if (Foe() is not { } target)
            yield break;
        SailBeside(target.Get<NpcIdentity>()!, Apart);
        Targeting.SetManual(target);
        Battery.AutoAttack = true;
        ChatHud.Instance.OrNull()?.Send("Two sails to the north, and one of them burns!");
        yield return Wait.ForReal(2.2);
        // Comes after the long wait and just before the picture, so that it is still on screen
        // when the caller takes it.
        ShipLoadout.Toast("Removed from the item bar", true);
        // A notice without an instance is left alone, and if there was none the event display
        // stays as it is.
        if (EventHud.LastNotice is { instanceId.Length: > 0 } last)
            EventHud.Hear(WithNews(last));
        // The target is left out because she is already in the fight. Up to four others only have
        // their positions reported as the source of a hit, without a shot being fired.
        foreach (var other in Afloat().Where(npc => npc.Get<ShipHullHealth>() != target).Take(Attackers))
            TargetPlates.ReportHit(other.Position);
        yield return Wait.ForReal(0.3);
    }
}
