using Harrowdeep.Balance;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat;

/// Volleys and shots of those who have no style of their own. Where effects are there, they show them; without them, plain cannonballs fly,
/// with flash, splash and sounds, and the damage of a shot appears where its ball lands.
public sealed class ProjectilePool : Component
{
    const int Ready = 16;
    const float FxScale = 1.15f,
        SparkScale = 0.9f,
        SparkLife = 0.22f;
    const float SlowestBall = 8,
        ShortestFlight = 0.45f,
        LongestFlight = 2.8f,
        LowestArc = 1.2f,
        HighestArc = 10;

    static ProjectilePool? instance;

    readonly Stack<CannonProjectile> idle = [];
    Material ball = null!;

    public static ProjectilePool Ensure()
    {
        if (instance)
            return instance;
        var place = new SceneObject("ProjectilePool");
        instance = place.Add<ProjectilePool>();
        instance.Warm();
        return instance;
    }

    void Warm()
    {
        ball = Model.MaterialOf("Harrowdeep/Ship");
        for (var i = 0; i < Ready; i++)
            idle.Push(CannonProjectile.Make(Object, ball));
    }

    /// A whole volley as one ball, from a gun of the side that faces the target.
    public void FireVolley(SceneObject firer, SceneObject target, float dealt) =>
        FireFrom(firer, target, GameBalanceManager.Settings.playerMuzzleHeight, GameBalanceManager.Settings.playerProjectileSpeed, dealt);

    public void FireFrom(SceneObject firer, SceneObject target, float fallbackHeight, float speed, float dealt)
    {
        if (NavalFx.Available)
        {
            NavalFx.Ensure().FireBroadside(firer, target, dealt, impactFx: true, speed, null);
            return;
        }
        var ports = GunPorts.Resolve(firer, target.Position, out _);
        FireAt(firer.ToWorld(ports[ports.Count / 2]), target, fallbackHeight, speed, impactFx: true, dealt, firer);
    }

    /// A shot at a ship, which the ball follows. A speed of 0 is the usual one.
    void FireAt(Vector3 from, SceneObject? target, float fallbackHeight, float speed, bool impactFx, float dealt, SceneObject? firer)
    {
        if (target)
            Launch(from, ShipHitLocator.GetHitPoint(target, from, fallbackHeight), target, fallbackHeight, speed, impactFx, dealt, firer);
    }

    /// A shot at a place.
    public void Fire(Vector3 from, Vector3 to, float speed, bool impactFx, SceneObject? firer)
    {
        if (NavalFx.Available)
            NavalFx.Ensure().FireAtPoint(from, to, firer, speed);
        else
            Launch(from, to, null, 0, speed, impactFx, 0, firer);
    }

    void Launch(
        Vector3 from,
        Vector3 to,
        SceneObject? target,
        float fallbackHeight,
        float speed,
        bool impactFx,
        float dealt,
        SceneObject? firer
    )
    {
        var settings = GameBalanceManager.Settings;
        if (speed <= 0)
            speed = settings.playerProjectileSpeed;
        var way = to - from;
        var far = way.Length();
        // Out of the mist comes the ball alone.
        if (firer is not { IsHidden: true })
        {
            CannonMuzzleFx.Ensure().Spawn(from, way, FxScale);
            CombatAudio.Ensure().PlayShot(1, 0.7f, from);
        }
        var shot = idle.TryPop(out var ready) && ready ? ready : CannonProjectile.Make(Object, ball);
        shot.Launch(
            new CannonProjectile.Flight
            {
                From = from,
                To = to,
                Target = target,
                FallbackHeight = fallbackHeight,
                Seconds = Math.Clamp(far / Math.Max(speed, SlowestBall), ShortestFlight, LongestFlight),
                Arc = Math.Clamp(far * settings.projectileArcFactor, LowestArc, HighestArc),
                HasImpact = impactFx,
                Damage = dealt,
            },
            Arrive
        );
    }

    void Arrive(CannonProjectile shot, CannonProjectile.Flight flight)
    {
        if (flight.HasImpact && flight.Target.OrNull() is not { IsHidden: true })
        {
            CombatAudio.Ensure().PlayImpact(1, 0.85f, flight.To);
            CannonSplashFx.Ensure().Spawn(flight.To, FxScale);
            CombatFxPool.Ensure().SpawnSpark(flight.To, SparkScale, SparkLife);
        }
        if (flight.Damage > 0.01f)
            CombatFxPool.Ensure().SpawnDamageText(flight.To, flight.Damage, 0.95f, flight.Target.OrNull(), flight.From);
        idle.Push(shot);
    }
}
