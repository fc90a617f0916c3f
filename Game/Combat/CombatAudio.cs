using Harrowdeep.Audio;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The player's guns, hits and wrecks, heard alike from everywhere. The impact, high and quiet, is also the click of every button:
/// from `ClickFrom` on a latch sounds instead of oak, recorded so deep that it fits the same pitches.
public sealed class CombatAudio : Component
{
    const float SplashLow = 0.85f, SplashHigh = 1.1f, ClickFrom = 1.6f;

    /// A click is over so soon that the ear takes it for quieter than it is.
    const float ClickGain = 1.7f;

    /// Metres up to which guns are heard in full, and from which on only this share is left.
    const float Near = 60, Far = 240, FarShare = 0.3f;

    static CombatAudio? instance;

    readonly Takes shots = new("AutocannonShot"), impacts = new("CannonImpact"), splashes = new("CannonSplash");
    readonly Takes clicks = new("Click"), sinkings = new("ShipSinking");
    AudioSource source = null!;

    public static CombatAudio Ensure()
    {
        if (instance) return instance;
        var place = new SceneObject("CombatAudio");
        place.KeepAcrossScenes();
        return instance = place.Add<CombatAudio>();
    }

    protected override void OnCreate()
    {
        source = Object.Add<AudioSource>();
        source.PlaysAtStart = false;
    }

    /// Pitches are speeds of playing; loudness is a share of the player's own for effects. What happens at a known place is
    /// quieter far from the player's ship, so that in a great battle the guns around her keep their voices.
    public void PlayShot(float pitch, float volume, Vector3? at = null) => Play(shots, pitch, volume * Carries(at));

    public void PlayImpact(float pitch, float volume, Vector3? at = null)
    {
        if (pitch < ClickFrom) Play(impacts, pitch, volume * Carries(at));
        else Play(clicks, pitch, volume * ClickGain);
    }

    public void PlaySplash(float volume, Vector3? at = null) =>
        Play(splashes, float.Lerp(SplashLow, SplashHigh, Random.Shared.NextSingle()), volume * Carries(at));

    public void PlayShot() => PlayShot(1, 0.7f);
    public void PlayImpact() => PlayImpact(1, 0.85f);
    public void PlaySink() => Play(sinkings, 1, 1);

    void Play(Takes takes, float pitch, float volume) => source.PlayOnce(takes.Next(), GameSettings.EffectsGain * volume, pitch);

    static float Carries(Vector3? at)
    {
        if (at is not { } place || MapRuntime.LocalShip() is not { } own) return 1;
        return float.Lerp(1, FarShare, Math.Clamp((Vector3.Distance(place, own.Position) - Near) / (Far - Near), 0, 1));
    }
}
