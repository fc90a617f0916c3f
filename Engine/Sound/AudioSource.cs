using System.Numerics;

namespace Harrowdeep.Engine;

/// A place that sounds. Its values may change at any time; the ear hears them slide.
public sealed class AudioSource : Component
{
    /// A sound that this source has begun, with its own part of loudness and pitch, and its own side.
    readonly record struct Sounding(Voice Voice, int Turn, float Volume, float Pitch, float Pan = 0)
    {
        readonly (float Left, float Right) side = Sides(Pan);

        public bool IsOver => Voice == null || Voice.IsFree || Voice.Turn != Turn;

        public void Set(float left, float right, float pitch) =>
            (Voice.Left, Voice.Right, Voice.Speed) = (left * Volume * side.Left, right * Volume * side.Right, pitch * Pitch);

        public void End()
        {
            if (!IsOver)
                Voice.End();
        }
    }

    readonly List<Sounding> extra = [];
    Sounding main;

    public AudioClip? Clip { get; set; }
    public bool IsLooping { get; set; }
    public bool PlaysAtStart { get; set; } = true;
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;

    /// -1 left to 1 right, for sounds without a place.
    public float Pan { get; set; }
    public bool IsMuted { get; set; }

    /// 0 is heard alike everywhere, 1 comes from its place in the scene.
    public float Spatial { get; set; }

    /// Full loudness up to the first distance, none from the second on; straight between.
    public float Near { get; set; } = 10;
    public float Far { get; set; } = 200;

    public bool IsPlaying => !main.IsOver;
    public bool IsInEarshot => Spatial < 1 || Mixer.Ear is not var (place, _) || Vector3.Distance(Position, place) < Far;

    public void Play()
    {
        Stop();
        if (Clip)
            main = Begin(Clip, 1, 1, IsLooping, Passage.None);
    }

    public void Stop()
    {
        main.End();
        main = default;
    }

    /// Sounds once beside whatever else this source plays.
    public void PlayOnce(AudioClip? clip, float volume = 1, float pitch = 1) => PlayOnce(clip, volume, pitch, Passage.None);

    /// Sounds once, as it is heard after such a way.
    public void PlayOnce(AudioClip? clip, float volume, float pitch, in Passage passage)
    {
        if (clip && Begin(clip, volume, pitch, false, passage) is { IsOver: false } once)
            extra.Add(once);
    }

    /// Nobody looks after it any longer: it plays to its end, or fades out within some seconds, and its object goes with it.
    public void LeaveToEnd(float fadeSeconds = float.PositiveInfinity) => StartRoutine(End(Volume / fadeSeconds));

    protected override void OnStart()
    {
        if (PlaysAtStart && !IsPlaying)
            Play();
    }

    protected override void OnDisable()
    {
        Stop();
        foreach (var once in extra)
            once.End();
        extra.Clear();
    }

    protected override void OnCopied() => main = default;

    IEnumerator<Wait> End(float fall)
    {
        // A scene that takes long to load is no reason to break off.
        for (; IsPlaying && Volume > 0; Volume -= fall * Math.Min(Clock.UnscaledDelta, 0.25f))
            yield return Wait.NextFrame;
        Object.Destroy();
    }

    Sounding Begin(AudioClip clip, float ownVolume, float ownPitch, bool isLooping, in Passage passage)
    {
        if (App.Headless || IsDestroyed)
            return default;
        var (left, right) = Loudness();
        if (Mixer.Take((left + right) * ownVolume, isLooping) is not { } free)
            return default;
        var begun = new Sounding(free, free.Turn + 1, ownVolume, ownPitch, passage.Pan);
        // Before it plays: the sound thread may take it up at once.
        begun.Set(left, right, Pitch);
        free.Play(clip, isLooping, passage);
        return begun;
    }

    /// Once a frame: the voices learn what the game has changed.
    internal void Follow()
    {
        if (main.IsOver && extra.Count == 0)
            return;
        var (left, right) = Loudness();
        if (!main.IsOver)
        {
            main.Set(left, right, Pitch);
            main.Voice.IsLooping = IsLooping;
        }
        for (var i = extra.Count - 1; i >= 0; i--)
            if (extra[i].IsOver)
                extra.RemoveAt(i);
            else
                extra[i].Set(left, right, Pitch);
    }

    internal (float Left, float Right) Loudness()
    {
        var volume = IsMuted || Object.IsHidden ? 0 : Math.Max(0, Volume);
        var pan = Pan;
        if (Spatial > 0 && Mixer.Ear is var (place, side))
        {
            var way = Position - place;
            var far = way.Length();
            var heard = 1 - Math.Clamp((far - Near) / Math.Max(0.01f, Far - Near), 0, 1);
            volume *= float.Lerp(1, heard, Spatial);
            if (far > 0.01f)
                pan = float.Lerp(pan, Vector3.Dot(way, side) / far * 0.7f, Spatial);
        }
        var (left, right) = Sides(pan);
        return (volume * left, volume * right);
    }

    /// Equal power: a sound that wanders stays as loud.
    static (float Left, float Right) Sides(float pan)
    {
        var (right, left) = MathF.SinCos((Math.Clamp(pan, -1, 1) + 1) * MathF.PI / 4);
        return (left * MathF.Sqrt(2), right * MathF.Sqrt(2));
    }
}
