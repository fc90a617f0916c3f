namespace Harrowdeep.Tests.Sea;

/// A captain with a device of his own, who can put to sea as often as he likes.
sealed class Sailor(Waters waters, string name, params string[] signIn)
{
    string Folder => Path.Combine(waters.Folder, name);

    /// Starts a client that plays what the option names, with its own values if it has any.
    /// Its results, pictures and log lie in the captain's folder.
    public ClientRun Plays(string option, params string[] more) =>
        new(waters, GoesToSea([.. option.Split(' '), Folder, .. more]), Folder, option);

    /// Starts a client that only joins, as a player's does.
    public SeaProcess GoesToSea(params string[] more)
    {
        _ = waters.Sea;
        Directory.CreateDirectory(Folder);
        string[] device = ["--persistent-folder", Path.Combine(Folder, "device")];
        return waters.Client([.. more, .. signIn, .. device, "--join-local"], Path.Combine(Folder, "client.log"));
    }
}
