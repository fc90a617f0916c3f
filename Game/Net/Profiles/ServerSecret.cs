using System.Security.Cryptography;
using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// The file with the secret that proves sea servers to the profile service. The service makes it; sea servers on other machines get a copy.
static class ServerSecret
{
    const int Bytes = 32;
    const int LongestWaitMs = 10_000,
        WaitStepMs = 100;

    public static string Path => ProfileArgs.Get("--profile-secret-file") ?? ServerFolders.SecretPath("profile.local.json");

    /// For the service, at its start. A file that is there is never replaced: sea servers elsewhere may know what it holds.
    public static void MakeIfMissing()
    {
        var path = Path;
        try
        {
            if (!File.Exists(path))
                Make(path);
            if (Json.Read<ProfileArgs.SecretFile>(HeldFile.ReadText(path)) is not { secret.Length: > 0 })
                Log.Error($"{path} holds no secret. Put it back, or delete the file and start again: a new one is made then");
        }
        catch (Exception e)
            when (e is IOException or UnauthorizedAccessException or JsonException or FormatException or InvalidOperationException)
        {
            Log.Error($"{path}: {e.Message}");
        }
    }

    /// Of two services that start at once one makes it, and both read that one.
    static void Make(string path)
    {
        var beside = $"{path}.{Guid.NewGuid():N}";
        var made = new ProfileArgs.SecretFile { secret = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(Bytes)) };
        AtomicFile.Write(beside, Json.Write(made), ownerOnly: true);
        try
        {
            File.Move(beside, path, overwrite: false);
        }
        catch (IOException) when (File.Exists(path))
        {
            return;
        }
        finally
        {
            File.Delete(beside);
        }
        Disk.FlushFolderOf(path);
        Log.Info($"A new server secret lies in {path}. Sea servers on other machines need a copy of that file");
    }

    /// For a sea server, at its start: the service on its machine may just be making the file.
    public static void Await()
    {
        var isOfficeElsewhere = ProfileArgs.Get("--profile") != null;
        for (var waited = 0; !isOfficeElsewhere && !File.Exists(Path) && waited < LongestWaitMs; waited += WaitStepMs)
            Thread.Sleep(WaitStepMs);
        if (string.IsNullOrEmpty(ProfileArgs.ReadSecret()))
            Log.Error(
                $"This sea server has no secret, so nobody can come aboard: {Path} is missing or can't be read. The profile service makes it "
                    + "at its start; from another machine copy it here. Then start this server again"
            );
    }
}
