/*
 * Plays the path from the login screen over the front end to setting sail, mostly by pressing the
 * interface's own controls. Open loads the registered FrontEnd scene and On finds a control of the
 * login canvas; Realms restarts the game with a list of realms and comes before Open, so that the
 * screen is built from that list. Which canvas appears depends on LoginSession, so tests that want
 * the front end sign in first. Sessions and realm catalogue are static and are cleared in Dispose.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.Tests.Game.Profiles;
using Harrowdeep.UI;
using Harrowdeep.UI.KeyArt;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tests.Game.UI;

/// The way from the title to the sea, and back for the next captain.
[Collection("Engine")]
public sealed class FrontEndTests : IDisposable
{
    readonly Player player = new();
    readonly Sheet sheet = new();

    public FrontEndTests()
    {
        // Scenes are loaded by name; Ocean does nothing here, so setting sail ends at the load.
        Scenes.Register("FrontEnd", static () => new SceneObject("FrontEnd").Add<FrontEndStub>());
        Scenes.Register(GameScenes.Ocean, static () => { });
    }

    [Fact]
    public void A_captain_goes_back_to_the_login_screen_and_takes_his_session_along()
    {
        ClientSession.Set(
            new ProfileResponse
            {
                ok = true,
                token = "secret",
                uid = "QV-100001",
                name = "Anna",
            }
        );
        // Both sessions are filled, the one with the office's token and the one of the login
        // screen, because returning to login has to end both.
        LoginSession.SignIn("Anna", remember: false);
        Open();
        Assert.Null(Interface.Find("LoginCanvas"));
        Interface.Click(Interface.Find("FrontEndCanvas//Return to login")!);
        sheet.Frame();
        sheet.Frame();
        Assert.NotNull(Interface.Find("LoginCanvas//Submit"));
        Assert.Null(Interface.Find("FrontEndCanvas"));
        Assert.Equal((false, false), (LoginSession.IsSignedIn, ClientSession.HasToken));
    }

    [Fact]
    public void Only_the_remembered_captain_reads_that_he_needs_no_password()
    {
        LoginSession.SignIn("Anna", remember: true);
        LoginSession.SignOut();
        LoginSession.StoreRememberToken("token");
        Open();
        // The hint needs the remembered name and the ticked toggle together: clearing the tick or
        // typing another name brings Password back.
        var (name, remember) = (On("Captain name").Get<InputField>()!, On("Toggle").Get<Toggle>()!);
        Assert.Equal("Remembered on this device", Hint);
        remember.Click();
        Assert.Equal("Password", Hint);
        remember.Click();
        Assert.Equal("Remembered on this device", Hint);
        name.Text = "Berta";
        Assert.Equal("Password", Hint);
    }

    [Fact]
    public void Who_types_his_name_while_the_login_screen_comes_up_types_it_whole()
    {
        const string name = "Anna_Bonny";
        Open();
        foreach (var letter in name)
        {
            // Half a second per letter spreads the ten letters over 5 s, so a change of focus
            // while the screen comes up would send some to the password.
            sheet.Type($"{letter}");
            sheet.Frame(0.5);
        }
        Assert.Equal((name, ""), (On("Captain name").Get<InputField>()!.Text, On("Password").Get<InputField>()!.Text));
    }

    [Fact]
    public void What_the_opening_has_prepared_is_the_picture_behind_the_login_screen()
    {
        LoginKeyArt.Rehearse(null);
        // Rehearsing leaves one picture among the kept scene objects, not yet live. Open has to
        // take up this very object instead of building a second.
        var prepared = Assert.Single(Scenes.Kept.Select(static kept => kept.Get<LoginKeyArt>()).OfType<LoginKeyArt>());
        Assert.False(prepared.IsLive);
        Open();
        Assert.True(prepared.IsLive);
        Assert.Same(prepared, Assert.Single(Live.All<LoginKeyArt>().ToArray()));
        Assert.Same(prepared.Camera, Camera.Main);
    }

    [Theory]
    [InlineData("forbidden")]
    [InlineData("server error")]
    [InlineData("invalid session")]
    [InlineData("still docked at emerald")]
    [InlineData("something new that nobody thought of")]
    [InlineData("The harbour office is closed (profile service offline).")]
    [InlineData("The harbour office is closed (ConnectionRefused).")]
    [InlineData("The sea server's certificate can't be used: the PEM is empty")]
    public void Players_read_what_they_can_do(string sent)
    {
        RealmCatalog.LastRejection = sent;
        LoginSession.SignIn("Anna", remember: false);
        Open();
        // A refusal may leave the captain at the login screen or at the front end, so the text is
        // looked for in whichever is there.
        var shown = Interface.Find("LoginCanvas") is { } login ? TextsBelow(login) : TextsBelow(Interface.Find("FrontEndCanvas//Refusal")!);
        Assert.DoesNotContain(sent, shown);
        Assert.Contains(shown, static text => text.EndsWith("again.") || text.EndsWith("in a minute.") || text.EndsWith("who run it."));
        Assert.Equal("Wrong password.", Refusals.ForPlayers("Wrong password."));
        // Tests run from source, where no start brings another version.
        Assert.EndsWith("Everybody needs the same one.", Refusals.ForPlayers("unknown op"));
    }

    [Fact]
    public void The_greeting_follows_a_change_of_language_and_leaves_the_name_alone()
    {
        player.Starts(["--lang", "el"]);
        // Gold is also a word in the dictionary, so a captain of that name shows whether the
        // translator touches names.
        L10n.Use(new() { ["Welcome aboard, {0}"] = "Καλώς ήρθες, {0}", ["Gold"] = "Χρυσός" });
        LoginSession.SignIn("Gold", remember: false);
        Open();
        var greeting = TextsBelow(Interface.Find("FrontEndCanvas")!).First(static text => text.Contains("Gold"));
        Assert.Equal(
            ("Welcome aboard, Gold", "Καλώς ήρθες, Gold"),
            (AsIs.Unwrap(greeting), AsIs.Unwrap(PieceTranslator.Translate(greeting)))
        );
    }

    [Fact]
    public void A_captain_chooses_among_several_realms_and_sets_sail_to_that_one()
    {
        Realms("""{"realms":[{"id":"east"},{"id":"west"},{"id":"north"},{"id":"south"},{"id":"trial","dev":true}]}""");
        LoginSession.SignIn("Anna", remember: false);
        Open();
        Assert.Null(Interface.Find("FrontEndCanvas//Join Local"));
        // The realm called trial is marked dev and must not be offered beside the four others.
        Assert.Null(Interface.Find("FrontEndCanvas//Realm_trial"));
        Interface.Click(Interface.Find("FrontEndCanvas//Realm_west")!);
        sheet.Frame();
        Assert.Equal("west", RealmCatalog.Selected.id);
        Interface.Click(Interface.Find("FrontEndCanvas//Set Sail")!);
        sheet.Frame();
        Assert.False(NetSession.Current.IsListening);
        Assert.Equal(1, SettingsStore.GetInt("Harrowdeep.JoinLocal"));
    }

    [Fact]
    public void Who_cant_reach_the_office_through_one_realm_signs_in_through_the_next()
    {
        const string two = """{"realms":[{"id":"east"},{"id":"west"}]}""";
        // Nothing is expected to answer on port 1, so the sign-in fails at east and moves the
        // selection on to west.
        Realms(two, "--profile-port", "1");
        Open();
        On("Captain name").Get<InputField>()!.Text = "Anna";
        On("Password").Get<InputField>()!.Text = "black pearl";
        Interface.Press(On("Submit"));
        Until(() => RealmCatalog.Selected.id == "west");
        Realms(two);
        Assert.Equal("east", RealmCatalog.Selected.id); // his own line may have been down: he has chosen nothing
    }

    [Fact]
    public void Who_enlists_again_because_the_answer_got_lost_is_welcome()
    {
        using var harbour = new Harbour();
        using var relay = new HoldingRelay(harbour.Office.Port, "register");
        player.Starts("--profile", $"127.0.0.1:{relay.Port}");
        Open();
        Interface.Press(On("Tab_Enlist"));
        On("Captain name").Get<InputField>()!.Text = "Anna";
        On("Password").Get<InputField>()!.Text = On("Confirm password").Get<InputField>()!.Text = "black pearl";
        relay.Hold();
        Interface.Press(On("Submit"));
        Until(() => relay.Waiting == 1);
        relay.LetGo(isLost: true);
        // The button can be pressed again once the client has given up on the lost answer.
        Until(() => On("Submit").Get<Button>()!.IsInteractive);
        Assert.False(ClientSession.HasToken);
        Interface.Press(On("Submit"));
        Until(() => ClientSession.HasToken);
        // The office had already enlisted Anna the first time; the first number shows that the
        // second try met that captain and made no other.
        Assert.Equal("QV-100001", ClientSession.Uid);
    }

    public void Dispose()
    {
        RealmCatalog.Forget();
        RealmCatalog.LastRejection = null;
        LoginSession.SignOut();
        ClientSession.Clear();
        sheet.Dispose();
        player.Dispose();
    }

    string Hint => On("Password").Get<InputField>()!.Hint!.Text;

    /// A start of a game with this list.
    void Realms(string text, params string[] options)
    {
        // The list is written to the player's folder before the start that names it. Forget then
        // drops the catalogue read earlier, so the new list is the one in use.
        var list = Path.Combine(Folders.Persistent, "realms.json");
        File.WriteAllText(list, text);
        player.Starts(["--realms", list, .. options]);
        RealmCatalog.Forget();
    }

    void Open()
    {
        // The scene comes up during the frames that follow, not within Load.
        Scenes.Load("FrontEnd");
        sheet.Frame();
        sheet.Frame();
    }

    void Until(Func<bool> isTrue)
    {
        // Up to 1000 frames with 10 ms between them, so about 10 s at least for answers that come
        // in wall-clock time.
        for (var tries = 0; tries < 1000 && !isTrue(); tries++)
        {
            sheet.Frame();
            Thread.Sleep(10);
        }
        Assert.True(isTrue());
    }

    /// <summary>
    /// A missing control gives null despite the return type; the test then fails where the control
    /// is used.
    /// </summary>
    static SceneObject On(string name) => Interface.Find("LoginCanvas//" + name)!;

    static List<string> TextsBelow(SceneObject at) => [.. at.AllBelow<Label>().Select(static label => label.Text)];
}
