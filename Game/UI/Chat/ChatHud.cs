/*
 * Runs the chat panel from its creation to its end and sends what is typed. OnCreate builds it,
 * listens for changes and messages, and shows the first tab; OnUpdate then follows the reader, the
 * Enter key, the free room, the shake and the fading. Typed text goes from OnEntered through Send
 * to Ask, and is not added to the log here: it appears when the server sends it back. Much of the
 * look hangs on isCollapsed and lastActivity, which all parts of the class share.
 */
using Harrowdeep.Captains;
using Harrowdeep.Chat;
using Harrowdeep.Combat;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Settings;
using static Harrowdeep.Chat.ChatService;

namespace Harrowdeep.UI.Chat;

/// What captains say to each other, in the lower left corner of the sea.
[Order(540)]
public sealed partial class ChatHud : Component
{
    const double StaysClear = 6; // seconds after the last word
    const float Faded = 0.8f;
    const double ShakeTime = 0.5;

    ChatLog lines = null!;
    /// <summary>
    /// The profile for which the log was last told; OnUpdate compares it with the local one.
    /// </summary>
    CaptainProfile? reader;
    int tab;
    bool isCollapsed = MobileControls.Active,
        isHovered,
        isFresh = true;
    double lastActivity = -99,
        shakeLeft;

    public static ChatHud? Instance { get; private set; }

    public bool IsCollapsed => isCollapsed;

    /// Lines of others that came while the panel was collapsed.
    public int Unread { get; private set; }
    public int Shakes { get; private set; }

    /// All that came since the panel was made.
    public int Lines { get; private set; }

    /// The unread count as a badge shows it: nothing while the panel is open.
    public static int BadgeCount => Instance is { isCollapsed: true } hud ? hud.Unread : 0;

    static NetSession Session => NetSession.Current;
    static string MyName => CaptainProfile.Local.OrNull()?.CaptainName ?? "";

    /// A captain on one sea.
    static string Owner =>
        $"{ClientSession.Uid}@{NetworkGameManager.Instance.OrNull()?.listenAddress}:{NetworkGameManager.Instance.OrNull()?.port}";

    public static ChatHud? Create()
    {
        if (App.Headless)
            return null;
        return Instance ? Instance : new SceneObject("ChatHud").Add<ChatHud>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        lines = ChatLog.Of(Owner);
        // Before the handlers are set, because they write to the tabs, the log and the input.
        Build();
        L10n.Changed += Retell;
        KeyBindings.Changed += Render;
        CaptainProfile.GuildChanged += OnGuildChanged;
        Session.Messages.HandleOnClient(Channel, OnMessage);
        Show((int)Ch.General);
    }

    protected override void OnDestroy()
    {
        L10n.Changed -= Retell;
        KeyBindings.Changed -= Render;
        CaptainProfile.GuildChanged -= OnGuildChanged;
        // The static events are left in any case, or they would go on calling a destroyed panel.
        // The message handler is given up only by the current instance, so that an older panel
        // does not silence a newer one.
        if (Instance != this)
            return;
        Instance = null;
        Session.Messages.ForgetOnClient(Channel);
    }

    protected override void OnUpdate()
    {
        // The profile may come after the panel or be replaced. Whose line it is and whom it
        // mentions depend on its name, so all is told anew.
        if (reader != CaptainProfile.Local)
        {
            reader = CaptainProfile.Local;
            Retell();
        }
        if (Input.WasPressed(Key.Enter) || Input.WasPressed(Key.NumpadEnter))
            OnEnter();
        Fit();
        if (shakeLeft > 0)
            Sway();
        Fade();
    }

    static bool IsCovered => SettingsWindow.IsOpen || CaptainsLedgerWindow.Instance.OrNull()?.DockOpen == true;

    void OnEnter()
    {
        // While a text is being typed, Enter belongs to the input field, which raises Entered
        // itself.
        if (OpenWindows.HideSea || KeyBindings.Typing || KeyBindings.Capturing)
            return;
        if (isCollapsed)
            ToggleCollapsed();
        input.Activate();
        lastActivity = Clock.Unscaled;
    }

