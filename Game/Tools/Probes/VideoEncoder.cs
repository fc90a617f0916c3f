using System.Buffers;
using System.Collections.Concurrent;
using System.ComponentModel;
using System.Diagnostics;

namespace Harrowdeep.Tools.Probes;

/// The program "ffmpeg" at the other end of a pipe. It gets its frames from a thread of its own: a slow or dead encoder never holds the game.
sealed class VideoEncoder
{
    public const int Fps = 30;

    const int MostWaiting = 12,
        LongestEndMs = 15_000;

    readonly record struct Frame(byte[] Pixels, int Size, int Copies);

    readonly Process process;
    readonly BlockingCollection<Frame> waiting = new(MostWaiting);
    readonly Task writing;
    int written;

    VideoEncoder(Process process)
    {
        this.process = process;
        writing = Task.Factory.StartNew(Feed, TaskCreationOptions.LongRunning);
    }

    /// Null when it is not to be had.
    public static VideoEncoder? Start(string file, int width, int height)
    {
        // csharpier-ignore
        var start = new ProcessStartInfo("ffmpeg",
        [
            "-hide_banner", "-loglevel", "error", "-y",
            "-f", "rawvideo", "-pix_fmt", "rgba", "-s", $"{width}x{height}", "-r", $"{Fps}", "-i", "-",
            "-c:v", "libx264", "-preset", "veryfast", "-crf", "20", "-pix_fmt", "yuv420p", "-movflags", "+faststart", file,
        ]) { RedirectStandardInput = true, CreateNoWindow = true };
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            return new VideoEncoder(Process.Start(start)!);
        }
        catch (Exception e) when (e is Win32Exception or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Recorder: ffmpeg not started: {e.Message}");
            return null;
        }
    }

    /// Waits only when the encoder is many frames behind.
    public void Write(ReadOnlySpan<byte> pixels, int copies)
    {
        if (writing.IsCompleted)
            return;
        var copy = ArrayPool<byte>.Shared.Rent(pixels.Length);
        pixels.CopyTo(copy);
        waiting.TryAdd(new Frame(copy, pixels.Length, copies), LongestEndMs);
    }

    /// Gives it time to finish the file; the number of frames in it.
    public int Finish()
    {
        waiting.CompleteAdding();
        if (!writing.Wait(LongestEndMs) || !process.WaitForExit(LongestEndMs))
            Log.Warning("Recorder: ffmpeg still works on the film");
        process.Dispose();
        return written;
    }

    void Feed()
    {
        try
        {
            using var pipe = process.StandardInput.BaseStream;
            foreach (var frame in waiting.GetConsumingEnumerable())
            {
                for (var i = 0; i < frame.Copies; i++, written++)
                    pipe.Write(frame.Pixels, 0, frame.Size);
                ArrayPool<byte>.Shared.Return(frame.Pixels);
            }
        }
        catch (IOException e)
        {
            Log.Warning($"Recorder: write failed: {e.Message}");
        }
    }
}
