using Harrowdeep.Balance;
using Harrowdeep.Combat;

namespace Harrowdeep.Npc;

/// What is seen of her shots.
public sealed partial class NpcShipCombat
{
    const float HitHeight = 3.2f, BlindShot = 20;

    void SpawnShotFx(NetObject? at, float dealt)
    {
        var pool = ProjectilePool.Ensure();
        if (at) pool.FireFrom(Object, at.Object, HitHeight, GameBalanceManager.Settings.npcProjectileSpeed, dealt);
        else pool.Fire(Position + new Vector3(0, HitHeight, 0), Position + Object.Forward * BlindShot, GameBalanceManager.Settings.npcProjectileSpeed, impactFx: true, Object);
    }
}
