/*
 * Checks every half second whether the effects gain is practically zero. While it is, Mute
 * silences live sources outside Music, including those started since the last check. Those it
 * silenced are kept in muted, and Release turns only them on again once the gain returns.
 */
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Audio;

/// Makes the effects switch absolute: while it is off, everything but music is silent, whoever started it.
public sealed class AudioGate : Component
{
    const float Every = 0.5f,
        Silence = 0.001f;
    const int MostLogged = 60;

    /// Sources that carry music; their owners follow the music's own switch.
    public static readonly HashSet<AudioSource> Music = [];

    static readonly HashSet<AudioSource> muted = [];
    double next;

    [StartUp(LoadType.AfterFirstScene)]
    static void Boot()
    {
        if (!App.Headless)
            Scenes.Keep<AudioGate>();
    }

    protected override void OnUpdate()
    {
        if (Clock.Unscaled < next)
            return;
        next = Clock.Unscaled + Every;
        Music.RemoveWhere(static source => source.IsDestroyed);
        if (GameSettings.EffectsGain <= Silence)
            Mute();
        else if (muted.Count > 0)
            Release();
    }

    static void Mute()
    {
        foreach (var source in Live.All<AudioSource>())
        {
            // One that something else muted stays out of the set, so Release leaves it alone.
            if (source.IsMuted || !source.IsLive || Music.Contains(source))
                continue;
            source.IsMuted = true;
            // Add is false for a source unmuted elsewhere since: it is muted again, but not logged
            // twice.
            if (muted.Add(source) && muted.Count <= MostLogged)
                Log.Info(
                    $"AudioGate: muted '{source.Name}' ({source.Clip.OrNull()?.Name ?? "no clip"}, playing {source.IsPlaying}) under '{source.Object.Root.Name}'"
                );
        }
    }

    static void Release()
    {
        // Some may have been destroyed since.
        foreach (var source in muted)
            if (source)
                source.IsMuted = false;
        muted.Clear();
    }
}
