using Harrowdeep.Audio;
using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// What a captain hears of his own ship: water along her sides as fast as she sails, and timbers that work whenever the swell
/// turns her over.
public sealed class AboardSounds : Component
{
    const float Wash = 0.36f,
        WashEase = 0.9f,
        SlowWash = 0.86f,
        FastWash = 1.12f;

    /// How far she must have swung over before anything creaks, and from where on all does; as the rise of her beam over its length.
    const float LeastSwing = 0.012f,
        MostSwing = 0.11f,
        Creaks = 0.5f;

    /// Seconds of rest after a creak: what speaks at every swing is a clock.
    const float LeastRest = 2.2f,
        MostRest = 8;

    readonly Takes timbers = new("Timber");
    AudioSource wash = null!,
        aboard = null!;
    float speed,
        lean,
        farthest,
        turnedAt;
    bool isRising;
    double quietUntil;

    protected override void OnStart()
    {
        if (App.Headless)
        {
            Enabled = false;
            return;
        }
        (wash, aboard) = (Object.Add<AudioSource>(), Object.Add<AudioSource>());
        wash.PlaysAtStart = aboard.PlaysAtStart = false;
        wash.Clip = GameRes.Load<AudioClip>("Audio/BowWash");
        wash.IsLooping = true;
        wash.Volume = 0;
        wash.Play();
    }

    protected override void OnUpdate()
    {
        var ship = MapRuntime.LocalShip().OrNull();
        var isAfloat = ship != null && ship.Get<ShipHullHealth>() is not { IsSunk: true };
        var wanted = isAfloat ? ship!.Get<ShipMotor>()?.NormalizedSpeed ?? 0 : 0;
        speed += (wanted - speed) * Math.Min(1, WashEase * Clock.Delta);
        wash.Volume = Wash * speed * GameSettings.AmbienceGain;
        wash.Pitch = float.Lerp(SlowWash, FastWash, speed);
        if (isAfloat)
            Work(ship!);
    }

    /// Planks speak at the end of a swing, when the load goes over to the other side.
    void Work(SceneObject ship)
    {
        lean = ship.Right.Y + 0.5f * ship.Forward.Y;
        if (isRising ? lean > farthest : lean < farthest)
            farthest = lean;
        if (MathF.Abs(lean - farthest) < LeastSwing)
            return;
        var swing = MathF.Abs(farthest - turnedAt);
        (turnedAt, farthest, isRising) = (farthest, lean, !isRising);
        if (swing < LeastSwing || Clock.Time < quietUntil)
            return;
        quietUntil = Clock.Time + float.Lerp(LeastRest, MostRest, Random.Shared.NextSingle());
        var strain = Math.Clamp(swing / MostSwing, 0.15f, 1) * (0.6f + 0.4f * speed);
        aboard.PlayOnce(
            timbers.Next(),
            Creaks * strain * GameSettings.AmbienceGain,
            float.Lerp(0.85f, 1.1f, Random.Shared.NextSingle()),
            Passage.None with
            {
                Pan = isRising ? -0.4f : 0.4f,
            }
        );
    }
}
