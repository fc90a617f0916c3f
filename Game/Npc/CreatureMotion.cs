/*
 * Animates a creature's model by formula instead of recorded clips. OnCreate finds the joints by
 * name and keeps each with its rest pose; OnLateUpdate then builds every pose anew from that rest
 * pose, so swings never add up over time. Attack only stamps the time of the strike, from which
 * Blow derives a short curve that Move mixes into neck, claws and wings. A random seed shifts each
 * creature's clock, so that several don't move in step.
 */
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Npc;

/// Moves a sea creature's joints: coils that rise one after the other, legs that walk, wings that beat, and a blow when it strikes.
[Order(600)]
public sealed class CreatureMotion : Component
{
    enum Kind : byte
    {
        Bob,
        Sway,
        Paddle,
        Claw,
        Wing,
        Swish,
        Stalks,
    }

    sealed record Joint(SceneObject Object, Kind Kind, float Phase, float Side, Vector3 Place, Quaternion Turn);

    /// How the names of joints begin, and what they do; the first that fits.
    static readonly (string Name, Kind Kind)[] names =
    [
        ("Reefcoil_Hump", Kind.Bob),
        ("Reefcoil_Neck", Kind.Sway),
        ("Reefcoil_Tail", Kind.Swish),
        ("Duskwing_Tail", Kind.Swish),
        ("Clawmaw_Leg_", Kind.Paddle),
        ("Clawling_Leg_", Kind.Paddle),
        ("Clawmaw_Claw_", Kind.Claw),
        ("Clawling_Claw_", Kind.Claw),
        ("Clawmaw_EyeStalks", Kind.Stalks),
        ("Clawling_EyeStalks", Kind.Stalks),
        ("Duskwing_Wing_", Kind.Wing),
    ];

    readonly List<Joint> joints = [];
    readonly float seed = Random.Shared.NextSingle() * 10;

    /// <summary>
    /// Starts far enough back that no blow plays when the clock is near zero.
    /// </summary>
    public double LastAttack { get; private set; } = -10;

    /// The creature strikes. False when the ship has no such model.
    public static bool Attack(SceneObject npc)
    {
        var motion = npc.AllBelow<CreatureMotion>(true).FirstOrDefault();
        if (!motion)
            return false;
        motion.LastAttack = Clock.Time;
        return true;
    }

    protected override void OnCreate()
    {
        foreach (var place in Object.Tree(withInactive: true))
        foreach (var (name, kind) in names)
        {
            if (!place.Name.StartsWith(name, StringComparison.Ordinal) || place.Name.EndsWith("_Fin", StringComparison.Ordinal))
                continue;
            // The side is read right after the prefix, the number from the last character.
            // Clawmaw_Leg_L2 would get phase 2 * 0.9 + pi = 4.94, half a cycle from the right leg
            // of that number. Only Bob and Paddle use the digit, so other names needn't end in
            // one.
            var (digit, isLeft) = (place.Name[^1] - '0', place.Name.AsSpan(name.Length).StartsWith("L"));
            var phase = kind switch
            {
                Kind.Bob => digit * 1.15f,
                Kind.Paddle => digit * 0.9f + (isLeft ? MathF.PI : 0),
                Kind.Claw => isLeft ? 0 : 1.7f,
                Kind.Wing when place.Name.EndsWith("_Tip", StringComparison.Ordinal) => -1.1f,
                _ => 0,
            };
            joints.Add(new(place, kind, phase, isLeft ? -1 : 1, place.LocalPosition, place.LocalRotation));
            break;
        }
    }

    protected override void OnLateUpdate()
    {
        if (!GameSettings.CreatureAnimation)
            return;
        // The strike's age is capped at 2 s, past the blow's end. At 0.325 s the blow is -0.4 +
        // 1.4 * 0.5 = 0.3.
        var (t, blow) = (Clock.Time + seed, Blow((float)Math.Min(2, Clock.Time - LastAttack)));
        var (ahead, side, up) = (Object.Forward, Object.Right, Object.Up);
        foreach (var joint in joints)
            if (joint.Object)
                Move(joint, t, blow, ahead, side, up);
    }

    /// <summary>
    /// The blow is negative while winding up and has its own factor there: a claw draws back by up
    /// to 0.4 * 150 = 60 degrees, then strikes 28 degrees the other way.
    /// </summary>
    static void Move(Joint joint, double t, float blow, Vector3 ahead, Vector3 side, Vector3 up)
    {
        // The axes are the creature's directions in the world, but a joint's rotation is relative
        // to its parent, so they are first turned into the parent's frame.
        var toParent = Quaternion.Inverse(joint.Object.Parent.OrNull()?.Rotation ?? Quaternion.Identity);
        var phase = joint.Phase;
        // csharpier-ignore
        joint.Object.LocalRotation = joint.Kind switch
        {
            Kind.Bob    => About(ahead, 6 * Sin(0.9f * t + phase)) * joint.Turn,
            Kind.Sway   => About(up, 9 * Sin(0.7f * t)) * About(side, 3 * Sin(1.1f * t) + blow * (blow < 0 ? 45 : 38)) * joint.Turn,
            Kind.Paddle => About(ahead, joint.Side * 11 * Sin(2.2f * t + phase)) * About(up, 15 * Sin(2.2f * t + phase + 1.2f)) * joint.Turn,
            Kind.Claw   => About(side, 6 * Sin(0.8f * t + phase) + blow * (blow < 0 ? 150 : 28)) * joint.Turn,
            Kind.Wing   => About(ahead, joint.Side * (13 * Sin(1.5f * t + phase) + 4 + 10 * blow)) * joint.Turn,
            Kind.Swish  => About(up, 14 * Sin(1.6f * t)) * joint.Turn,
            _           => About(up, 12 * Sin(1.4f * t)) * joint.Turn,
        };
        if (joint.Kind == Kind.Bob)
            joint.Object.LocalPosition = joint.Place + Vector3.Transform(up, toParent) * (1.3f * Sin(1.25f * t + phase));

        Quaternion About(Vector3 axis, float degrees) =>
            Quaternion.CreateFromAxisAngle(Vector3.Transform(axis, toParent), degrees * MathF.PI / 180);
    }

    /// <summary>
    /// Takes a double so that a long-running clock keeps its precision; only the result is
    /// narrowed.
    /// </summary>
    static float Sin(double angle) => (float)Math.Sin(angle);

    /// A wind-up down to -0.4, the blow up to 1, and the way back; over after 1.1 s.
    static float Blow(float t) =>
        t switch
        {
            < 0 or > 1.1f => 0,
            < 0.25f => -1.6f * t,
            < 0.4f => -0.4f + 1.4f * (t - 0.25f) / 0.15f,
            _ => Math.Clamp(1 - (t - 0.4f) / 0.7f, 0, 1),
        };
}
