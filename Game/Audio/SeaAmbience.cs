using Harrowdeep.UI.Settings;

namespace Harrowdeep.Audio;

/// The sound of the open sea under a scene.
public sealed class SeaAmbience : Component
{
    const string Clip = "Audio/SeaAmbience";

    /// Share of the ambience's loudness.
    public float volume = 0.35f;

    AudioSource? source;

    protected override void OnStart()
    {
        if (App.Headless) { Enabled = false; return; }
        if (GameRes.Load<AudioClip>(Clip) is not { } clip)
        {
            Log.Warning($"Sea ambience clip missing (Resources/{Clip}).");
            return;
        }
        source = Object.Add<AudioSource>();
        (source.Clip, source.IsLooping, source.PlaysAtStart, source.Volume) = (clip, true, false, volume * GameSettings.AmbienceGain);
        source.Play();
    }

    protected override void OnUpdate()
    {
        if (source) source.Volume = volume * GameSettings.AmbienceGain;
    }
}
