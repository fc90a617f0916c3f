using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// How far the look-outs see: mist lies beyond, and ships there are hidden with all that is theirs. For the player's eyes and ears
/// only; the server has its own test.
[Order(520)]
public sealed class FogOfWar : Component
{
    const float Hysteresis = 12,
        FarShare = 1.35f;
    const float BankNear = 25,
        BankFar = 95; // inside a bank of fog
    const double LookEvery = 2;

    static readonly Property fogOn = "_QV_FogOn",
        fogCentre = "_QV_FogCentre",
        fogNear = "_QV_FogNear",
        fogFar = "_QV_FogFar",
        fogColor = "_QV_FogColor";
    static readonly Colour usualColour = new(0.6f, 0.73f, 0.77f);

    static float lookout;
    static double nextLook;

    bool isDrawn,
        wasHazy;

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
            if (Clock.Unscaled < nextLook)
                return lookout;
            nextLook = Clock.Unscaled + LookEvery;
            return lookout = CaptainProfile.LastSnapshot is { } profile ? CrewEffects.Compute(profile, CrewEffects.NowUnix).ViewPct : 0;
        }
    }

    public static FogOfWar? Create()
    {
        if (App.Headless)
            return null;
        return Instance ? Instance : new SceneObject("FogOfWar").Add<FogOfWar>();
    }

    /// A ship not yet judged counts as seen.
    public static bool CanSee(ShipHullHealth? hull)
    {
        if (!hull)
            return false;
        return !hull.Object.Hidden || !Instance || !MapRuntime.LocalShip();
    }

    protected override void OnCreate() => (Instance, wasHazy) = (this, Ambient.IsFogOn);

    protected override void OnEnable()
    {
        Camera.BeforeDraw += Draw;
        // Before the first steps of ships that came in this frame: nothing of a hidden one may be heard.
        Loop.On(Phase.Start, Judge, -10);
    }

    protected override void OnDisable()
    {
        Camera.BeforeDraw -= Draw;
        Loop.Off(Phase.Start, Judge);
        Globals.Set(fogOn, 0);
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        Ambient.IsFogOn = wasHazy;
        foreach (var hull in Live.All<ShipHullHealth>())
            hull.Object.Hidden = false;
    }

    /// Mirrors and maps are drawn without it.
    void Draw(Camera camera) => Globals.Set(fogOn, isDrawn && camera == Camera.Main ? 1 : 0);

    protected override void OnLateUpdate()
    {
        // The haze of the far distance would lie over it.
        Ambient.IsFogOn = false;
        var ship = MapRuntime.LocalShip().OrNull();
        isDrawn = !Suspended && ship && Camera.Main && GameSettings.FogOfWar;
        if (isDrawn)
            Spread(ship!.Position, Range);
    }

    static void Judge()
    {
        var ship = MapRuntime.LocalShip().OrNull();
        if (!ship && !Suspended)
            return;
        var range = Range;
        foreach (var hull in Live.All<ShipHullHealth>())
            hull.Object.Hidden = !Suspended && hull.Object != ship && !Sees(ship!.Position, hull, range);
    }

    /// At the rim a hidden ship must come clearly nearer before it is seen again, or it would flicker.
    static bool Sees(Vector3 from, ShipHullHealth hull, float range)
    {
        var (way, limit) = (hull.Position - from, hull.Object.Hidden ? range - Hysteresis : range);
        return way.X * way.X + way.Z * way.Z <= limit * limit && !ShipLoadout.IsStealthed(hull);
    }

    static void Spread(Vector3 centre, float range)
    {
        var map = SeaZoneTracker.Current?.def ?? MapRuntime.Current.OrNull()?.Definition;
        Globals.Set(fogCentre, new Vector4(centre.X, BankNear, centre.Z, BankFar));
        var (near, far) = (range, Math.Max(range * FarShare, range + 1));
        var colour = map is { overrideLighting: true } ? map.fogColor : usualColour;
        var bank = FogBank.Intensity;
        Globals.Set(fogNear, float.Lerp(near, BankNear, bank));
        Globals.Set(fogFar, float.Lerp(far, BankFar, bank));
        Globals.Set(fogColor, Colour.Lerp(colour, FogBank.FogColor, bank));
    }
}
