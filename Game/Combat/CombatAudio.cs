using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat;

/// The player's guns, hits and wrecks, heard alike from everywhere. The impact, high and quiet, is also the click of every button.
public sealed class CombatAudio : Component
{
    const int Voices = 8;
    const float SplashLow = 0.5f, SplashHigh = 0.62f;

    static CombatAudio? instance;

    readonly AudioSource[] voices = new AudioSource[Voices];
    AudioSource main = null!;
    AudioClip? shot, impact, sink;
    int next;

    public static CombatAudio Ensure()
    {
        if (instance) return instance;
        var place = new SceneObject("CombatAudio");
        place.KeepAcrossScenes();
        instance = place.Add<CombatAudio>();
        instance.Boot();
        return instance;
    }

    void Boot()
    {
        main = Source();
        (shot, impact, sink) = (Clip("AutocannonShot"), Clip("CannonImpact"), Clip("ShipSinking"));
        for (var i = 0; i < Voices; i++) voices[i] = Source();
    }

    /// Pitches are speeds of playing; loudness is a share of the player's own for effects.
    public void PlayShot(float pitch, float volume) => Voice(shot, pitch, volume);
    public void PlayImpact(float pitch, float volume) => Voice(impact, pitch, volume);
    public void PlaySplash(float volume) => Voice(impact, float.Lerp(SplashLow, SplashHigh, Random.Shared.NextSingle()), volume);

    public void PlayShot() => main.PlayOnce(shot, 0.7f * GameSettings.EffectsGain);
    public void PlayImpact() => main.PlayOnce(impact, 0.85f * GameSettings.EffectsGain);
    public void PlaySink() => main.PlayOnce(sink, GameSettings.EffectsGain);

    void Voice(AudioClip? clip, float pitch, float volume)
    {
        if (!clip) return;
        var voice = voices[next];
        next = (next + 1) % Voices;
        voice.Pitch = pitch;
        voice.PlayOnce(clip, GameSettings.EffectsGain * volume);
    }

    AudioSource Source()
    {
        var source = Object.Add<AudioSource>();
        source.PlaysAtStart = false;
        return source;
    }

    static AudioClip? Clip(string name)
    {
        var clip = GameRes.Load<AudioClip>("Audio/" + name);
        // The first shot shall not wait for it.
        if (clip) Task.Run(clip.Prepare);
        return clip;
    }
}
