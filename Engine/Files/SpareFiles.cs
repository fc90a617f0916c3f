using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Harrowdeep.Engine;

/// Replaces the documents of a busy folder as AtomicFile does, but writes each new version over a file that an older one of any
/// document has left. A disk that needn't find room for every version and clear it away again holds several times as many a second.
public sealed partial class SpareFiles(string folder)
{
    const int Here = -100,
        Exchange = 2;
    const int SetSignal = 10,
        SetLease = 1024,
        WriteLease = 1,
        NoLease = 2,
        HarmlessSignal = 23;
    const int OfHandle = 0x1000,
        Links = 4,
        LinksAt = 4;

    /// Oldest first: whoever was just opening a replaced version has the more time.
    readonly ConcurrentQueue<string> spares = [];
    int made;

    /// When this returns, the new version outlives a power cut. What must be on disk before it counts is done just before.
    public void Write(string path, ReadOnlySpan<byte> bytes, Action? beforeReplace = null)
    {
        if (!OperatingSystem.IsLinux())
        {
            AtomicFile.Write(path, bytes, ownerOnly: false, beforeReplace);
            return;
        }
        var spare = spares.TryDequeue(out var left) ? left : Path.Combine(folder, $"spare-{Interlocked.Increment(ref made)}.tmp");
        try
        {
            using (var file = left != null && Reopen(left) is { } free ? free : New(spare))
            {
                RandomAccess.Write(file, bytes, 0);
                RandomAccess.SetLength(file, bytes.Length);
                Disk.FlushContent(file);
            }
            beforeReplace?.Invoke();
        }
        catch
        {
            AtomicFile.Discard(spare);
            throw;
        }
        if (Rename(Here, spare, Here, path, Exchange) != 0)
        {
            // A document's first version, or a file system that can't exchange.
            AtomicFile.Replace(spare, path);
            return;
        }
        // Until the folder is safe, a power cut would bring the old version back: only then may it be written over.
        Disk.FlushFolderOf(path);
        spares.Enqueue(spare);
    }

    /// A record as an indented document. Lets go of it before the disk works.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void WriteJson<T>(string path, T record, Action? beforeReplace = null) =>
        Write(path, Json.Fill(record, isIndented: true), beforeReplace);

    /// What an earlier run has left under this name may still count on the disk: it is not written over.
    static SafeFileHandle New(string path)
    {
        File.Delete(path);
        return File.OpenHandle(path, FileMode.CreateNew, FileAccess.ReadWrite);
    }

    /// Null when somebody still reads the old version, a backup has linked it, or it was tidied away.
    static SafeFileHandle? Reopen(string path)
    {
        SafeFileHandle file;
        try
        {
            file = File.OpenHandle(path, FileMode.Open, FileAccess.ReadWrite);
        }
        catch (IOException)
        {
            return null;
        }
        if (IsOnlyOurs(file))
            return file;
        file.Dispose();
        return null;
    }

    /// The system grants a lease for writing only on a file that nobody else has open.
    static bool IsOnlyOurs(SafeFileHandle file)
    {
        Span<uint> facts = stackalloc uint[64];
        if (Status(file, "", OfHandle, Links, facts) != 0 || facts[LinksAt] != 1)
            return false;
        // Should somebody open it at this very moment, the system tells us by a signal, and its usual one would end the process.
        if (Control(file, SetSignal, HarmlessSignal) != 0 || Control(file, SetLease, WriteLease) != 0)
            return false;
        return Control(file, SetLease, NoLease) == 0;
    }

    [LibraryImport("libc", EntryPoint = "renameat2", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Rename(int fromFolder, string from, int toFolder, string to, uint how);

    [LibraryImport("libc", EntryPoint = "statx", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Status(SafeFileHandle file, string path, int how, uint wanted, Span<uint> facts);

    [LibraryImport("libc", EntryPoint = "fcntl")]
    private static partial int Control(SafeFileHandle file, int command, int value);
}
