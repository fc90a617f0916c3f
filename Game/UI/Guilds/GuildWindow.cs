using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Guilds;

/// The one window for guilds: to find, found and run one. What it shows comes from the profile service, which also decides what is allowed.
public sealed partial class GuildWindow : GameWindow
{
    /// Whoever gets a new right sees its button within 15 s.
    const double PollEvery = 12;

    double pollAt;
    bool isStale;

    public static GuildWindow? Instance { get; private set; }
    public static bool IsOpen => Instance.OrNull()?.IsShown == true;

    public GuildReply? Reply { get; private set; }
    public List<GuildSummary>? Listed { get; private set; }
    public bool InGuild => Reply?.InGuild == true;

    protected override Vector2 WindowSize => new(1280, 800);
    protected override int Layer => Layers.Book;
    protected override Vector2 Place => new(0, 10);

    Guild Guild => Reply!.mine!;

    /// None in a process without a screen.
    public static GuildWindow? Ensure() =>
        App.Headless ? null
        : Instance ? Instance
        : new SceneObject("GuildWindow").Add<GuildWindow>();

    public static void Toggle()
    {
        if (Ensure() is not { } window)
            return;
        if (window.IsShown)
            window.Close();
        else
            window.Open();
    }

    /// Shows what is known, and asks for what is new.
    public void Open()
    {
        Show();
        Status("");
        Poll();
        Search();
    }

    public void Close() => Hide();

    /// Made-up guilds, for the gallery. Nothing is asked of anybody.
    internal void DebugShow(GuildReply reply, List<GuildSummary> listed)
    {
        (Reply, Listed, pollAt) = (reply, listed, double.MaxValue);
        Show();
    }

    protected override void OnCreate()
    {
        Instance = this;
        L10n.Changed += Rebuild;
        ShipLoadout.LocalNotice += OnNotice;
    }

    protected override void OnDestroy()
    {
        L10n.Changed -= Rebuild;
        ShipLoadout.LocalNotice -= OnNotice;
        base.OnDestroy();
        if (Instance == this)
            Instance = null;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (KeyBindings.Pressed(Bind.Guild))
            Toggle();
    }

    protected override void OnShow() => Rebuild();

    protected override void Step()
    {
        FadeWhileBusy();
        RestDonation();
        WatchRoster();
        WatchIslands();
        if (Clock.Unscaled > pollAt && !isBusy && !KeyBindings.Typing)
            Poll();
        if (isStale)
            TakeNews();
    }

    /// Takes no list out of the hand that scrolls it.
    void TakeNews()
    {
        isStale = Interface.IsPressed(Object);
        if (!isStale)
            Rebuild();
    }

    void Poll()
    {
        pollAt = Clock.Unscaled + PollEvery;
        Call("guild_me");
    }

    void Search() => Call("guild_list", request => request.line = search);
}
