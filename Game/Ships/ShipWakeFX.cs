/*
 * Shows foam and a ribbon on the water according to how fast the ship really moves. Ribbon, stern
 * and foam are made in OnLateUpdate when FittingOut grants a turn, and later frames pin the stern,
 * work out the speed, ease Intensity and lay the ribbon. ShipWakeMeshes gives the measured hull
 * and reads Intensity back for its sheets and spray.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;
using Harrowdeep.World;

namespace Harrowdeep.Ships;

/// The wake of a ship: churned foam at the stern, and a band of it that stays on the water where the ship has sailed.
[Order(110)]
public sealed class ShipWakeFX : Component
{
    /// <summary>
    /// IntensityEase is per second, so going from 0 to 1 takes two seconds. UsualStern serves until
    /// the hull is measured.
    /// </summary>
    const float Teleport = 25,
        FullSpeed = 12,
        IntensityEase = 0.5f,
        UsualStern = -9.4f;

    public float waterSurfaceY = 0.2f,
        minSpeedForWake = 0.45f;
    public float maxEmission = 22; // particles a second
    public float wakeWidth = 6.5f;
    /// <summary>
    /// These three are handed to the ribbon once, in FitOut, so set them before that.
    /// </summary>
    public int pointCount = 32;
    public float sampleSpacing = 1.1f;
    public float wakeLifetime = 5.5f; // seconds

    ShipMotor? motor;
    ShipWakeMeshes? hull;
    /// <summary>
    /// Ribbon, stern and foam are made together, so testing the ribbon vouches for the other two.
    /// </summary>
    WakeRibbon ribbon = null!;
    SceneObject stern = null!;
    ParticleSystem foam = null!;
    Vector3 lastPlace;

    /// 0 at rest, 1 at full speed; follows slowly.
    public float Intensity { get; private set; }

    protected override void OnStart()
    {
        if (App.Headless)
        {
            Enabled = false;
            return;
        }
        motor = Get<ShipMotor>();
        hull = Object.GetOrAdd<ShipWakeMeshes>();
    }

    void FitOut()
    {
        ribbon = new SceneObject("WakeRibbonWorld") { BelongsTo = Object }.Add<WakeRibbon>();
        ribbon.Prepare(pointCount, sampleSpacing, wakeLifetime);
        stern = new SceneObject("WakeRoot", Object, new Vector3(0, 0, UsualStern));
        foam = MakeFoam(stern);
        // Keeps the first measured distance from counting as a jump.
        lastPlace = Position;
    }

    protected override void OnDestroy()
    {
        // The ship may go before her turn to be fitted out has come.
        if (ribbon)
            ribbon.Dissolve();
    }

    static ParticleSystem MakeFoam(SceneObject stern)
    {
        var foam = FxBuilder.Looping(
            stern,
            "FoamParticles",
            FxLibrary.Load()?.foam,
            1.6f,
            (0.02f, 0.25f),
            (0.7f, 1.6f),
            new Colour(0.93f, 0.98f, 0.97f, 0.28f)
        );
        foam.Most = 180;
        foam.Emitter = Emitter.Default with { Shape = EmitterShape.Box, Box = new Vector3(3.2f, 0.02f, 1.6f) };
        foam.SizeOverLife = new Curve((0, 0.55f), (0.5f, 1.33f), (1, 2.1f));
        foam.ColourOverLife = Gradient.Of(
            [(0, Colour.White), (1, new Colour(0.8f, 0.92f, 0.95f))],
            [(0, 0), (0.12f, 0.45f), (0.65f, 0.18f), (1, 0)]
        );
        foam.Facing = ParticleFacing.Flat;
        return foam;
    }

    protected override void OnLateUpdate()
    {
        if (!ribbon)
        {
            // Without a turn it tries again next frame.
            if (!FittingOut.TakeTurn())
                return;
            FitOut();
        }
        var isOn = GameSettings.ShipTrails && !GameSettings.MinimalEffects;
        ribbon.IsShown = foam.Object.Active = isOn;
        var way = Vector3.Distance(Position, lastPlace);
        // Kept up even while trails are off, so that switching them on does not look like a jump.
        lastPlace = Position;
        if (!isOn)
        {
            ribbon.Clear();
            return;
        }
        PinStern();
        if (way > Teleport)
        {
            ribbon.Clear();
            foam.Clear();
            // Otherwise a jump of 30 metres in 0.02 seconds would count as 1500 metres a second.
            way = 0;
        }
        var time = Math.Max(Clock.Delta, 1e-4f);
        // The distance covered counts too, so a ship moved by something other than her motor still
        // leaves a wake.
        var speed = Math.Max(motor ? MathF.Abs(motor.CurrentSpeed) : 0, way / time);
        // NormalizedSpeed lets a ship that is slower than FullSpeed reach full strength at her own
        // best.
        var strength = Math.Max(Math.Clamp(speed / FullSpeed, 0, 1), motor ? motor.NormalizedSpeed : 0);
        var isSailing = speed >= minSpeedForWake;
        (foam.Rate, foam.RatePerMetre) = isSailing ? (3 + (maxEmission - 3) * strength, 0.6f + 2.2f * strength) : (0, 0);
        Intensity += Math.Clamp(strength - Intensity, -IntensityEase * time, IntensityEase * time);
        ribbon.Lay(Ploughing(), isSailing);
    }

    WakeRibbon.Ship Ploughing()
    {
        var (length, halfBeam, width) = (2 * -UsualStern, 3f, wakeWidth);
        // A half beam of 2 gives a width of 4.8, one of 3 is cut to the default 6.5. Math.Clamp
        // throws if wakeWidth is set below 2.5.
        if (hull is { Measured: true })
            (length, halfBeam, width) = (hull.Length, hull.HalfBeam, Math.Clamp(hull.HalfBeam * 2.4f, 2.5f, wakeWidth));
        // Unmeasured, the length is 18.8, so the line runs from 9.4 behind the middle to 8.4
        // before it.
        var (aft, ahead) = (stern.Position, ShipBuoyancy.Flat(Object.Forward) * (length - 1));
        return new(new(aft.X, aft.Z), new(aft.X + ahead.X, aft.Z + ahead.Z), halfBeam, Intensity, width / 2 * (1 + Intensity));
    }

    /// Just inside the stern, on the water.
    void PinStern()
    {
        var at = Object.ToWorld(new Vector3(0, 0, hull is { Measured: true } ? hull.SternZ + 0.6f : UsualStern));
        stern.Position = at with { Y = OceanWaves.SampleHeight(at) + waterSurfaceY };
    }
}
