using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Harrowdeep.Engine;

/// Everything that is heard. The device's own thread mixes the voices; without a device they run on in silence,
/// so that sounds end when they should.
public static unsafe class Mixer
{
    /// Sounds that are heard at once. Loops and what is just fading out come on top.
    public const int Voices = 32;
    const int Rate = 48000,
        MostFrames = 4096;

    static readonly Voice[] voices = [.. Enumerable.Range(0, 3 * Voices).Select(_ => new Voice())];
    static readonly Limiter limiter = new(Rate);
    static readonly Shores shores = new(Rate);
    static readonly float[] mix = new float[MostFrames * 2],
        strokes = new float[MostFrames];
    static SDL_AudioStream* device;
    static volatile float master = 1;
    static float gain = 1;
    static bool isOpen;

    /// Of the whole program.
    public static float Volume
    {
        get => master;
        set => master = Math.Clamp(value, 0, 1);
    }

    /// Silence without stopping anything, as while the player is in another window.
    public static bool IsMuted { get; set; }

    /// Where the player hears from: the main camera unless set.
    public static SceneObject? Listener { get; set; }

    public static int Playing => voices.Count(v => !v.IsFree);

    public static void Open()
    {
        if (isOpen || App.Headless)
            return;
        isOpen = true;
        Loop.On(Phase.Late, Update, 900);
        App.Ended += Close;
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            Log.Warning($"No sound: {SDL_GetError()}");
            return;
        }
        var wanted = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = 2,
            freq = Rate,
        };
        device = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &wanted, &Fill, 0);
        if (device == null)
        {
            Log.Warning($"No sound: {SDL_GetError()}");
            return;
        }
        SDL_ResumeAudioStreamDevice(device);
        Log.Info($"Sound: {SDL_GetCurrentAudioDriver()}");
    }

    static void Close()
    {
        if (device == null)
            return;
        // Cut off in the middle of a wave it would click.
        Volume = 0;
        SpinWait.SpinUntil(static () => gain == 0, 100);
        SDL_DestroyAudioStream(device);
        device = null;
    }

    /// A voice for a new sound. When all are taken the quietest makes room, or the new one is left out if that is it.
    /// Loops never do: nobody would start the sea again.
    internal static Voice? Take(float loudness, bool isLooping)
    {
        Voice? free = null,
            quietest = null;
        var heard = 0;
        foreach (var voice in voices)
        {
            if (voice.IsFree)
                free ??= voice;
            else if (!voice.IsLooping && !voice.IsEnding)
            {
                heard++;
                if (quietest == null || voice.Loudness < quietest.Loudness)
                    quietest = voice;
            }
        }
        if (isLooping || heard < Voices)
            return free;
        if (quietest!.Loudness >= loudness)
            return null;
        quietest.End();
        return free;
    }

    static void Update()
    {
        foreach (var source in Live.All<AudioSource>())
            source.Follow();
        if (device != null)
            return;
        foreach (var voice in voices)
            voice.Pass((int)(Clock.UnscaledDelta * Rate), Rate);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint user, SDL_AudioStream* stream, int more, int all)
    {
        for (var frames = more / (2 * sizeof(float)); frames > 0; frames -= MostFrames)
        {
            var count = Math.Min(frames, MostFrames);
            Mix(count);
            fixed (float* from = mix)
                SDL_PutAudioStreamData(stream, (nint)from, count * 2 * sizeof(float));
        }
    }

    static void Mix(int frames)
    {
        var room = mix.AsSpan(0, frames * 2);
        var echoing = strokes.AsSpan(0, frames);
        room.Clear();
        echoing.Clear();
        foreach (var voice in voices)
            voice.Mix(room, Rate, echoing);
        shores.Answer(echoing, room);
        limiter.Hold(room);
        var wanted = IsMuted ? 0 : master;
        for (var i = 0; i < room.Length; i += 2)
        {
            gain += Math.Clamp(wanted - gain, -0.002f, 0.002f);
            (room[i], room[i + 1]) = (Soften(room[i] * gain), Soften(room[i + 1] * gain));
        }
    }

    /// Many cannons at once press against the top instead of breaking through it.
    static float Soften(float x)
    {
        const float from = 0.7f;
        var far = MathF.Abs(x);
        return far <= from ? x : MathF.CopySign(from + (1 - from) * MathF.Tanh((far - from) / (1 - from)), x);
    }

    internal static (Vector3 Place, Vector3 Right)? Ear
    {
        get
        {
            if (Listener)
                return (Listener.Position, Listener.Right);
            return Camera.Main.OrNull() is { } camera ? (camera.Position, camera.Object.Right) : null;
        }
    }
}
