namespace Harrowdeep.Engine;

/// Whether names in a list from outside are fit to become files here. A signed list can hold slips too.
public static class Outside
{
    const string ServerFolder = "Server";

    public static bool IsDigest(string? text) => text?.Length == 64 && text.All(char.IsAsciiHexDigit);

    /// A name for one file in a folder.
    public static bool IsFileName(string? name) =>
        !string.IsNullOrWhiteSpace(name)
        && name is not ("." or "..")
        && !name.EndsWith('.')
        && !name.EndsWith(' ')
        && !name.Any(static c => c < ' ' || "/\\:*?\"<>|".Contains(c));

    /// A path with "/" that stays below the game's folder and out of the operators' own.
    public static bool IsGamePath(string? path) =>
        path?.Split('/') is { } parts && parts.All(IsFileName) && !parts[0].Equals(ServerFolder, StringComparison.OrdinalIgnoreCase);
}
