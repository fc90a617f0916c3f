namespace Harrowdeep.Events;

/// A stand, and the tower on it.
public sealed class IsleTowerState
{
    /// What `buildingLevel` says while the treasury is asked for the money.
    public const int AtTreasury = -1;

    public string slot = "";
    public string role = ""; // the tower's type; empty: no tower
    public int level = 1;
    public float hp = -1; // below 0: not known yet
    public float maxHp;
    public bool destroyed; // of older servers; a fallen tower leaves her stand empty
    public long buildEndsAt;
    public long repairEndsAt;
    public int buildingLevel; // 0: no work; 1: a new tower; above: an upgrade to that level

    public bool Built => role.Length > 0;
    public bool Busy => buildingLevel != 0;
    public bool IsStanding => Built && !destroyed;
    public bool IsRising => buildingLevel == 1 && buildEndsAt > 0;

    public IsleTowerState Copy() => (IsleTowerState)MemberwiseClone();
}
