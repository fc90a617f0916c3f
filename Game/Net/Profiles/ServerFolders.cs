namespace Harrowdeep.Net.Profiles;

/// The profile service's folders: its documents, and beside them its settings and secrets.
public static class ServerFolders
{
    /// Named by `--profile-data`, else "data" in the operators' folder.
    public static string Data => Path.GetFullPath(ProfileArgs.Get("--profile-data") ?? Path.Combine(Folders.Server, "data"));

    /// Whoever makes the folder "config" later, or loses it, finds a sea without captains: the log must say where they are.
    public static void TellOfOthers()
    {
        if (ProfileArgs.Get("--profile-data") == null && Folders.OtherServer is { } other)
            Log.Warning($"This server uses {Folders.Server}, but there is data in {other} too: whatever is missing here may lie there");
    }

    /// The folder "config" beside a data folder; inside it when it has no parent. New secrets are written here, for their owner only.
    public static string ConfigBeside(string data)
    {
        var folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(data));
        return Path.Combine(Path.GetDirectoryName(folder) ?? folder, "config");
    }

    /// Secrets are looked for here, whoever asks: beside the data folder in use, else in the operators' folder.
    public static string SecretPath(string file)
    {
        var beside = Path.Combine(ConfigBeside(Data), file);
        return File.Exists(beside) ? beside : Path.Combine(Folders.Server, "config", file);
    }
}
