namespace Harrowdeep.Engine;

/// Where the program finds and keeps its files.
public static class Folders
{
    /// Shipped with the program, read only.
    public static string Data { get; set; } = Path.Combine(AppContext.BaseDirectory, "Data");

    /// The user's own: preferences, downloads.
    public static string Persistent { get; set; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Harrowdeep");
}
