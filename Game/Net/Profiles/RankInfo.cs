namespace Harrowdeep.Net.Profiles;

/// A captain's standing in the pirate ranking, as the captain reads it.
public sealed class RankInfo
{
    public string day = "";
    public int captains;
    public int rank; // 0: not ranked yet
    public int position;
    public long points;
    public float a;
    public float b;
    public float c;
    public float d;
    public float e;
    public long[] cutoffs = [];
    public long xp;
    public long elp;
    public long renown;
    public int level = 1;
    public int eliteLevel;
    public int eventsWeek;
    public int renownGrade;
    public int scars;
    public int streak;
}
