using Harrowdeep.Balance;
using Harrowdeep.Ships;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat.Fx;

/// A volley: which of its balls hit, and when each gun speaks.
public sealed partial class NavalFx
{
    const float Ripple = 0.085f,
        Uneven = 0.035f; // seconds from gun to gun
    const float MuzzleRise = 0.12f,
        OwnShot = 0.22f,
        Felt = 0.01f;

    /// A gun whose turn comes.
    readonly record struct Charge(double At, SceneObject Firer, Vector3 Port, bool Starboard, ShotAim Aim, float Speed, float Lot);

    readonly List<Charge> charges = [];
    readonly Random chance = new();
    bool[] hits = new bool[32];

    /// A whole volley from ship to ship; `dealt` is what the server reports. A speed of 0 or less is the usual one.
    public void FireBroadside(SceneObject? firer, SceneObject? target, float dealt, bool impactFx, float speed, VolleyStyle? style)
    {
        if (!firer || !target)
            return;
        var ports = GunPorts.Resolve(firer, target.Position, out var starboard);
        if (speed <= 0)
            speed = GameBalanceManager.Settings.playerProjectileSpeed;
        var count = HitsOf(ports.Count, style?.HitFraction ?? (dealt > Felt ? VolleyStyle.UsualHits : 0), dealt);
        Recoil(firer);
        if (GameSettings.MinimalEffects)
        {
            Load(ports.Count / 2, 0, count > 0, dealt);
            return;
        }
        Draw(ports.Count, count);
        var isTold = dealt <= Felt;
        for (var i = 0; i < ports.Count; i++)
        {
            // The number comes with the first ball that hits.
            var tells = hits[i] && !isTold;
            Load(i, i * Ripple + chance.NextSingle() * Uneven, hits[i], tells ? dealt : 0);
            isTold |= tells;
        }

        void Load(int port, float delay, bool isHit, float told) =>
            charges.Add(
                new Charge(
                    Clock.Time + delay,
                    firer,
                    ports[port],
                    starboard,
                    new ShotAim(target, isHit, told, impactFx, style),
                    speed,
                    chance.NextSingle()
                )
            );
    }

    /// Her guns run back.
    static void Recoil(SceneObject firer)
    {
        for (var i = 0; i < firer.Children.Count; i++)
            if (firer.Children[i].Get<ShipLifeMotion>() is { } motion)
                motion.Fire();
    }

    /// How many balls of a volley hit: at least one when damage was done.
    internal static int HitsOf(int guns, float share, float dealt) =>
        Math.Clamp((int)MathF.Round(share * guns, MidpointRounding.ToEven), dealt > Felt ? 1 : 0, guns);

    /// Any so many of them.
    void Draw(int guns, int count)
    {
        if (hits.Length < guns)
            hits = new bool[guns * 2];
        for (var i = 0; i < guns; i++)
        {
            hits[i] = chance.Next(guns - i) < count;
            if (hits[i])
                count--;
        }
    }

    void FireWhatIsDue()
    {
        for (var i = 0; i < charges.Count; i++)
        {
            var charge = charges[i];
            if (charge.At > Clock.Time)
                continue;
            charges.RemoveAt(i--);
            if (charge.Firer && charge.Aim.Target)
                Fire(charge, charge.Firer, charge.Aim.Target);
        }
    }

    void Fire(in Charge charge, SceneObject firer, SceneObject target)
    {
        // What fights in the mist is not seen at all.
        if (firer.IsHidden && target.IsHidden)
            return;
        var muzzle = firer.ToWorld(charge.Port);
        var way =
            GunPorts.IsBowGun(firer) ? target.Position - muzzle
            : charge.Starboard ? firer.Right
            : -firer.Right;
        way = Level(way);
        // Out of the mist comes the ball alone.
        if (!firer.IsHidden)
        {
            Blast(muzzle, way, MuzzleRise, firer, charge.Aim.Style?.Cannon);
            CombatAudio.Ensure().PlayShot(float.Lerp(0.82f, 1.06f, chance.NextSingle()), 0.55f + 0.2f * charge.Lot, muzzle);
        }
        if (IsLocalShip(firer))
            CameraShake.Add(OwnShot);
        if (charge.Aim.Hits)
            Launch(muzzle, target.ToWorld(HullAimLocal(target, muzzle, charge.Lot)), charge.Aim, charge.Speed, target, charge.At);
        else
            Launch(muzzle, Beside(target, muzzle, way, charge.Lot), charge.Aim, charge.Speed, null, charge.At);
    }

    void Blast(Vector3 muzzle, Vector3 way, float rise, SceneObject? firer, string? cannon)
    {
        var turn = Turn.Along(way + Vector3.UnitY * rise);
        Play(NavalLayers.Muzzle, muzzle, turn, 1, firer);
        if (cannon is { Length: > 0 })
            AmmoFx.Ensure().Muzzle(muzzle, turn, cannon, firer);
    }

    /// A miss falls short or flies over, somewhat to one side.
    Vector3 Beside(SceneObject target, Vector3 muzzle, Vector3 way, float lot)
    {
        var ahead = target.Position - muzzle;
        ahead = new Vector2(ahead.X, ahead.Z).Length() > 0.1f ? Level(ahead) : way;
        var along = lot < 0.55f ? -float.Lerp(7, 16, chance.NextSingle()) : float.Lerp(9, 18, chance.NextSingle());
        var aside = float.Lerp(-11, 11, chance.NextSingle());
        return (target.Position + ahead * along + new Vector3(ahead.Z, 0, -ahead.X) * aside) with { Y = 0 };
    }

    /// Where a ball strikes, in the target's own space: along the side that faces the gun, by the lot from stern to bow.
    Vector3 HullAimLocal(SceneObject target, Vector3 from, float lot)
    {
        if (!ShipHitLocator.TryGetDeckBounds(target, out var hull))
            hull = new Bounds(new(-3, 0, -11.25f), new(3, 5.45f, 11.25f));
        var centre = hull.Centre;
        var side = target.ToLocal(from).X >= centre.X ? 1 : -1;
        return new Vector3(
            centre.X + side * 0.85f * hull.Size.X / 2,
            hull.Min.Y + 0.55f * hull.Size.Y + float.Lerp(-0.8f, 0.8f, chance.NextSingle()),
            centre.Z + 0.8f * hull.Size.Z / 2 * (2 * Math.Clamp(lot, 0, 1) - 1)
        );
    }

    /// One ball from place to place, which ends in the sea.
    public void FireAtPoint(Vector3 from, Vector3 to, SceneObject? firer, float speed)
    {
        if (speed <= 0)
            speed = GameBalanceManager.Settings.playerProjectileSpeed;
        if (firer is not { IsHidden: true })
        {
            Blast(from, Level(to - from), 0.1f, firer, null);
            CombatAudio.Ensure().PlayShot(float.Lerp(0.88f, 1.08f, chance.NextSingle()), 0.7f, from);
        }
        Launch(from, to, new ShotAim(null, false, 0, true, null), speed, null, Clock.Time);
    }

    static bool IsLocalShip(SceneObject ship) => MapRuntime.LocalShip() == ship;

    static Vector3 Level(Vector3 way)
    {
        way.Y = 0;
        return way.LengthSquared() > 1e-10f ? Vector3.Normalize(way) : Vector3.Zero;
    }
}
