/*
 * Checks that a captain's settings follow her between two simulated machines through a copy kept
 * by an office on the local machine. A typical test signs in, changes settings, waits with
 * UntilCopyHas, moves on with Use and signs in again. The office answers in wall-clock time while
 * the game runs on stage frames, so waiting goes through Until. Headless mode, command line,
 * session and CloudSettings are static, which is why Dispose has to clean up after each test.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.Tests.Game.Profiles;
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tests.Game.UI;

/// Captains who sign in on two machines, with a harbour office that keeps their settings.
[Collection("Engine")]
public sealed class CloudSettingsTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Harbour harbour = new();
    readonly Player here = new(),
        there = new();
    readonly Stage stage;
    readonly string anne,
        bart;

    public CloudSettingsTests()
    {
        App.Headless = true;
        stage = new Stage();
        (anne, bart) = (harbour.Register("Anne").token, harbour.Register("Bart").token);
        CloudSettings.Connect();
        Use(here);
    }

    [Fact]
    public void A_captain_finds_her_settings_on_another_machine_and_none_is_lost_on_the_way_back()
    {
        SignIn(anne);
        SettingsStore.SetInt("Harrowdeep.Realm", 3);
        SettingsStore.SetString("Harrowdeep.Hud.chat", "12,-40");
        KeyBindings.Set(Bind.Fire, Key.M);
        GameSettings.EffectsVolume = 0.5f;
        UntilCopyHas(anne, "0.5");
        // The realm was set before the volume, so once 0.5 has arrived its absence means it was
        // left out, not that it is late.
        Assert.DoesNotContain("Realm", Copy(anne));

        Use(there);
        SignIn(anne);
        Assert.Equal((0.5f, Key.M, Key.F), (GameSettings.EffectsVolume, KeyBindings.Get(Bind.Fire), KeyBindings.Get(Bind.SeaChart)));
        // This machine never had a chat to move, yet its next letter must not lose its place.
        GameSettings.MusicOn = false;
        UntilCopyHas(anne, "musicOn");
        Assert.Contains("12,-40", Copy(anne));

        Use(here);
        SignIn(anne);
        Assert.False(GameSettings.MusicOn);
    }

    [Fact]
    public void Defaults_restored_on_one_machine_are_not_undone_by_the_other()
    {
        SignIn(anne);
        (GameSettings.UiScale, GameSettings.EffectsVolume) = (1.3f, 0.5f);
        UntilCopyHas(anne, "1.3");
        Use(there);
        SignIn(anne);
        GameSettings.ResetAll(GameSettings.GraphicsKeys);
        Until(() => !Copy(anne).Contains("1.3"), "The defaults are not in the captain's copy.");

        Use(here);
        // Chosen before she signs in: her latest word.
        GameSettings.Birds = false;
        SignIn(anne);
        // This machine had stored 1.3, so the usual scale comes from the reset made on the other
        // one. The volume isn't among the graphics keys and keeps 0.5, and the choice about birds,
        // made before signing in, beats the copy.
        Assert.Equal((HudCanvas.UsualScale, 0.5f, false), (GameSettings.UiScale, GameSettings.EffectsVolume, GameSettings.Birds));
        UntilCopyHas(anne, "birds");
    }

    [Fact]
    public void What_she_changes_while_the_office_is_closed_outlives_a_quit_and_is_sent_later()
    {
        SignIn(anne);
        GameSettings.EffectsVolume = 0.5f;
        UntilCopyHas(anne, "0.5");
        LoseTheWay();
        GameSettings.EffectsVolume = 0.8f;
        Until(() => stage.Said.Contains("Settings: save failed"), "The letter came through a closed door.");

        Use(here);
        // The copy still holds 0.5 at this point, so 0.8 can only come from what the machine
        // itself kept.
        SignIn(anne);
        Assert.Equal(0.8f, GameSettings.EffectsVolume);
        UntilCopyHas(anne, "0.8");
    }

    [Fact]
    public void Nothing_is_sent_before_the_copy_was_read()
    {
        SignIn(anne);
        GameSettings.EffectsVolume = 0.5f;
        UntilCopyHas(anne, "0.5");

        Use(there);
        // Has to follow Use, which ends by restoring the office's address. SignIn then returns on
        // the report that loading failed.
        LoseTheWay();
        SignIn(anne);
        GameSettings.MusicOn = false;
        FindTheWay();
        UntilCopyHas(anne, "musicOn");
        // A letter written without reading the copy would know only about the music; 0.5 still
        // being there shows that both were joined.
        Assert.Contains("0.5", Copy(anne));
        Assert.Equal((0.5f, false), (GameSettings.EffectsVolume, GameSettings.MusicOn));
    }

    [Fact]
    public void The_last_change_of_one_captain_never_reaches_the_next_ones_copy()
    {
        SignIn(bart);
        GameSettings.EffectsVolume = 0.25f;
        UntilCopyHas(bart, "0.25");
        SignIn(anne);
        GameSettings.EffectsVolume = 0.75f;
        // No frame runs between the change and this sign-in, so 0.75 is still pending when the
        // captain changes. It must be in Anne's copy by the time Bart's settings have been
        // answered.
        SignIn(bart);
        Assert.Equal(0.25f, GameSettings.EffectsVolume);
        Assert.Contains("0.75", Copy(anne));
        Assert.Contains("0.25", Copy(bart));
    }

    [Fact]
    public void What_is_changed_after_a_captain_has_signed_out_belongs_to_the_next_one()
    {
        SignIn(bart);
        GameSettings.MusicOn = true;
        UntilCopyHas(bart, "musicOn");
        SignIn(anne);
        GameSettings.EffectsVolume = 0.75f;
        // Signs out with 0.75 still unsent; it must nevertheless reach Anne's copy.
        ClientSession.Clear();
        UntilCopyHas(anne, "0.75");
        var hers = Copy(anne);
        GameSettings.MusicOn = false;
        // Five seconds of game time without a captain, in which the music change could wrongly go
        // to Anne; her copy is compared at the end.
        stage.Frames(50, 0.1);
        SignIn(bart);
        Assert.False(GameSettings.MusicOn);
        UntilCopyHas(bart, "musicOn");
        Assert.DoesNotContain("0.75", Copy(bart));
        Assert.Equal(hers, Copy(anne));
    }

    [Fact]
    public void A_new_captains_ship_bears_her_own_name_unless_she_has_just_given_another()
    {
        SignIn(bart);
        PlayerShipChoice.ShipName = "Bart's Revenge";
        UntilCopyHas(bart, "Revenge");
        // The machine still bears Bart's ship name and Anne has never given one, so the name is
        // taken from her session.
        SignIn(anne);
        Assert.Equal("Anne", PlayerShipChoice.ShipName);
        UntilCopyHas(anne, "Anne");
        SignIn(bart);
        Assert.Equal("Bart's Revenge", PlayerShipChoice.ShipName);

        Use(there);
        PlayerShipChoice.ShipName = "Dawn";
        SignIn(harbour.Register("Cora").token);
        Assert.Equal("Dawn", PlayerShipChoice.ShipName);
    }

    [Fact]
    public void Menus_that_were_put_back_while_signed_out_stay_there()
    {
        SignIn(anne);
        SettingsStore.SetString("Harrowdeep.Hud.old_panel", "12,-40");
        UntilCopyHas(anne, "old_panel");
        Use(there);
        // This machine never stored old_panel, so the reset itself has to be remembered and
        // applied to the copy at sign-in.
        HudLayout.ResetAll();
        SignIn(anne);
        Until(() => !Copy(anne).Contains("old_panel"), "The panel is back where it was.");
    }

    /// A reset before she enlisted counts once, not again each time she comes back to this machine.
    [Fact]
    public void Menus_that_a_new_captain_moves_elsewhere_later_stay_where_she_put_them()
    {
        HudLayout.ResetAll();
        SignIn(anne);
        GameSettings.EffectsVolume = 0.5f;
        UntilCopyHas(anne, "0.5");
        Use(there);
        SignIn(anne);
        SettingsStore.SetString("Harrowdeep.Hud.chat", "12,-40");
        UntilCopyHas(anne, "12,-40");
        Use(here);
        SignIn(anne);
        Assert.Equal(new Vector2(12, -40), HudLayout.Offset("chat"));
    }

    public void Dispose()
    {
        CloudSettings.Disconnect();
        ClientSession.Clear();
        stage.Dispose();
        there.Dispose();
        here.Dispose();
        harbour.Dispose();
        App.Headless = wasHeadless;
    }

    /// Sits down at a machine and starts the game.
    void Use(Player machine)
    {
        // Starts can take command-line options of its own, so the office's address is set last.
        // Forget comes between, so that nothing CloudSettings held from the previous machine is
        // carried over.
        machine.Starts();
        CloudSettings.Forget();
        FindTheWay();
    }

    void FindTheWay() => CommandLine.Replace(["--profile", $"127.0.0.1:{harbour.Office.Port}"]);

    static void LoseTheWay() => CommandLine.Replace(["--profile", "127.0.0.1:1"]);

    /// Until the copy has been read, or could not be.
    void SignIn(string token)
    {
        // The log keeps growing, so only a count above the earlier one proves a new answer: with
        // one such line from the first sign-in, the second waits for two.
        var before = Answers();
        var (uid, name) = token == anne ? ("QV-1", "Anne") : ("QV-2", "Bart");
        ClientSession.Set(
            new ProfileResponse
            {
                ok = true,
                token = token,
                uid = uid,
                name = name,
            }
        );
        Until(() => Answers() > before, "No word about the settings.");

        // The "and" binds tighter than the "or": a line counts if it speaks of this captain, or if
        // it reports a failed load.
        int Answers() =>
            stage
                .Said.Split('\n')
                .Count(static line =>
                    line.StartsWith("Settings: ") && line.Contains("this captain") || line.StartsWith("Settings: could not load")
                );
    }

    /// And the client knows it.
    void UntilCopyHas(string token, string what) =>
        Until(() => Copy(token).Contains(what) && !UnsentSettings.Any, $"No {what} in the captain's copy.");

    /// Game time runs quickly; the office's answers take theirs.
    void Until(Func<bool> isTrue, string otherwise)
    {
        // At most 2000 rounds, each 0.1 s of game time and a pause of 5 ms: 200 s for the game,
        // some 10 s or more for the office.
        for (var i = 0; i < 2000 && !isTrue(); i++)
        {
            stage.Frames(1, 0.1);
            Thread.Sleep(5);
        }
        Assert.True(isTrue(), otherwise);
    }

    string Copy(string token) => harbour.Ask(new() { op = "settings_load", token = token }).state;
}
