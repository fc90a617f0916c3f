/*
 * Keeps the pool of spirit that a ship spends and slowly regains. Only the peer with authority
 * changes Value, through Restore and TrySpend, and OnUpdate feeds Restore each frame until the
 * pool is full. A sloop's 80 at 8 a second fill from empty in 10 s.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat;

/// A ship's spirit: a pool that refills by itself.
public sealed partial class ShipResource : NetComponent
{
    // csharpier-ignore
    static readonly Dictionary<ShipClassId, (float Most, float Regain)> pools = new()
    {
        [ShipClassId.Sloop]       = ( 80, 8),
        [ShipClassId.Cutter]      = ( 80, 8),
        [ShipClassId.Stormcaller] = (120, 5),
        [ShipClassId.Elite]       = (130, 7),
    };

    public float maxResource = 100;
    public float regenPerSecond = 6;

    [NetValue]
    public partial float Value { get; private set; } = 100;

    public float Max => maxResource;
    /// <summary>
    /// A pool of almost nothing reads as empty, which avoids dividing by zero.
    /// </summary>
    public float Normalized => maxResource <= 0.01f ? 0 : Math.Clamp(Value / maxResource, 0, 1);

    protected override void OnSpawn()
    {
        if (IsServer)
            Value = maxResource;
    }

    protected override void OnUpdate()
    {
        if (HasAuthority && Value < maxResource)
            Restore(regenPerSecond * Clock.Delta);
    }

    /// <summary>
    /// The size and the regain are not network values, so Max and Normalized are right only on a
    /// peer where this has been called. A class without an entry gets 100 and 6.
    /// </summary>
    public void ConfigureForClass(ShipClassId ship)
    {
        (maxResource, regenPerSecond) = pools.GetValueOrDefault(ship, (100, 6));
        if (HasAuthority)
            Value = maxResource;
    }

    /// <summary>
    /// A negative amount counts as 0, so this can't drain the pool.
    /// </summary>
    public void Restore(float amount)
    {
        if (HasAuthority)
            Value = Math.Min(maxResource, Value + Math.Max(0, amount));
    }

    /// <summary>
    /// All or nothing: a cost equal to Value passes and leaves 0, a higher one takes nothing.
    /// </summary>
    public bool TrySpend(float cost)
    {
        if (!HasAuthority || cost > Value)
            return false;
        Value -= cost;
        return true;
    }
}
