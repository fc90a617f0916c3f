namespace Harrowdeep.Tests.Sea;

/// A captain with a device of his own, who can put to sea as often as he likes.
sealed class Sailor(Harbour harbour, string name, params string[] signIn)
{
    string Folder => Path.Combine(harbour.Folder, name);

    /// Starts a client that plays what the option names, with its own values if it has any. Its results, pictures and log lie in the captain's folder.
    public ClientRun Plays(string option, params string[] more)
    {
        Directory.CreateDirectory(Folder);
        _ = harbour.Sea;
        string[] arguments = [.. option.Split(' '), Folder, .. more, .. signIn, "--join-local", "--persistent-folder", Path.Combine(Folder, "device")];
        return new ClientRun(harbour, harbour.Client(arguments, Path.Combine(Folder, "client.log")), Folder, option);
    }
}
