using System.Text.RegularExpressions;

namespace Harrowdeep.Net.Profiles;

/// The rules for a captain's name and password: the login screen and the profile service refuse with the same words.
public static partial class LocalAccountStore
{
    const int ShortestName = 3,
        TooLongName = 17,
        ShortestPassword = 6;

    [GeneratedRegex(@"^[A-Za-z0-9_]+\z")]
    public static partial Regex NamePattern { get; }

    /// The message that refuses the name, or null.
    public static string? ValidateName(string? name)
    {
        var trimmed = (name ?? "").Trim();
        if (trimmed.Length == 0)
            return "Every captain needs a name.";
        if (trimmed.Length < ShortestName)
            return $"Captain names need at least {ShortestName} letters.";
        if (trimmed.Length >= TooLongName)
            return $"Keep it under {TooLongName} letters, the logbook is small.";
        return NamePattern.IsMatch(trimmed) ? null : "Letters, numbers and _ only.";
    }

    /// The message that refuses the password, or null.
    public static string? ValidatePassword(string? password)
    {
        if (string.IsNullOrEmpty(password))
            return "A password keeps pirates out of your hold.";
        return password.Length < ShortestPassword ? $"Passwords need at least {ShortestPassword} characters." : null;
    }

    /// From 0, as good as none, to 4.
    public static int PasswordStrength(string? password)
    {
        if (string.IsNullOrEmpty(password))
            return 0;
        var length = password.Length;
        var kinds = password.Select(KindOf).Distinct().Count();
        var strength =
            length < ShortestPassword ? 0
            : length < 10 ? 1
            : 2;
        if (kinds >= 2)
            strength += kinds >= 3 && length >= 8 ? 2 : 1;
        return Math.Clamp(strength, length >= ShortestPassword ? 1 : 0, 4);
    }

    static int KindOf(char c) =>
        char.IsLower(c) ? 0
        : char.IsUpper(c) ? 1
        : char.IsDigit(c) ? 2
        : 3;
}
