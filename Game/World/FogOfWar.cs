using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// How far the look-outs see: mist lies beyond, and ships there are hidden. For the player's eyes only; the server has its own test.
[Order(520)]
public sealed class FogOfWar : Component
{
    /// No camera draws it.
    const int HiddenLayer = 30;
    const float Hysteresis = 12, FarShare = 1.35f, MaxDensity = 0.96f;
    const float BankNear = 25, BankFar = 95;        // inside a bank of fog
    const double LookEvery = 2;

    static readonly Property fogOn = "_QV_FogOn", fogCentre = "_QV_FogCentre", fogNear = "_QV_FogNear", fogFar = "_QV_FogFar",
        fogMax = "_QV_FogMax", fogColor = "_QV_FogColor";
    static readonly Colour usualColour = new(0.6f, 0.73f, 0.77f);

    static float lookout;
    static double nextLook;

    readonly Dictionary<ShipHullHealth, bool> visible = [];
    readonly Dictionary<SceneObject, int> usualLayers = [];
    bool isDrawn, wasHazy;

    public static FogOfWar? Instance { get; private set; }

    /// Lifts the fog, for pictures.
    public static bool Suspended { get; set; }

    /// Metres.
    public static float Range => GameBalanceManager.Settings.fogVisibleRange * (1 + LookoutPct / 100);

    /// What the crew in the tops adds.
    public static float LookoutPct
    {
        get
        {
            if (Clock.Unscaled < nextLook) return lookout;
            nextLook = Clock.Unscaled + LookEvery;
            return lookout = CaptainProfile.LastSnapshot is { } profile ? CrewEffects.Compute(profile, CrewEffects.NowUnix).ViewPct : 0;
        }
    }

    public static FogOfWar? Create()
    {
        if (App.Headless) return null;
        return Instance ? Instance : new SceneObject("FogOfWar").Add<FogOfWar>();
    }

    /// A ship not yet judged counts as seen.
    public static bool CanSee(ShipHullHealth? hull)
    {
        if (!hull) return false;
        if (!Instance || MapRuntime.LocalShip().OrNull() is not { } ship || hull.Object == ship) return true;
        return Instance.visible.GetValueOrDefault(hull, true);
    }

    protected override void OnCreate() => (Instance, wasHazy) = (this, Ambient.IsFogOn);
    protected override void OnEnable() => Camera.BeforeDraw += Draw;

    protected override void OnDisable()
    {
        Camera.BeforeDraw -= Draw;
        Globals.Set(fogOn, 0);
    }

    protected override void OnDestroy()
    {
        if (Instance == this) Instance = null;
        Ambient.IsFogOn = wasHazy;
        foreach (var (at, layer) in usualLayers) if (at) at.Layer = layer;
    }

    /// Mirrors and maps are drawn without it.
    void Draw(Camera camera) => Globals.Set(fogOn, isDrawn && camera == Camera.Main ? 1 : 0);

    protected override void OnLateUpdate()
    {
        foreach (var camera in Live.All<Camera>()) camera.Layers &= ~(1u << HiddenLayer);
        // The haze of the far distance would lie over it.
        Ambient.IsFogOn = false;
        var ship = MapRuntime.LocalShip().OrNull();
        isDrawn = !Suspended && ship && Camera.Main && GameSettings.FogOfWar;
        if (Suspended) { Lift(); return; }
        if (!ship) return;
        var range = Range;
        if (isDrawn) Spread(ship.Position, range);
        foreach (var hull in Live.All<ShipHullHealth>()) if (hull.Object != ship) Judge(hull, ship.Position, range);
        Forget();
    }

    static void Spread(Vector3 centre, float range)
    {
        var map = SeaZoneTracker.Current?.def ?? MapRuntime.Current.OrNull()?.Definition;
        Globals.Set(fogCentre, new Vector4(centre.X, 0, centre.Z, 0));
        var (near, far) = (range, Math.Max(range * FarShare, range + 1));
        var colour = map is { overrideLighting: true } ? map.fogColor : usualColour;
        var bank = FogBank.Intensity;
        Globals.Set(fogNear, float.Lerp(near, BankNear, bank));
        Globals.Set(fogFar, float.Lerp(far, BankFar, bank));
        Globals.Set(fogMax, MaxDensity);
        Globals.Set(fogColor, Colour.Lerp(colour, FogBank.FogColor, bank));
    }

    /// At the rim a ship must come clearly nearer before it is seen again, or it would flicker.
    void Judge(ShipHullHealth hull, Vector3 from, float range)
    {
        var isKnown = visible.TryGetValue(hull, out var was);
        var limit = !isKnown || was ? range : range - Hysteresis;
        var way = hull.Position - from;
        var now = way.X * way.X + way.Z * way.Z <= limit * limit && !ShipLoadout.IsStealthed(hull);
        if (isKnown && now == was) return;
        visible[hull] = now;
        SetHidden(hull.Object, !now);
    }

    void Lift()
    {
        foreach (var (hull, isSeen) in visible) if (!isSeen && hull) SetHidden(hull.Object, false);
        visible.Clear();
    }

    void Forget()
    {
        var known = visible.Count;
        foreach (var hull in visible.Keys) if (!hull) visible.Remove(hull);
        if (visible.Count == known) return;
        foreach (var at in usualLayers.Keys) if (!at) usualLayers.Remove(at);
    }

    void SetHidden(SceneObject at, bool isHidden)
    {
        if (isHidden && at.Layer != HiddenLayer) (usualLayers[at], at.Layer) = (at.Layer, HiddenLayer);
        else if (!isHidden && usualLayers.Remove(at, out var layer)) at.Layer = layer;
        foreach (var child in at.Children) SetHidden(child, isHidden);
    }
}
