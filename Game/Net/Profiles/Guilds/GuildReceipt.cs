namespace Harrowdeep.Net.Profiles;

/// That an order which moved money was carried out: when the same order comes again, this is its answer.
public sealed class GuildReceipt
{
    // csharpier-ignore-start
    public string order = "";           // its name
    public string kind = "";            // the operation
    public string uid = "";             // the captain who gave it
    public long gold;
    public long pearls;
    public long t;                      // Unix seconds
    // csharpier-ignore-end
}
