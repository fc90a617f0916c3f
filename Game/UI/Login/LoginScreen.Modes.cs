using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Login;

/// Signing in or enlisting: what each shows, and how the keyboard leads through it.
public sealed partial class LoginScreen
{
    // csharpier-ignore
    static readonly (string Word, Colour Colour)[] tiers =
    [
        ("",          Muted),
        ("Leaky",     new(0.85f, 0.35f, 0.28f)),
        ("Seaworthy", new(0.93f, 0.62f, 0.25f)),
        ("Sturdy",    new(0.91f, 0.78f, 0.35f)),
        ("Ironclad",  new(0.55f, 0.88f, 0.55f)),
    ];

    static readonly Colour unlit = Colour.White.Faded(0.12f);

    void SetMode(Mode to, bool atOnce = false)
    {
        mode = to;
        var enlists = to == Mode.Register;
        (title.Text, subtitle.Text, submitLabel.Text) = enlists
            ? ("Join the Fleet", "Enlist a new captain in the Rozevur Araza", "Enlist")
            : ("Welcome back, Captain", "Sign in to take the helm", "Set Sail");
        confirm.Object.Active = strengthRow.Active = enlists;
        rememberRow.Active = !enlists;
        (signInTab.Colour, enlistTab.Colour) = enlists ? (Muted, GoldHi) : (GoldHi, Muted);
        ClearErrors();
        SetStatus("", Muted);
        confirm.Input.Text = "";
        ShowName();
        ShowMemory();
        ShowStrength();
        Arrange();
        Slide(enlists ? 120 : -120, enlists ? 820 : 750, atOnce);
        Focus(enlists || account.Input.Text.Length == 0 ? account : password);
    }

    /// What stands below the fields. The status has room for two short lines, and takes more for a long refusal.
    void Arrange()
    {
        var (top, button) = mode == Mode.Register ? (-544, -630) : (-478, -564);
        var height = StatusHeight + statusGrowth;
        status.Rect.Size = status.Rect.Size with { Y = height };
        LoginParts.Top(status.Rect, top - height / 2);
        LoginParts.Top(submit.Rect, button - statusGrowth);
    }

    /// Who enlists is not the captain of last time, whose name waits for him when he signs in.
    void ShowName()
    {
        var (typed, known) = (account.Input.Text, LoginSession.RememberedAccount);
        if (mode == Mode.Register && typed == known)
            account.Input.Text = "";
        else if (mode == Mode.SignIn && typed.Length == 0)
            account.Input.Text = known;
    }

    /// Whether the button alone signs this captain in.
    bool IsRemembered =>
        mode == Mode.SignIn
        && remember.IsOn
        && account.Input.Text.Trim().Equals(LoginSession.RememberedAccount, StringComparison.OrdinalIgnoreCase)
        && LoginSession.HasRememberToken;

    /// Says so, and takes it back.
    void ShowMemory()
    {
        const string invitation = "Remembered: press Set Sail.";
        var isRemembered = IsRemembered;
        password.Hint.Text = isRemembered ? "Remembered on this device" : "Password";
        if (isRemembered)
            SetStatus(invitation, Muted);
        else if (status.Text == invitation)
            SetStatus("", Muted);
    }

    void ClearErrors()
    {
        account.ClearError();
        password.ClearError();
        confirm.ClearError();
    }

    /// With the touch layout the player chooses his field himself: a keyboard over half the screen is no greeting.
    static void Focus(LoginField field)
    {
        if (field.Object.IsActive && !MobileControls.Active)
            field.Input.Activate();
    }

    void HandleKeys()
    {
        if (isBusy || SettingsWindow.IsOpen)
            return;
        var isEnter = Input.WasPressed(Key.Enter) || Input.WasPressed(Key.NumpadEnter);
        if (credits.Alpha > 0.5f)
        {
            if (isEnter || Input.WasPressed(Key.Escape))
                HideCredits();
        }
        else if (isEnter)
            OnSubmit();
        else if (Input.WasPressed(Key.Tab) && !Interface.IsTyping)
            Focus(account);
    }

    void Step(int by)
    {
        if (isBusy)
            return;
        LoginField[] fields = mode == Mode.Register ? [account, password, confirm] : [account, password];
        var now = Array.FindIndex(fields, field => field.Input.IsFocused);
        Focus(fields[(now + by + fields.Length) % fields.Length]);
    }

    void ShowStrength()
    {
        var tier = LocalAccountStore.PasswordStrength(password.Input.Text);
        var (word, colour) = tiers[tier];
        for (var i = 0; i < pips.Length; i++)
            pips[i].Colour = i < tier ? colour : unlit;
        (strengthLabel.Text, strengthLabel.Colour) = (password.Input.Text.Length == 0 ? "Hull strength" : word, colour);
    }
}
