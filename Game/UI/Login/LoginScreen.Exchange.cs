/*
 * Sends sign-ins, enlistments and remembered devices to the profile service and turns the replies
 * into what the screen shows. OnSubmit checks the input and picks the op, Ask starts Exchange, and
 * Exchange hands the reply to Welcome or Explain. Welcome stores session and token before Succeed
 * plays the farewell and reports through signedIn. isBusy covers the wait for a reply and later
 * the farewell, so a second press does nothing. WatchRealm loops beside this and keeps the realm
 * line up to date.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Login;

/// What happens when the captain presses the button.
public sealed partial class LoginScreen
{
    const int TimeoutMs = 6000;
    const string NoAnswer = "The harbour office did not answer.";

    /// Who presses the button again because the answer got lost is not told that his own name is taken.
    readonly string enlisting = Guid.NewGuid().ToString("N");

    void OnSubmit()
    {
        if (isBusy)
            return;
        ClearErrors();
        // The name loses spaces at its ends, the password does not, as they may be part of it.
        var (name, pass) = (account.Input.Text.Trim(), password.Input.Text);
        if (mode == Mode.Register)
        {
            // The first check that fails ends the attempt, so only one field is marked and nothing
            // is sent.
            if (LocalAccountStore.ValidateName(name) is { } badName)
                Fail(badName, account);
            else if (LocalAccountStore.ValidatePassword(pass) is { } badPass)
                Fail(badPass, password);
            else if (pass != confirm.Input.Text)
                Fail("The passwords don't match.", confirm);
            else
                Ask("register", name, pass, keeps: true);
            return;
        }
        // An empty password counts as "use the token" only for the remembered captain. For others
        // it goes out as an ordinary login and the service answers it.
        if (pass.Length == 0 && IsRemembered)
            Ask("resume", name, "", keeps: true);
        else
            Ask("login", name, pass, remember.IsOn);
    }

    void Ask(string op, string name, string pass, bool keeps) => Guard.Watch(Exchange(op, name, pass, keeps), "Signing in");

    async Task Exchange(string op, string name, string pass, bool keeps)
    {
        SetBusy(true);
        SetStatus(op == "register" ? "Signing the articles…" : "Checking the crew roll…", Muted);
        var reply = await ProfileClient.Send(
            new ProfileRequest
            {
                op = op,
                user = name,
                pass = pass,
                remember = keeps,
                device = LoginSession.DeviceId,
                rememberToken = op == "resume" ? LoginSession.RememberToken : "",
                order = op == "register" ? enlisting : "",
            },
            TimeoutMs
        );
        // The screen may have been destroyed during the wait; its labels and buttons must not be
        // touched then.
        if (!this)
            return;
        SetBusy(false);
        // A token has to bring back the captain whose name is remembered, whatever the case of its
        // letters. An answer for another name is turned into a refusal here, before Welcome could
        // store that session.
        if (reply.ok && op == "resume" && !reply.name.Equals(LoginSession.RememberedAccount, StringComparison.OrdinalIgnoreCase))
            reply = new ProfileResponse { error = "Please sign in again." };
        if (reply.ok)
            Welcome(op, reply, keeps);
        else
            Explain(op, reply);
    }

    void SetBusy(bool busy) => submit.IsInteractive = !(isBusy = busy);

    void Welcome(string op, ProfileResponse reply, bool keeps)
    {
        if (op == "register")
            PlayerShipChoice.Christen(reply.name);
        ClientSession.Set(reply);
        RealmCatalog.LastRejection = null;
        // The old token goes before the new one is stored below; the other way round, Forget would
        // wipe the new one. Enlisting drops it too, since it belongs to another captain.
        if (!keeps || op == "register")
            Forget();
        if (keeps && reply.rememberToken.Length > 0)
            LoginSession.StoreRememberToken(reply.rememberToken);
        SetStatus(
            op == "register"
                ? $"Welcome aboard, Captain {AsIs.Wrap(reply.name)}! Your number is {reply.uid}."
                : $"Fair winds, Captain {AsIs.Wrap(reply.name)}.",
            GoodGreen
        );
        StartRoutine(Succeed(reply.name, keeps));
    }

    /// A token of the captain who used this device before signs nobody in any more.
    static void Forget()
    {
        if (LoginSession.RememberToken is not { Length: > 0 } old)
            return;
        // Emptied on the device first, so it is gone here even if the request gets no answer.
        LoginSession.StoreRememberToken("");
        Guard.Watch(ProfileClient.Send(new ProfileRequest { op = "forget", rememberToken = old }, TimeoutMs), "Forgetting a device");
    }

    void Explain(string op, ProfileResponse reply)
    {
        var message = reply.error.Length > 0 ? reply.error : NoAnswer;
        Log.Info($"Not signed in: {message}");
        // Only silence moves the catalog on; a server that answered with a refusal stays selected.
        if (reply.IsUnanswered)
            RealmCatalog.TryNext();
        // The token is dropped only on a real refusal. After silence, or when the reply asks for a
        // retry, it stays for the next press. ShowMemory runs before Fail because it may empty the
        // status line that Fail then fills.
        if (op == "resume" && !reply.IsUnanswered && !reply.retry)
        {
            LoginSession.StoreRememberToken("");
            ShowMemory();
            Fail(message, password);
            return;
        }
        // The wording picks the field, and "password" is tested first: a message with both "name"
        // and "password" marks the password.
        if (message.Contains("password", StringComparison.Ordinal))
        {
            // Emptied before Fail, since a change of the text takes away the mark that Fail sets.
            password.Input.Text = "";
            Fail(message, password);
        }
        else if (message.Contains("roll") || message.Contains("name") || message.Contains("captain"))
            Fail(message, account);
        else
        {
            Fail(message, null);
            Focus(account.Input.Text.Length > 0 ? password : account); // typing goes on, and opens no window
        }
    }

    void Fail(string message, LoginField? field)
    {
        SetStatus(Refusals.ForPlayers(message), ErrorRed);
        if (field != null)
        {
            Focus(field);
            field.Refuse();
        }
        StartRoutine(Shake(14, 0.38f));
    }

    IEnumerator<Wait> Succeed(string name, bool keeps)
    {
        // Not released again: the screen is on its way out and must take no more presses.
        SetBusy(true);
        submitLabel.Text = "Hoisting sails…";
        if (LoginChrome.Cfg?.successSting is { Length: > 0 } sting)
        {
            effects.Clip = GameRes.Load<AudioClip>(sting);
            effects.Volume = GameSettings.EffectsGain * 0.8f;
            effects.Play();
        }
        LoginSession.SignIn(name, keeps);
        sparks.Burst(submit.Rect, 36);
        // Half a sine wave: the flash climbs from 0 to 0.14 at the middle and is back at 0 at the
        // end.
        yield return Tween.Over(0.25f, t => flash.Alpha = 0.14f * MathF.Sin(MathF.PI * t));
        yield return Wait.ForReal(0.55);
        yield return Tween.Over(0.6f, t =>
        {
            panelGroup.Alpha = logo.Alpha = 1 - t;
            logo.Rect.Scale = new Vector2(1 + 0.04f * t);
            music.Volume = Loudness * float.Lerp(1, AfterSignIn, t);
        });
        // From here on canvas tests false, which ends WatchRealm and tells FollowSettings to use
        // the lower volume. The caller hears of the login last, when nothing of the screen is
        // left.
        canvas.Object.Destroy();
        Enabled = false;
        signedIn(name);
    }

    IEnumerator<Wait> WatchRealm()
    {
        while (true)
        {
            var realm = RealmCatalog.Selected;
            // A server on this computer is probed by its port every 3 seconds; any other realm is
            // asked through the profile service every 10.
            var isLocal = realm.host is "127.0.0.1" or "localhost";
            var isUp = isLocal && RealmStatus.IsLocalServerUp(RealmStatus.FirstPort + realm.portOffset);
            if (!isLocal)
            {
                var asking = ProfileClient.Send(new ProfileRequest { op = "realms" }, 2500);
                yield return Wait.For(asking);
                isUp = asking.Result.ok;
            }
            // The canvas may have gone while the answer was awaited, and the label with it.
            if (!canvas)
                yield break;
            // Each text opens a colour tag that the line below closes. A local realm that is down
            // is not called offline but gets a wording of its own.
            var state =
                isUp ? "<color=#8CEB9E>● Online"
                : isLocal ? "<color=#E8A06A>● Local harbor"
                : "<color=#E86A5A>● Offline";
            realmStatus.Text = $"Realm <color=#E8B84A>{realm.name}</color>  ·  {state}</color>";
            yield return Wait.ForReal(isLocal ? 3 : 10);
        }
    }
}
