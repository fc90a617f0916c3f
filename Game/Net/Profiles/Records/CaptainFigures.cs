namespace Harrowdeep.Net.Profiles;

/// The few fields of a stored captain that count for figures of all of them. Reading no more spares the garbage collector.
public sealed class CaptainFigures
{
    public string uid = "";
    public long lastLoginUnix;
    public string seaRun = "";
    public int level;
    public long gold;
    public long pearls;
    public long renown;
    public string lastMap = "";
}
