namespace Harrowdeep.Events;

/// What a guild has done to an island's towers in the running siege.
public sealed class IsleContribution
{
    public string guildId = "";
    public string tag = "";
    public double damage;
    public long reachedAtMs; // its last hit, in milliseconds since 1970

    public IsleContribution Copy() => (IsleContribution)MemberwiseClone();
}
