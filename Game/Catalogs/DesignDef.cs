namespace Harrowdeep.Catalogs;

/// The look of a captain's ship, with the small advantages that go with it.
public sealed class DesignDef
{
    public string Id = "";
    public string Name = "";
    public string Description = "";
    public string Visual = "";
    public DesignKind Kind;
    public int EliteLevel; // from which an elite design may be sailed
    public Currency Currency;
    public long Price;
    public float Dmg0; // damage bonus at the design's own elite level
    public float Dmg1; // and at the highest; other kinds have Dmg0 only
    public float Hp;
    public float VsEvent;
    public string AmmoAffinity = ""; // ammunition that earns AmmoBonus
    public float AmmoBonus;
    public float SpeedKn; // she is at least this fast
    public float HullTotal; // replaces the whole hull formula

    public float DamageBonus(int eliteLevel)
    {
        if (Kind != DesignKind.Elite || Dmg0 >= Dmg1)
            return Dmg0;
        var rise = EconomyCatalog.MaxEliteLevel - EliteLevel;
        return rise <= 0 ? Dmg0 : Dmg0 + (Dmg1 - Dmg0) * Math.Clamp((float)(eliteLevel - EliteLevel) / rise, 0, 1);
    }
}