    void Sway()
    {
        shakeLeft -= Clock.UnscaledDelta;
        // Full swing is 9 units and fades with the time left: at 0.25 seconds it is at most 4.5.
        // The last step has no time left and gives 0, so the panel ends exactly in its place.
        var sway = Math.Clamp(2 * shakeLeft, 0, 1) * Math.Sin(60 * Clock.Unscaled) * 9;
        panel.Position = home + HudLayout.Offset("chat") + new Vector2((float)sway, 0);
    }

    /// The plate steps back while nobody speaks. What was said stays as clear as it was.
    void Fade()
    {
        // Editing the layout brings out a collapsed panel, but not one covered by a window.
        var isHidden = isCollapsed && !HudLayout.Editing || IsCovered;
        var isBusy = isHovered || input.IsFocused || HudLayout.Editing || HoldToMove.IsMoving || Clock.Unscaled - lastActivity < StaysClear;
        var (target, rate) = (
            isHidden ? 0
            : isBusy ? 1
            : Faded,
            isCollapsed ? 6 : 3
        );
        // Stands before the early return and does not wait for the fading: a panel on its way out
        // lets the pointer through at once.
        group.CatchesPointer = !isHidden;
        if (group.Alpha == target)
            return;
        var step = rate * Clock.UnscaledDelta;
        group.Alpha += Math.Clamp(target - group.Alpha, -step, step);
        // At rest 0.8 / 0.8 = 1, so the words stay full while the plate is dimmed; towards 0 both
        // vanish together.
        letters.Alpha = group.Alpha / Faded;
        canvas.Object.Active = group.Alpha > 0;
    }

    public void ToggleCollapsed()
    {
        isCollapsed = !isCollapsed;
        if (isCollapsed)
        {
            input.Deactivate();
            return;
        }
        // Fade has switched the canvas off, and callers activate the input right after this,
        // before the next Fade.
        canvas.Object.Active = true;
        Unread = 0;
        lastActivity = Clock.Unscaled;
    }

    public void StartWhisper(string name)
    {
        if (name.Length == 0)
            return;
        if (isCollapsed)
            ToggleCollapsed();
        Write($"/w {name} ");
    }

    /// Puts a text before the captain, to go on with.
    void Write(string text)
    {
        input.Text = text;
        input.Activate();
        input.Select(text.Length, text.Length);
        lastActivity = Clock.Unscaled;
    }

    void Shake()
    {
        shakeLeft = ShakeTime;
        Shakes++;
        lastActivity = Clock.Unscaled;
        CombatAudio.Ensure().PlayImpact(3.2f, 0.12f);
    }

    public void Send(string text)
    {
        // The System tab, and the guild tab of a captain without a guild, send to General.
        var channel = tab switch
        {
            (int)Ch.GuildSearch => Ch.GuildSearch,
            (int)Ch.Guild when HasGuild => Ch.Guild,
            _ => Ch.General,
        };
        if (!Ask(channel, text))
            Local("Not connected.");
    }

    static bool Ask(Ch channel, string text) =>
        Session.Messages.ToServer(Channel, Json.Write(new ChatService.Send { ch = (int)channel, text = text }));

    /// After a change of the captain's guild: the sea need not wait until it asks again.
    public void GuildChangedHint() => Ask(Ch.General, "/guildsync");

    void OnEntered(string text)
    {
        lastActivity = Clock.Unscaled;
        // Emptied even when only blanks were typed; those are not sent.
        input.Text = "";
        if (!string.IsNullOrWhiteSpace(text))
            Send(text);
    }

    public void DebugTab(int to) => Show(to);

    /// As after a while in which nobody spoke.
    internal void DebugRest()
    {
        // The values at which Fade comes to rest, set without waiting for it.
        lastActivity = -99;
        (group.Alpha, letters.Alpha) = (Faded, 1);
    }

    public void DebugType(string text)
    {
        input.Show(text);
        OnTyping(text);
    }
}
