using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.KeyArt;
using Harrowdeep.UI.Login;

namespace Harrowdeep.Tests.Game.UI;

/// The way from the title to the sea, and back for the next captain.
[Collection("Engine")]
public sealed class FrontEndTests : IDisposable
{
    readonly Player player = new();
    readonly Sheet sheet = new();

    public FrontEndTests() => Scenes.Register("FrontEnd", static () => new SceneObject("FrontEnd").Add<FrontEndStub>());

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
    public void What_the_opening_has_prepared_is_the_picture_behind_the_login_screen()
    {
        LoginKeyArt.Rehearse(null);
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
        var shown = Interface.Find("LoginCanvas") is { } login ? TextsBelow(login) : TextsBelow(Interface.Find("FrontEndCanvas//Refusal")!);
        Assert.DoesNotContain(sent, shown);
        Assert.Contains(shown, static text => text.EndsWith("again.") || text.EndsWith("in a minute.") || text.EndsWith("who run it."));
        Assert.Equal("Wrong password.", Refusals.ForPlayers("Wrong password."));
    }

    public void Dispose()
    {
        RealmCatalog.LastRejection = null;
        LoginSession.SignOut();
        ClientSession.Clear();
        sheet.Dispose();
        player.Dispose();
    }

    string Hint => On("Password").Get<InputField>()!.Hint!.Text;

    void Open()
    {
        Scenes.Load("FrontEnd");
        sheet.Frame();
        sheet.Frame();
    }

    static SceneObject On(string name) => Interface.Find("LoginCanvas//" + name)!;

    static List<string> TextsBelow(SceneObject at) => [.. at.AllBelow<Label>().Select(static label => label.Text)];
}
