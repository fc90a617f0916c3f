namespace Harrowdeep.Combat;

/// The voodoo shield: what the crew keeps up round the hull. It comes back only where a ship lies in peace.
public sealed partial class ShipHullHealth
{
    const float VpStillSeconds = 8,
        VpMinRegenShare = 0.01f,
        StillWithin = 1;
    const double HitPause = 1.05;

    float shieldBase,
        shieldRegain,
        untilRegain;
    Vector3 stillAt;
    double stillSince;

    /// The shield that the crew keeps up; the loadout strengthens it.
    public void ServerSetVoodoo(float most, float regainPerSecond)
    {
        if (!IsServer)
            return;
        shieldBase = Math.Max(0, most);
        shieldRegain = Math.Max(0, regainPerSecond);
        ServerRefreshVoodoo();
    }

    public void ServerRefreshVoodoo()
    {
        if (!IsServer)
            return;
        var most = shieldBase * (Get<ShipLoadout>()?.VoodooMultiplier ?? 1);
        if (MathF.Abs(VpMax - most) > 0.5f)
            VpMax = most;
        if (most < Vp)
            Vp = most;
    }

    public void ServerRestoreVoodoo(float saved)
    {
        if (!IsServer || saved <= 0 || IsSunk)
            return;
        ServerRefreshVoodoo();
        Vp = Math.Min(saved, VpMax);
    }

    /// Answers the change; a negative amount takes.
    public float ServerAddVoodoo(float amount)
    {
        if (!IsServer || IsSunk)
            return 0;
        var before = Vp;
        Vp = Math.Clamp(Vp + amount, 0, VpMax);
        return Vp - before;
    }

    void RegainShield()
    {
        untilRegain -= Clock.Delta;
        if (untilRegain > 0)
            return;
        untilRegain = 1;
        ServerRefreshVoodoo();
        var here = Position with { Y = 0 };
        if (Vector3.DistanceSquared(here, stillAt) > StillWithin * StillWithin || Clock.Time - LastHitTime < HitPause || InCombat)
        {
            stillAt = here;
            stillSince = Clock.Time;
        }
        if (Clock.Time - stillSince < VpStillSeconds || Vp >= VpMax)
            return;
        Vp = Math.Min(VpMax, Vp + Math.Max(shieldRegain, VpMax * VpMinRegenShare));
    }
}
