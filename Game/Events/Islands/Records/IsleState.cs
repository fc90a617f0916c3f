namespace Harrowdeep.Events;

/// An island as it is now. Times are whole seconds since 1970.
public sealed class IsleState
{
    public string id = "";
    public string name = "";
    public string biome = "";
    public string map = "";
    public float keepX; // in the world
    public float keepZ;
    public string ownerGuildId = ""; // empty: nobody's
    public string ownerTag = "";
    public long capturedAt;
    public long protectedUntil;
    public bool siege;
    public long siegeStartedAt; // also of the last one
    public long lastDamageAt;
    public List<IsleTowerState> towers = []; // one a stand
    public List<IsleContribution> contributions = []; // of the running siege
    public List<IsleHistory> history = []; // newest first

    public bool IsHeld => ownerGuildId.Length > 0;

    public string Status(long now)
    {
        if (siege)
            return "Under siege";
        if (now < protectedUntil)
            return "Protected";
        return IsHeld ? "Held" : "Unclaimed";
    }

    /// One that nothing changes any more.
    public IsleState Copy()
    {
        var copy = (IsleState)MemberwiseClone();
        copy.towers = towers.ConvertAll(static tower => tower.Copy());
        copy.contributions = contributions.ConvertAll(static share => share.Copy());
        copy.history = [.. history];
        return copy;
    }
}
