namespace Harrowdeep.Net.Profiles;

/// The stored bans, oldest first; also what an operator gets.
public sealed class BanFile
{
    public List<AccountBan> bans = [];
}
