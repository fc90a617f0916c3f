namespace Harrowdeep.Npc;

/// What captains' things do to a ship for a while: she sails or loads slower, or does nothing at all.
public sealed partial class NpcShipCombat
{
    double hexUntil;
    float hexSpeed = 1,
        hexReload = 1;
    bool isStunned;

    public bool Hexed => Clock.Time < hexUntil;

    /// Speed, reload and stun as they are now.
    public (float Speed, float Reload, bool IsStunned) DebugHex => Hexed ? (hexSpeed, hexReload, isStunned) : (1, 1, false);

    /// A new one replaces the old one entirely.
    public void ServerHex(float speedFactor, float reloadMul, bool stun, float seconds)
    {
        hexUntil = Clock.Time + seconds;
        hexSpeed = Math.Clamp(speedFactor, 0, 1);
        hexReload = Math.Max(1, reloadMul);
        isStunned = stun;
    }

    public void DevClearHex() => hexUntil = 0;
}
