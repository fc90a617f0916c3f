/*
 * Shows on a client what one shot looks like; the damage is only displayed here, not applied.
 * OnFireFx calls SpawnShotFx, which fires a projectile from the pool for ships. For creatures it
 * plays the attack and starts CreatureHit, which runs over several frames: it sends the spray to
 * the prey, then shows the hit. The one surge system is built on first use, reused for later
 * strikes and destroyed with the ship.
 */
using Harrowdeep.Balance;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.World;

namespace Harrowdeep.Npc;

/// What is seen of her shots; a creature strikes, and a furrow of spray races to its prey.
public sealed partial class NpcShipCombat
{
    const float HitHeight = 3.2f,
        BlindShot = 20,
        BlindSide = 2.2f,
        WindUp = 0.3f,
        Lunge = 0.28f,
        Felt = 0.01f;

    static readonly Colour foam = new(1, 0.86f, 0.68f, 0.95f);
    static readonly Dictionary<string, Colour> surgeColours = new()
    {
        ["reefcoil"] = new(0.62f, 1, 0.88f, 0.95f),
        ["duskwing"] = new(0.45f, 1, 1, 0.9f),
    };

    ParticleSystem? surge;

    protected override void OnDestroy()
    {
        if (surge)
            surge.Object.Parent!.Destroy();
    }

    void SpawnShotFx(NetObject? at, float dealt)
    {
        if (Type is { creature: true })
        {
            CreatureMotion.Attack(Object);
            if (at)
                StartRoutine(CreatureHit(at.Object, dealt));
            return;
        }
        var pool = ProjectilePool.Ensure();
        var speed = GameBalanceManager.Settings.npcProjectileSpeed;
        var gun = Position + HitHeight * Vector3.UnitY + BlindSide * Object.Right;
        if (at)
            pool.FireFrom(Object, at.Object, HitHeight, speed, dealt);
        else if (!Object.IsHidden)
            pool.Fire(gun, gun with { Y = Position.Y } + Object.Forward * BlindShot, speed, impactFx: true, Object);
    }

    IEnumerator<Wait> CreatureHit(SceneObject prey, float dealt)
    {
        yield return Wait.For(WindUp);
        if (prey && Surge() is { } spray)
        {
            var from = Position with { Y = 0.2f };
            spray.Object.Position = from;
            spray.Clear();
            spray.Play();
            spray.RatePerMetre = 9;
            // The prey can vanish during a wait, so it is tested again each frame and after the
            // loop.
            for (var t = 0f; t < Lunge && prey; t += Clock.Delta)
            {
                var share = t / Lunge;
                // Eases in and out: a quarter of the time covers 0.16 of the way, half of it 0.5.
                // The end is the prey's place in this frame, so a moving ship is still met.
                var at = Vector3.Lerp(from, prey.Position, share * share * (3 - 2 * share));
                spray.Object.Position = at with { Y = OceanWaves.SampleHeight(at) + 0.2f };
                yield return Wait.NextFrame;
            }
            spray.RatePerMetre = 0;
            spray.Stop();
        }
        if (!prey)
            yield break;
        // A strike that did no damage shows no number and no hull impact, but still has its sound
        // and splash.
        if (dealt > Felt)
            CombatFxPool
                .Ensure()
                .SpawnDamageText(ShipHitLocator.GetHitPoint(prey, Position + 3 * Vector3.UnitY, 2.5f), dealt, 0.95f, prey, Position);
        if (prey.IsHidden)
            yield break;
        CombatAudio.Ensure().PlayImpact(Dice.Shared.Range(0.7f, 0.85f), 0.9f, prey.Position);
        if (!NavalFx.Available)
            yield break;
        NavalFx.Ensure().Splash(prey.Position, 2);
        if (dealt > Felt)
            NavalFx.Ensure().HullImpact(ShipHitLocator.GetHitPoint(prey, Position, 2.5f), Position - prey.Position, 1.2f, prey);
    }

    ParticleSystem? Surge()
    {
        // Null when there is no spray to build from; CreatureHit then leaves the spray out and
        // still shows the hit.
        if (surge || FxLibrary.Load()?.spray.OrNull() is not { } spray)
            return surge;
        var colour = surgeColours.GetValueOrDefault(Type!.id, foam);
        var place = new SceneObject("CreatureSurge");
        surge = FxBuilder.Looping(place, "Spray", spray, (0.55f, 0.9f), (3.5f, 7), (1.6f, 3.2f), colour);
        (surge.Most, surge.Object.LocalRotation) = (300, Turn.Along(Vector3.UnitY, Vector3.UnitZ));
        FxBuilder.Shape(surge, EmitterShape.Cone, 38, 1.2f);
        FxBuilder.Gravity(surge, 1.4f);
        FxBuilder.SizeOverLife(surge, 0.6f, 1.5f);
        FxBuilder.FadeOut(surge, Colour.White, Colour.White, 0.02f);
        return surge;
    }
}
