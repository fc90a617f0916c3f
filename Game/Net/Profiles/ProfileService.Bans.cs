namespace Harrowdeep.Net.Profiles;

/// Who may not come aboard.
public sealed partial class ProfileService
{
    /// What a banned captain reads, or null. No operation bans anyone yet.
    static string? BanOf(string uid) => null;
}
