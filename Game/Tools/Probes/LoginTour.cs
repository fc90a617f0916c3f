/*
 * Walks the login screen as a captain would and takes pictures on the way. Play goes through the
 * tabs in a fixed order: sign-in, a filled but unsent enlistment, a sign-in under an unlikely
 * name, the credits, and last a submitted enlistment. The short waits between steps give the
 * screen time to change before the next click or picture. Click and Fill reach controls through
 * Find, which throws when one is missing, so a renamed control stops the tour with its name in the
 * message.
 */
using System.Security.Cryptography;

namespace Harrowdeep.Tools.Probes;

/// Photographs the login screen's modes, a refusal and a real enlistment.
public sealed class LoginTour : Probe
{
    const string WrongPassword = "zirk";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(5);
        yield return Wait.For(Snap("login_signin"));

        var password = NewPassword();
        Click("Tab_Enlist");
        yield return Wait.ForReal(0.5);
        Fill("Admiral_Rook", password);
        yield return Wait.ForReal(0.4);
        yield return Wait.For(Snap("login_register"));

        Click("Tab_Sign In");
        yield return Wait.ForReal(0.3);
        Fill("Ghost_Ship", WrongPassword);
        Click("Submit");
        yield return Wait.ForReal(0.6);
        yield return Wait.For(Snap("login_error"));

        Click("Credits");
        yield return Wait.ForReal(0.6);
        yield return Wait.For(Snap("login_credits"));
        // Press and release go in as a pair, so that Escape does not stay held for the steps that
        // follow.
        Input.Inject(new InputEvent(InputKind.KeyDown, Key: Key.Escape));
        Input.Inject(new InputEvent(InputKind.KeyUp, Key: Key.Escape));
        yield return Wait.ForReal(0.4);

        yield return Wait.For(Enlist());
        yield return Wait.ForReal(0.35);
        yield return Wait.For(Snap("login_success"));
        yield return Wait.ForReal(2.6);
        yield return Wait.For(Snap("ship_select_after_login"));
        Finish(true, Folder);
    }

    /// A captain nobody has heard of.
    internal static IEnumerator<Wait> Enlist()
    {
        Click("Tab_Enlist");
        yield return Wait.ForReal(0.5);
        Fill($"Capt_{Clock.Utc:HHmmss}", NewPassword());
        Click("Submit");
    }

    /// <summary>
    /// Four fixed characters bring upper case, lower case, a digit and a sign; eight random bytes
    /// add 16 hex digits, which makes 20 characters.
    /// </summary>
    static string NewPassword() => "Aa1!" + Convert.ToHexString(RandomNumberGenerator.GetBytes(8));

    static void Click(string control) => Interface.Click(Find(control));

    static void Fill(string name, string password)
    {
        Find("Captain name").Get<InputField>()!.Text = name;
        Find("Password").Get<InputField>()!.Text = password;
        // Looked up without the throwing Find, because a form without this field is no error here.
        if (Interface.Find("LoginCanvas//Confirm password") is { } confirm)
            confirm.Get<InputField>()!.Text = password;
    }

    static SceneObject Find(string control) =>
        Interface.Find("LoginCanvas//" + control) ?? throw new InvalidOperationException($"The login screen shows no \"{control}\"");
}
