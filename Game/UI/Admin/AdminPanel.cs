using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Admin;

/// The window of those who run the sea: how it is doing, who and what sails it, and orders for it. All of it comes from the sea server,
/// which asks itself who may do what.
public sealed partial class AdminPanel : GameWindow
{
    const double PollEvery = 2,
        PollAfterOrder = 0.6,
        AnsweredEvery = 1.1, // the server lets faster questions go unanswered
        AskRecordEvery = 8;

    readonly ProfileData? oldRecord = CaptainProfile.LastSnapshot;
    OpsSnapshot? sea;
    double pollAt,
        askedAt = double.NegativeInfinity,
        recordAskedAt = double.NegativeInfinity;
    int request;
    bool isShowpiece;

    public static AdminPanel? Instance { get; private set; }

    /// As the server last said. It asks again itself before it does anything.
    public static bool IAmAdmin => CaptainProfile.LastSnapshot is { isAdmin: true };

    /// Whether there is anything to show to this captain.
    public static bool MayShow => IAmAdmin && CaptainProfile.Local && MapRuntime.LocalShip();

    protected override Vector2 WindowSize => new(1280, 800);
    protected override int Layer => Layers.Book;
    protected override Vector2 Place => new(0, 10);

    static NetSession Session => NetSession.Current;

    public static AdminPanel? Create() => App.Headless ? null : new SceneObject("AdminPanel").Add<AdminPanel>();

    public static void Toggle()
    {
        if (Instance.OrNull() is { } panel && (panel.IsShown || MayShow))
            panel.ShowOrHide();
    }

    /// Shows a sea that somebody made up, for the gallery. Nothing is asked of anybody.
    internal void DebugShow(OpsSnapshot madeUp, string page)
    {
        isShowpiece = true;
        sea = madeUp;
        Show();
        pollAt = double.MaxValue;
        Status("", Muted);
        Turn(page);
    }

    protected override void OnCreate()
    {
        Instance = this;
        Session.Messages.HandleOnClient(AdminReply.Channel, OnReply);
        L10n.Changed += Tell;
    }

    protected override void OnDestroy()
    {
        L10n.Changed -= Tell;
        base.OnDestroy();
        if (Instance != this)
            return;
        Instance = null;
        Session.Messages.ForgetOnClient(AdminReply.Channel);
    }

    protected override void OnUpdate()
    {
        AskForRecord();
        if (Input.WasPressed(Key.F12) && !KeyBindings.Typing && !KeyBindings.Capturing)
            Toggle();
        if (IsShown && !MayShow && !isShowpiece)
            Hide();
        base.OnUpdate();
    }

    /// Only this sea's server knows what the captain may do here.
    void AskForRecord()
    {
        if (CaptainProfile.LastSnapshot != oldRecord || Clock.Unscaled - recordAskedAt < AskRecordEvery || !CaptainProfile.Local)
            return;
        recordAskedAt = Clock.Unscaled;
        CaptainProfile.Local!.RequestSnapshotServerRpc();
    }

    protected override void OnShow()
    {
        pollAt = askedAt + AnsweredEvery;
        Status(Loading, Muted);
        Tell();
    }

    protected override void Step()
    {
        Disarm();
        if (Clock.Unscaled < pollAt)
            return;
        pollAt = Clock.Unscaled + PollEvery;
        askedAt = Clock.Unscaled;
        Send(AdminRequest.State);
    }

    internal void Send(string op, string line = "") =>
        Session.Messages.ToServer(
            AdminRequest.Channel,
            Json.Write(
                new AdminRequest
                {
                    rid = ++request,
                    op = op,
                    line = line,
                }
            )
        );

    /// An order as an operator types it. What came of it is seen soon after.
    internal void Command(string command)
    {
        Status("…", Muted);
        Send(AdminRequest.Command, command);
        pollAt = Math.Max(Clock.Unscaled + PollAfterOrder, askedAt + AnsweredEvery);
    }

    void OnReply(NetMessage message)
    {
        if (!Json.TryRead<AdminReply>(message.Text, out var reply))
            Log.Warning("An answer to the admin panel can't be read");
        else if (reply!.state.utc.Length > 0)
            Take(reply.state);
        else if (reply.text.Length > 0)
            Answer(reply.text.Split('\n')[0], reply.ok);
    }
}
