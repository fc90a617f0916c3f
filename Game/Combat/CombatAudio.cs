using Harrowdeep.Audio;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// Guns, hits and wrecks as they are heard aboard the player's ship. The impact, high and quiet, is also the click of every button:
/// from `ClickFrom` on a latch sounds instead of oak, recorded so deep that it fits the same pitches.
public sealed class CombatAudio : Component
{
    const float SplashLow = 0.85f,
        SplashHigh = 1.1f,
        ClickFrom = 1.6f;

    /// A click is over so soon that the ear takes it for quieter than it is.
    const float ClickGain = 1.7f;

    /// Metres up to which guns are heard in full, and from which on only this share is left.
    const float Near = 45,
        Far = 240,
        FarShare = 0.28f;

    /// Metres a second, and metres in which the air takes two thirds of the heights that are left.
    const float SpeedOfSound = 343,
        AirTakes = 85,
        Highest = 20000;

    /// How much of a stroke the shores answer, beside the ship and far away. Metres from which on it comes wholly from one side.
    const float NearEcho = 0.4f,
        FarEcho = 1.9f,
        Aside = 35,
        Widest = 0.75f;

    /// In a din one near stroke at a time stands in front. Seconds for which it holds back far ones, and what is left meanwhile
    /// of those beside the ship and far away.
    const double Holds = 0.5;
    const float NearBehind = 0.45f,
        FarBehind = 0.35f;

    /// Seconds between two that are told apart.
    const double Apart = 0.15;

    /// What special shot adds to its blow.
    // csharpier-ignore
    static readonly (string Sound, string[] Ammo)[] special =
    [
        ("HitBlast",   ["explosive", "flare"]),
        ("HitFire",    ["heated", "burning_ice"]),
        ("HitIce",     ["ice"]),
        ("HitScatter", ["shrapnel", "splinter", "hollow", "grape"]),
        ("HitCracker", ["confetti"]),
        ("HitGhost",   ["skull"]),
    ];

    static CombatAudio? instance;

    readonly Takes shots = new("AutocannonShot"),
        impacts = new("CannonImpact"),
        splashes = new("CannonSplash");
    readonly Takes struck = new("HullStruck"),
        clicks = new("Click"),
        sinkings = new("ShipSinking"),
        falls = new("TowerFall");
    readonly Dictionary<string, Takes> blows = [];
    AudioSource source = null!;
    double lastFront,
        lastStruck,
        lastBlow;

    public static CombatAudio Ensure()
    {
        if (instance)
            return instance;
        return instance = Scenes.Keep<CombatAudio>();
    }

    protected override void OnCreate()
    {
        source = Object.Add<AudioSource>();
        source.PlaysAtStart = false;
        foreach (var (sound, ammo) in special)
        {
            var takes = new Takes(sound);
            foreach (var kind in ammo)
                blows[kind] = takes;
        }
    }

    /// Pitches are speeds of playing; loudness is a share of the player's own for effects. What happens at a known place comes from
    /// there, later, duller and quieter the farther it is, so that in a great battle the guns around her keep their voices.
    public void PlayShot(float pitch, float volume, Vector3? at = null) => Play(shots, pitch, volume, at);

    public void PlayImpact(float pitch, float volume, Vector3? at = null)
    {
        if (pitch < ClickFrom)
            Play(impacts, pitch, volume, at);
        else
            Play(clicks, pitch, volume * ClickGain, null);
    }

    public void PlaySplash(float volume, Vector3? at = null) => Play(splashes, Between(SplashLow, SplashHigh), volume, at);

    /// A ball in a ship's side. In the player's own it is heard from within, and stands out from all that hits others.
    public void PlayHit(Vector3 at, SceneObject? ship, string? ammo)
    {
        if (ship && ship == MapRuntime.LocalShip() && Clock.Unscaled - lastStruck > Apart)
        {
            lastStruck = Clock.Unscaled;
            Play(struck, Between(0.92f, 1.08f), 1, null);
        }
        else
            PlayImpact(Between(0.9f, 1.1f), 0.8f, at);
        if (ammo == null || !blows.TryGetValue(ammo, out var blow) || Clock.Unscaled - lastBlow < Apart)
            return;
        lastBlow = Clock.Unscaled;
        Play(blow, Between(0.9f, 1.1f), 0.75f, at);
    }

    public void PlayShot() => PlayShot(1, 0.7f);

    public void PlayImpact() => PlayImpact(1, 0.85f);

    public void PlaySink(Vector3? at = null) => Play(sinkings, Between(0.9f, 1.05f), 1, at);

    public void PlayTowerFall(Vector3 at) => Play(falls, 1, 1, at);

    void Play(Takes takes, float pitch, float volume, Vector3? at)
    {
        var (share, way) = at is { } place && MapRuntime.LocalShip() is { } own ? Over(place - own.Position) : (1, Passage.None);
        source.PlayOnce(takes.Next(), GameSettings.EffectsGain * volume * share, pitch, way);
    }

    (float Share, Passage Way) Over(Vector3 way)
    {
        var far = way.Length();
        var distance = Math.Clamp((far - Near) / (Far - Near), 0, 1);
        var side = Camera.Main.OrNull() is { } camera ? Vector3.Dot(way, camera.Object.Right) / Math.Max(far, Aside) : 0;
        var (fall, since) = (MathF.Sqrt(distance), Clock.Unscaled - lastFront);
        var share = float.Lerp(1, FarShare, fall);
        if (distance == 0 && since > Apart)
            lastFront = Clock.Unscaled;
        else if (since < Holds)
            share *= float.Lerp(NearBehind, FarBehind, fall);
        return (
            share,
            new Passage(side * Widest, far / SpeedOfSound, Highest * MathF.Exp(-far / AirTakes), float.Lerp(NearEcho, FarEcho, distance))
        );
    }

    static float Between(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());
}
