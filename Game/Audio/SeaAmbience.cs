using Harrowdeep.UI.Settings;

namespace Harrowdeep.Audio;

/// The sound of the open sea under a scene.
public sealed class SeaAmbience : Component
{
    const string Clip = "Audio/SeaAmbience";

    /// Seconds in which the sea of one scene rises and that of the last one falls.
    const float Rise = 2;

    /// Share of the ambience's loudness.
    public float volume = 0.35f;

    AudioSource? source;

    protected override void OnStart()
    {
        if (App.Headless)
        {
            Enabled = false;
            return;
        }
        if (GameRes.Load<AudioClip>(Clip) is not { } clip)
        {
            Log.Warning($"Sea ambience clip missing (Resources/{Clip}).");
            return;
        }
        var sea = new SceneObject("Sea");
        sea.KeepAcrossScenes();
        source = sea.Add<AudioSource>();
        source.Clip = clip;
        source.IsLooping = true;
        source.PlaysAtStart = false;
        source.Volume = 0;
        source.Play();
    }

    protected override void OnUpdate()
    {
        if (!source)
            return;
        var risen = source.Volume + volume / Rise * Math.Min(Clock.UnscaledDelta, 0.25f);
        source.Volume = Math.Min(volume * GameSettings.AmbienceGain, risen);
    }

    protected override void OnDestroy()
    {
        if (source)
            source.LeaveToEnd(Rise);
    }
}
