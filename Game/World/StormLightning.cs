using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.World;

/// A storm over the player's view: rain, lightning in the clouds or down into the sea, and thunder as late as it is far.
[Order(900)]
public sealed class StormLightning : Component
{
    const float CloudShare = 0.35f,
        RainVolume = 0.45f,
        RainPerSecond = 0.3f,
        SpeedOfSound = 343;
    static readonly Colour flashColour = new(0.8f, 0.86f, 1, 0),
        strikeColour = new(0.75f, 0.82f, 1),
        litSky = new(0.85f, 0.9f, 1.1f);

    /// A bolt does not shine evenly: brightness, and for how long.
    static readonly (float Light, float Seconds)[] flicker = [(1, 0.07f), (0.15f, 0.06f), (0.85f, 0.09f), (0.30f, 0.05f), (0.60f, 0.08f)];

    /// Up to how many metres away each sounds right: the near one cracks, the far one only rolls.
    static readonly (string Clip, float UpTo)[] thunders =
    [
        ("storm_thunder_3", 400),
        ("storm_thunder_19", 750),
        ("storm_thunder_41", float.MaxValue),
    ];

    AudioSource rain = null!,
        thunder = null!;
    AudioClip?[] claps = [];
    Image flash = null!;
    Light strike = null!;
    Light? sun;
    float sunIntensity,
        boost;
    Colour sky;
    double next;

    protected override void OnCreate()
    {
        next = Clock.Time + Between(2, 5);
        flash = Image.Make("Flash", Canvas.Make("StormFlash", UI.Layers.Lightning, Object).Object, null, flashColour);
        flash.Rect.Stretch();
        claps = Array.ConvertAll(thunders, static thunder => Clip(thunder.Clip));
        // No frame shall wait for the first clap.
        Guard.Watch(Task.Run(() => Array.ForEach(claps, static clap => clap.OrNull()?.Prepare())), "Preparing thunder");
        (rain, thunder) = (Object.Add<AudioSource>(), Object.Add<AudioSource>());
        rain.Clip = Clip("storm_rain_loop_7");
        rain.IsLooping = true;
        rain.Volume = 0;
        rain.PlaysAtStart = false;
        thunder.PlaysAtStart = false;
        rain.Play();
        strike = new SceneObject("StrikeLight", Object).Add<Light>();
        strike.Colour = strikeColour;
        strike.Range = 420;
        strike.Intensity = 0;
        strike.CastsShadows = false;
    }

    protected override void OnDestroy()
    {
        if (boost > 0)
            Restore();
        if (flash)
            flash.Colour = flashColour;
        if (strike)
            strike.Intensity = 0;
    }

    /// For tours that photograph a strike.
    public void DebugStrike() => StartRoutine(Strike());

    protected override void OnUpdate()
    {
        var wanted = RainVolume * GameSettings.AmbienceGain;
        rain.Volume += Math.Clamp(wanted - rain.Volume, -RainPerSecond * Clock.Delta, RainPerSecond * Clock.Delta);
        if (Clock.Time < next)
            return;
        next = Clock.Time + Between(4, 11);
        StartRoutine(Random.Shared.NextSingle() < CloudShare ? CloudFlash() : Strike());
    }

    /// After everyone else has set sun and sky: what they set while it is dark is what a flash starts from.
    protected override void OnLateUpdate()
    {
        if (!sun && !(sun = Light.Sun))
            return;
        if (boost <= 0.001f)
        {
            (sunIntensity, sky) = (sun!.Intensity, Ambient.Sky);
            return;
        }
        sun!.Intensity = sunIntensity * (1 + 3.5f * boost);
        Ambient.Sky = Colour.Lerp(sky, litSky, Math.Clamp(0.75f * boost, 0, 1));
    }

    void Restore()
    {
        if (sun)
            (sun.Intensity, Ambient.Sky) = (sunIntensity, sky);
    }

    /// Back to the dark in between.
    void Shine(float light, float onScreen)
    {
        if (light <= 0)
            Restore();
        (boost, flash.Colour) = (light, flashColour.Faded(onScreen));
    }

    static IEnumerator<Wait> Flicker(Action<float> shine)
    {
        foreach (var (light, seconds) in flicker)
        {
            shine(light);
            yield return Wait.For(seconds);
        }
        for (var light = 0.6f; light > 0; light -= 2.4f * Clock.Delta)
        {
            shine(light);
            yield return Wait.NextFrame;
        }
        shine(0);
    }

    IEnumerator<Wait> CloudFlash()
    {
        yield return Wait.For(Flicker(light => Shine(0.45f * light, 0.07f * light)));
        yield return Wait.For(Thunder(Between(500, 900)));
    }

    IEnumerator<Wait> Strike()
    {
        if (Camera.Main.OrNull() is not { } camera)
            yield break;
        var place = Target(camera);
        var away = Vector3.Distance(place, camera.Position with { Y = 0 });
        var bolt = LightningBolt.Make(Object, place, Math.Max(140, 2.2f * camera.Position.Y));
        strike.Object.Position = place with { Y = 30 };
        if (NavalFx.Available)
        {
            NavalFx.Ensure().SplashAt(place, 3.2f);
            NavalFx.Ensure().SplashAt(place + new Vector3(Between(-4, 4), 0, Between(-4, 4)), 2.2f);
        }
        yield return Wait.For(
            Flicker(light =>
            {
                Shine(light, 0.1f * light);
                strike.Intensity = 9 * light;
                bolt.Shine(light);
            })
        );
        bolt.Object.Destroy();
        yield return Wait.For(Thunder(away));
    }

    /// Where a ray through the view meets the sea; towards the horizon, well ahead.
    static Vector3 Target(Camera camera)
    {
        var up = Random.Shared.NextSingle() < 0.25f ? 0.97f : Between(0.35f, 0.85f);
        var (from, along) = camera.Ray(new Vector2(Between(0.12f, 0.88f) * camera.PixelWidth, (1 - up) * camera.PixelHeight));
        if (along.Y < -0.02f)
            return (from - along * (from.Y / along.Y)) with { Y = 0 };
        var ahead = camera.Object.Forward with { Y = 0 };
        return (camera.Position + (ahead.LengthSquared() > 1e-4f ? Vector3.Normalize(ahead) * 500 : Vector3.Zero)) with { Y = 0 };
    }

    IEnumerator<Wait> Thunder(float away)
    {
        yield return Wait.For(Math.Clamp(away / SpeedOfSound, 0.3f, 2.6f));
        var clap = claps[Array.FindIndex(thunders, t => away <= t.UpTo)];
        var loud = 1 - 0.55f * Math.Clamp((away - 160) / 740, 0, 1);
        // The last one may still roll, and keeps its own pitch.
        thunder.PlayOnce(clap, loud * GameSettings.EffectsGain, Between(0.88f, 1.06f));
    }

    static float Between(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());

    static AudioClip? Clip(string name) => GameRes.Load<AudioClip>("Audio/Storm/" + name);
}
