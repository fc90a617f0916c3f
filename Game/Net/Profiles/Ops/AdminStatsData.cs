namespace Harrowdeep.Net.Profiles;

/// All captains in numbers.
public sealed class AdminStatsData
{
    public const int Levels = 12,
        Days = 14;

    public int accounts;
    public int guests;
    public int new24h;
    public int new7d;
    public int active24h;
    public int active7d;
    public int banned;
    public int online;
    public long gold;
    public long pearls;
    public long renown;
    public long levelSum;
    public int[] levels = new int[Levels]; // the last one counts all higher ones, too
    public int[] newPerDay = new int[Days]; // today comes last
}
