namespace Harrowdeep.Net.Profiles;

public sealed class AdminPlayerList
{
    public List<AdminPlayerRow> rows = [];
    public int total; // also those that were not sent
}
