using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// The sea HUD: one canvas with all its instruments for as long as the sea. It comes up with the captain's ship, and finds each new one.
[Order(530)]
public sealed partial class CombatHud : Component
{
    public const string CanvasName = "CombatHudCanvas";

    const int Order = Layers.Hud;
    const float IntroSeconds = 0.9f,
        SlideFrom = 372;

    public static readonly Colour Gold = new(0.91f, 0.72f, 0.29f),
        GoldHi = new(1, 0.91f, 0.63f),
        Foam = new(0.91f, 0.96f, 0.94f),
        Muted = new(0.66f, 0.76f, 0.76f),
        EnemyC = new(0.9f, 0.26f, 0.18f);

    SceneObject root = null!;
    CanvasGroup group = null!;
    Image vignette = null!;
    SceneObject? ship;
    ShipHullHealth? hull,
        lastTarget;
    float intro,
        hurt,
        lastHull;

    /// Taken down with the sea.
    public static CombatHud? Instance { get; private set; }

    public static CombatHud? Create() => App.Headless ? null : new SceneObject("CombatHud").Add<CombatHud>();

    protected override void OnCreate()
    {
        Instance = this;
        root = HudCanvas.Make(CanvasName, Order, Object).Object;
        group = root.Add<CanvasGroup>();
        group.Alpha = 0;
        vignette = Image.Make("DamageVignette", root, HudArt.Legacy("HudV2/T_HudDamageVignette"), Colour.White with { A = 0 });
        vignette.Rect.Stretch();
        // Targets have plates of their own; this panel only keeps its place in the layout.
        HudLayout.Register(
            "target",
            "Target frame",
            Rect.Make("TargetFrame", root, new(600, 132)).Tie(0.5f, 1, new(0, -176)),
            new(600, 132),
            animated: true
        );
        BuildCompass();
        BuildChart();
        BuildFeed();
        TargetPlates.Create(root);
        ActionBarHud.Create(root); // its menus lie over the plates
        MapRulers.Create(root);
        TopMenuBar.Create(root); // its medallion hangs over the rulers
        MobileControls.Create(root);
    }

    protected override void OnDestroy()
    {
        EndChart();
        if (Instance == this)
            Instance = null;
    }

    /// After the camera: what is drawn over the sea must not swim.
    protected override void OnLateUpdate()
    {
        if (MapRuntime.LocalShip() is var now && now != ship)
            Bind(now);
        if (!ship || !hull)
        {
            group.Alpha = 0;
            return;
        }
        if (intro < 1)
        {
            intro = Math.Min(1, intro + Clock.UnscaledDelta / IntroSeconds);
            var arrived = Tween.EaseOut(intro);
            group.Alpha = arrived;
            chart.Position = chartHome + HudLayout.Offset("chart") + new Vector2(SlideFrom * (1 - arrived), 0);
        }
        Throb(hull);
        WatchTarget();
        TurnCompass(ship);
        // The open book would leave half of it.
        chart.Object.Active = CaptainsLedgerWindow.Instance is not { IsOpen: true };
        if (chart.Object.Active)
            UpdateChart(ship, hull);
        UpdateFeed();
    }

    void Bind(SceneObject? to)
    {
        ship = to;
        hull = to.OrNull()?.Get<ShipHullHealth>();
        if (!hull)
            return;
        (intro, lastHull, lastTarget) = (0, SeenHull.Of(hull).Hp, null);
    }

    /// Red at the edges: a moment after each hit, and steadily when the hull is nearly gone.
    void Throb(ShipHullHealth own)
    {
        var seen = SeenHull.Of(own);
        var share = seen.Normalized;
        if (seen.Hp < lastHull - 0.01f)
            hurt +=
                Math.Clamp((lastHull - seen.Hp) / Math.Max(own.MaxHp, 1) * 6 + 0.08f, 0.08f, 0.55f)
                * (0.5f + 0.5f * Math.Clamp(1 - share, 0, 1));
        lastHull = seen.Hp;
        hurt = Math.Clamp(hurt - 1.4f * Clock.UnscaledDelta, 0, 1);
        var pulse =
            share < 0.3f ? 0.12f + (0.25f + 0.2f * (float)Math.Sin(5.5 * Clock.Unscaled)) * Math.Clamp((0.3f - share) * 4, 0, 1) : 0;
        vignette.Alpha = Math.Clamp(pulse + 0.85f * hurt, 0, 1);
    }

    /// The ship that was aimed at last is reported wherever she sinks.
    void WatchTarget()
    {
        if (ship!.Get<ShipTargeting>()?.Current.OrNull() is { } target)
            lastTarget = target;
        else if (lastTarget && IsSeenSunk(lastTarget))
        {
            Report(lastTarget);
            lastTarget = null;
        }
    }

    /// A captain's own name, else what the ship is.
    public static string PrettyName(ShipHullHealth ship) =>
        ship.Get<CaptainProfile>() is { } captain
            ? captain.CaptainName.Length > 0
                ? captain.CaptainName
                : L10n.T("Captain")
            : L10n.T(ShipNameplates.NpcName(ship.Name));
}
