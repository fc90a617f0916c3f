/*
 * Flies one cannonball from a gun to its target and calls back when it gets there. Make builds a
 * switched-off ball under the pool's object, Launch loads a Flight into it and switches it on, and
 * OnUpdate moves it until its seconds are up. It then switches itself off and can be launched
 * again. All balls share one mesh, which Round builds when the first is made.
 */
using Harrowdeep.Balance;

namespace Harrowdeep.Combat;

/// One plain ball: it flies in an arc to the side of its target that faces the gun, wherever she has sailed by then.
public sealed class CannonProjectile : Component
{
    /// Everything about one shot.
    public struct Flight
    {
        public Vector3 From,
            To;
        public SceneObject? Target;
        public float FallbackHeight,
            Seconds,
            Arc,
            Damage;
        /// <summary>
        /// The flight itself doesn't read this; it is handed on with the rest to the callback.
        /// </summary>
        public bool HasImpact;
    }

    const int Rings = 6,
        Sides = 10;

    static readonly Colour smoke = new(0.62f, 0.62f, 0.62f, 0.65f);
    static Mesh? shape;

    Trail trail = null!;
    Flight flight;
    float flown;
    Action<CannonProjectile, Flight>? arrived;

    internal static CannonProjectile Make(SceneObject pool, Material ball)
    {
        var place = new SceneObject("Cannonball", pool) { Active = false };
        var drawn = place.Add<MeshRenderer>();
        // The colour is baked into this shared mesh, so a changed cannonballColor shows only once
        // the mesh is built anew.
        drawn.Mesh = shape.OrNull() ?? (shape = Round());
        drawn.Material = ball;
        drawn.CastsShadows = false;
        var shot = place.Add<CannonProjectile>();
        shot.trail = place.Add<Trail>();
        shot.trail.Step = 0.15f;
        shot.trail.Colours = Gradient.Of([(0, smoke), (1, smoke)], [(0, smoke.A), (1, 0)]);
        return shot;
    }

    public void Launch(in Flight shot, Action<CannonProjectile, Flight> onArrive)
    {
        var settings = GameBalanceManager.Settings;
        flight = shot;
        flown = 0;
        arrived = onArrive;
        // The ball is used again and again, so the streak of its last flight has to go.
        trail.Clear();
        trail.Seconds = Math.Max(settings.trailTime, 0.45f);
        trail.Width = new Curve((0, Math.Max(settings.trailStartWidth, 0.35f)), (1, 0.04f));
        Object.LocalScale = new Vector3(settings.cannonballScale);
        Position = flight.From;
        Object.Active = true;
    }

    protected override void OnUpdate()
    {
        // Without a living target the last To stands, and the ball finishes its flight to that
        // point.
        if (flight.Target)
            flight.To = ShipHitLocator.GetHitPoint(flight.Target, flight.From, flight.FallbackHeight);
        flown += Clock.Delta;
        var share = Math.Clamp(flown / flight.Seconds, 0, 1);
        // The sine is 0 at both ends and 1 halfway, so the ball leaves the gun and arrives exactly
        // on the line, and rises by Arc in between.
        Position = Vector3.Lerp(flight.From, flight.To, share) + new Vector3(0, MathF.Sin(MathF.PI * share) * flight.Arc, 0);
        if (share < 1)
            return;
        // Off before the callback: if that launches this same ball again, switching it off
        // afterwards would undo the launch.
        Object.Active = false;
        arrived?.Invoke(this, flight);
    }

    /// A ball of one metre.
    static Mesh Round()
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        // The added half makes the cast to byte round instead of cutting off: 127.5 becomes 128.
        var colour = 255 * GameBalanceManager.Settings.cannonballColor.Vector + new Vector4(0.5f);
        var iron = new Rgba((byte)colour.X, (byte)colour.Y, (byte)colour.Z);
        for (var ring = 0; ring <= Rings; ring++)
        for (var side = 0; side < Sides; side++)
        {
            var (sin, cos) = MathF.SinCos(ring * MathF.PI / Rings);
            var (across, along) = MathF.SinCos(side * MathF.Tau / Sides);
            var normal = new Vector3(sin * across, cos, sin * along);
            vertices.Add(
                new Vertex
                {
                    Position = normal / 2,
                    Normal = normal,
                    Colour = iron,
                }
            );
        }
        for (var i = 0; i < Rings * Sides; i++)
        {
            // b is the next vertex on the same ring and wraps at its end: for i = 19 it is 10, not
            // 20.
            var (a, b) = (i, i / Sides * Sides + (i + 1) % Sides);
            triangles.AddRange([a, a + Sides, b, b, a + Sides, b + Sides]);
        }
        return new Mesh("Cannonball", [.. vertices], [.. triangles]);
    }
}
