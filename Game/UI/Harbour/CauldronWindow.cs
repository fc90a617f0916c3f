/*
 * Runs the cauldron's ritual from the choice of flasks to the list of gifts. StartRitual hands the
 * amount to the local captain and starts the wait; the answer comes back through the static event
 * LocalCauldronResult to OnResult, which adds the gifts up, redraws the list and makes the brew
 * boil. Refresh brings purse, button and hint up to date, and runs on profile changes, on a frame
 * count and after most actions. OnCreate and OnDestroy subscribe and unsubscribe as a pair.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Harbour;

/// Zedevi's Cauldrons: Mojo Flasks go in, gifts come out. The ritual works at the Lighthouse pier of 1-1 alone.
public sealed partial class CauldronWindow : GameWindow
{
    /// The same gift is one row, however often it came.
    sealed record Gift(string Key, string Icon)
    {
        /// <summary>
        /// Both fields change as more of the gift arrives, and they count in the record's equality,
        /// so look a gift up by Key.
        /// </summary>
        public string Label = "";
        public int Amount;
    }

    const int RefreshEvery = 15; // frames

    static readonly Colour cream = new(0.98f, 0.93f, 0.82f),
        mojoGreen = new(0.45f, 1, 0.55f),
        refused = new(1, 0.55f, 0.45f);
    static readonly Colour ready = new(0.55f, 0.38f, 0.08f),
        unready = new(0.3f, 0.3f, 0.3f);

    readonly Awaited ritual = new();
    readonly List<Gift> loot = [];
    /// <summary>
    /// Survives closing and reopening, as OnShow does not reset it.
    /// </summary>
    int amount = 1;

    public static CauldronWindow? Instance { get; private set; }
    public static bool IsOpen => Instance.OrNull()?.IsShown == true;

    /// Different gifts since the window was opened or the list cleared, and how much of all.
    public int LootKinds => loot.Count;
    public int LootTotal => loot.Sum(static gift => gift.Amount);
    public string StatusText => status.Text;
    /// <summary>
    /// Turns false by itself when no answer has come within the patience of Awaited.
    /// </summary>
    public bool IsBrewing => ritual.IsOpen;

    protected override Vector2 WindowSize => new(1300, 780);
    protected override int Layer => Layers.Cauldron;

    public static CauldronWindow? Ensure() =>
        App.Headless ? null
        : Instance ? Instance
        : new SceneObject("CauldronWindow").Add<CauldronWindow>();

    public static void Toggle()
    {
        if (IsOpen)
            Instance!.Hide();
        else
            Open();
    }

    public static void Open()
    {
        if (!IsOpen)
            Ensure()?.Show();
    }

    protected override void OnCreate()
    {
        Instance = this;
        CaptainProfile.LocalCauldronResult += OnResult;
        CaptainProfile.LocalChanged += Refresh;
        Prepare();
    }

    protected override void OnDestroy()
    {
        // The events are static and would keep calling a destroyed window.
        CaptainProfile.LocalCauldronResult -= OnResult;
        CaptainProfile.LocalChanged -= Refresh;
        base.OnDestroy();
        // Only its own reference is cleared, so a window made in the meantime stays known.
        if (Instance == this)
            Instance = null;
    }

    protected override void OnShow()
    {
        ShowAmounts(false);
        // Has to come before Refresh, which would leave an old answer in another colour standing.
        Say("", cream);
        ClearLoot();
        Refresh();
    }

    protected override void Step()
    {
        // Whoever is sunk has to read it, and no window of the sea stands over the login screen.
        if (CaptainProfile.Local.OrNull() is not { } captain || captain.Get<ShipHullHealth>() is { IsSunk: true })
        {
            Hide();
            return;
        }
        brew.Step();
        // The end of the button's rest raises no event, so it has to be looked for.
        if (Clock.Frame % RefreshEvery == 0)
            Refresh();
    }

    static bool InHaven() =>
        CaptainProfile.Local.OrNull() is { } captain
        && CauldronCatalog.InHaven(captain.Position, SeaWorld.Active ? SeaWorld.ZoneAt(captain.Position)?.code : null);

    public void Refresh()
    {
        if (!IsShown)
            return;
        var held = CaptainProfile.Local.OrNull()?.Mojo ?? 0;
        var isInHaven = InHaven();
        flasks.Write($"{held:N0}");
        amountText.Write($"{amount:N0}  ▼");
        // The colour is only a hint: with 5 chosen and 4 held the button looks unready but can
        // still be pressed.
        ritualFace.Colour = isInHaven && held >= amount ? ready : unready;
        // Equal values mean the button is out of date, so it is written only on a change.
        if (ritualButton.IsInteractive == ritual.IsResting)
            ritualButton.IsInteractive = !ritual.IsResting;
        // An answer stays until the next order.
        if (status.Colour != cream || ritual.IsOpen)
            return;
        // Place is named before flasks, so a captain who lacks both is first told where to sail.
        Say(
            !isInHaven ? "Sail to the Lighthouse pier of 1-1 to use the cauldron."
                : held < amount ? "Not enough Mojo Flasks: pick up glitters at sea."
                : "",
            cream
        );
    }

    /// <summary>
    /// The colour is state too: Refresh may replace cream text, while any other colour marks an
    /// answer it must leave alone.
    /// </summary>
    void Say(string text, Colour colour) => (status.Text, status.Colour) = (text, colour);

    /// So many flasks go in with the next ritual.
    public void Choose(int flasks)
    {
        amount = flasks;
        ShowAmounts(false);
        // While an order is on its way its text stays; otherwise the old answer goes, so that
        // Refresh can write a hint again.
        if (!ritual.IsOpen)
            Say("", cream);
        Refresh();
    }

    /// The sea server has the last word on place and flasks.
    public void StartRitual()
    {
        if (ritual.IsResting || CaptainProfile.Local.OrNull() is not { } captain)
            return;
        ShowAmounts(false);
        Say("The brew stirs…", cream);
        captain.Cauldron(amount);
        ritual.Sent();
        Refresh();
    }

    /// <summary>
    /// An error ends it before the loot is touched. Null lines without an error count as none.
    /// </summary>
    void OnResult(List<CauldronCatalog.Line>? lines, string? error)
    {
        ritual.Answered();
        if (error != null)
        {
            Say(error, refused);
            return;
        }
        lines ??= [];
        foreach (var line in lines)
            Take(line);
        Say(
            lines.Count == 1 ? "The cauldron answers with 1 kind of gift." : $"The cauldron answers with {lines.Count} kinds of gift.",
            mojoGreen
        );
        brew.Surge();
        ShowLoot();
        Refresh();
    }

    void Take(CauldronCatalog.Line line)
    {
        // The same id with another target is another row. Amounts 2 and 3 of one key become a
        // single row of 5, under the latest label.
        var key = $"{line.id}|{line.target}";
        var gift = loot.Find(gift => gift.Key == key);
        if (gift == null)
            loot.Add(gift = new(key, IconOf(line)));
        gift.Label = line.label;
        gift.Amount += line.amount;
    }

    static string IconOf(CauldronCatalog.Line line) =>
        CauldronCatalog.KindOf(line.id) switch
        {
            CauldronCatalog.Kind.Crew => "HudV2/Crew/crew_" + CrewCatalog.Get(line.target)?.key,
            CauldronCatalog.Kind.Mojo => "HudV3/mojo_flask",
            _ => int.TryParse(line.target, out var item) && item >= 0 && item < LoadoutCatalog.All.Length
                ? "HudV2/Bar/" + LoadoutCatalog.All[item].Icon
                : "",
        };

    void ClearLoot()
    {
        loot.Clear();
        ShowLoot();
    }
}
