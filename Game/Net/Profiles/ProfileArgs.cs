namespace Harrowdeep.Net.Profiles;

/// The command-line lookup of the whole game, and the secret that proves a sea server to the profile service.
public static class ProfileArgs
{
    public sealed class SecretFile
    {
        public string secret = "";
    }

    /// The argument after the first one that equals the flag in any case, or null.
    public static string? Get(string flag) => CommandLine.Get(flag);

    public static bool Has(string flag) => CommandLine.Has(flag);

    /// The whole number after the flag, or the default when there is none.
    public static int Number(string flag, int otherwise) => int.TryParse(Get(flag), out var number) ? number : otherwise;

    /// Where the profile service listens, and where it is looked for.
    public static int Port => Number("--profile-port", 7800);

    /// Null when there is no file or nothing in it; who needs the secret says what follows from that.
    public static string? ReadSecret()
    {
        try
        {
            return Json.Read<SecretFile>(HeldFile.ReadText(ServerSecret.Path))?.secret;
        }
        catch (Exception)
        {
            return null;
        }
    }
}
