namespace Harrowdeep.Net.Profiles;

/// That an order which moved money was carried out: when the same order comes again, this is its answer.
public sealed class GuildReceipt
{
    // csharpier-ignore-start
    public string order = "";           // its name
    public string kind = "";            // the operation
    public string uid = "";             // the captain who gave it
    public string realm = "";           // the sea whose islands it was for; none for what goes between purse and treasury
    public long gold;
    public long pearls;
    public long t;                      // Unix seconds
    // csharpier-ignore-end
}
