/*
 * Carries each ball from muzzle to impact. Launch takes a rested ball, or builds one if none is
 * idle, and adds it to flying; FlyOn moves them all each frame. A ball whose Fly returns false
 * goes through Arrive, which picks hull blow or splash and shows the damage, and then returns to
 * idle.
 */
namespace Harrowdeep.Combat.Fx;

/// Balls in flight, and what they do where they come down.
public sealed partial class NavalFx
{
    const float HeavyHit = 1.35f,
        HeavySplash = 1.7f;

    static readonly Colour critical = new(1, 0.55f, 0.25f);

    readonly Stack<FxBall> idle = [];
    readonly List<FxBall> flying = [];

    void Launch(Vector3 from, Vector3 to, in ShotAim aim, float speed, SceneObject? follow, double firedAt)
    {
        var ball = idle.TryPop(out var ready) ? ready : new FxBall(Object, library);
        ball.Launch(from, to, aim, speed, follow, firedAt);
        flying.Add(ball);
    }

    void FlyOn()
    {
        // Backwards, so that a removal shifts only balls already handled.
        for (var i = flying.Count - 1; i >= 0; i--)
        {
            var ball = flying[i];
            if (ball.Fly())
                continue;
            // Off the list first, so DueOn stops counting this damage as its number appears. Rest
            // waits until after Arrive, which still reads the ball's aim and position.
            flying.RemoveAt(i);
            Arrive(ball);
            ball.Rest();
            idle.Push(ball);
        }
    }

    void Arrive(FxBall ball)
    {
        ref readonly var aim = ref ball.Aim;
        if (!aim.HasImpact)
            return;
        var at = ball.Position;
        var target = aim.Target.OrNull();
        var ammo = aim.Style?.Ammo;
        // Neither blow nor splash betrays a ship that nobody sees.
        if (target is { IsHidden: true })
            return;
        if (aim.Hits)
            Strike(at, ball.From - at, target, ammo, aim);
        else
            FallShort(at, ammo);
        // One ball carries the volley's whole damage: with 120 dealt and six hits, one shows 120
        // and the other five carry 0 and end here.
        if (aim.Dealt <= Felt)
            return;
        CombatFxPool.Ensure().SpawnDamageText(at, aim.Dealt, 0.95f, target, ball.From);
        if (aim.Style is { Crit: true })
            CombatFxPool.Ensure().SpawnLabel(at + Vector3.UnitY * 3, "Critical!", critical, 1, target);
    }

    void Strike(Vector3 at, Vector3 back, SceneObject? target, string? ammo, in ShotAim aim)
    {
        HullImpact(at, back, ammo == AmmoFx.Explosive ? HeavyHit : 1, target);
        if (ammo != null)
            AmmoFx.Ensure().Impact(at, back, ammo, aim.Style is { Crit: true } && aim.Dealt > Felt, target);
        CombatAudio.Ensure().PlayHit(at, target, ammo);
    }

    void FallShort(Vector3 at, string? ammo)
    {
        Splash(at, ammo == AmmoFx.Explosive ? HeavySplash : 1);
        if (ammo != null)
            AmmoFx.Ensure().Water(at, ammo);
        CombatAudio.Ensure().PlaySplash(0.45f, at);
    }
}
