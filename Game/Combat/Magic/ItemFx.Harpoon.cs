/*
 * Harpoon starts the Throw routine, which moves the model and redraws the rope each frame until
 * flight, hold and drop are over, or until thrower or beast is gone. Gunwale and Wound choose the
 * two ends once, each in its owner's local space; Throw turns them back into world space every
 * frame, so the rope follows both as they move. Hang bends the rope between them. A throw that
 * runs to its end calls onHit once, on arrival or, if it was cut short before that, after the
 * loop.
 */
namespace Harrowdeep.Combat.Magic;

/// A harpoon flies from the gunwale with its rope behind it. The rope hangs while it pays out, draws tight when the barbs hold, and drops when it is cut.
public sealed partial class ItemFx
{
    const float ShortestThrow = 0.35f,
        ThrowArc = 0.07f,
        HarpoonLength = 3.2f;
    /// <summary>
    /// Seconds, counted from the moment the barbs hold, except that Drops begins after Holds. With
    /// the shortest flight of 0.35 the whole show takes 2.35 seconds.
    /// </summary>
    const float Tightens = 0.15f,
        Holds = 1.5f,
        Drops = 0.5f;
    const int RopePoints = 20;
    const float RopeWidth = 0.17f,
        Slack = 0.13f,
        Coils = 0.35f,
        Shiver = 0.4f,
        AboveWater = 0.15f;

    static readonly Colour hemp = new(0.74f, 0.62f, 0.42f);
    static readonly Property tint = "_BaseColor";

    public void Harpoon(SceneObject thrower, SceneObject beast, Action onHit) => StartRoutine(Throw(thrower, beast, onHit));

    IEnumerator<Wait> Throw(SceneObject thrower, SceneObject beast, Action onHit)
    {
        var hand = Gunwale(thrower, beast.Position);
        var wound = Wound(beast, thrower.Position);
        var root = new SceneObject("ItemFx_Harpoon", Object) { BelongsTo = thrower };
        var harpoon = GameRes.Load<Model>("Fx/Items/item_harpoon")?.Place("Harpoon", root);
        var rope = new SceneObject("Rope", root).Add<Lines>();
        (rope.Width, rope.Colours) = (RopeWidth, hemp);
        var points = new Vector3[RopePoints];
        // Settled at launch, so later movement does not change the time of the hit. The lower
        // limit also keeps t / flight from dividing by zero at no distance.
        var flight = Math.Max(ShortestThrow, Vector3.Distance(thrower.Position, beast.Position) / BallFlight.Harpoon);
        var holds = false;
        for (var t = 0f; t < flight + Holds + Drops && thrower && beast; t += Clock.Delta)
        {
            if (t >= flight && !holds)
            {
                holds = true;
                onHit();
            }
            var (from, to) = (thrower.ToWorld(hand), beast.ToWorld(wound));
            var arc = ThrowArc * Vector3.Distance(from, to);
            var share = Math.Min(t / flight, 1);
            var point = Vector3.Lerp(from, to, share) + Vector3.UnitY * (arc * MathF.Sin(MathF.PI * share));
            // The slope of the arc at this share, so the harpoon points along its own path. Once
            // it has arrived the slope is dropped and it lies along the straight line between the
            // ends.
            var way = Vector3.Normalize(to - from + Vector3.UnitY * (arc * MathF.PI * MathF.Cos(MathF.PI * share) * (share < 1 ? 1 : 0)));
            if (harpoon)
                (harpoon.Position, harpoon.Rotation) = (point, Turn.Along(way));
            // The rope is tied to the tail of the shaft, one harpoon length behind the point.
            Hang(points, from, point - way * HarpoonLength, t, t - flight);
            // Stays opaque until the last half second, then fades: 0.25 seconds before the end the
            // alpha is 0.5.
            rope.OwnBlock.Set(tint, Colour.White.Faded(Math.Clamp((flight + Holds + Drops - t) / Drops, 0, 1)));
            rope.Set(points);
            yield return Wait.NextFrame;
        }
        root.Destroy();
        if (!holds)
            onHit();
    }

    /// Held is how long the barbs have held, below 0 while it flies.
    static void Hang(Vector3[] rope, Vector3 from, Vector3 to, float time, float held)
    {
        // In flight held is negative and clamps to 1, fully slack. It falls to 0 within Tightens,
        // so held 0.075 gives 0.5, and stays there until Holds is over; then it climbs to 2,
        // passing 1 at held 1.75.
        var loose = held < Holds ? Math.Clamp(1 - held / Tightens, 0, 1) : Math.Min(2 * (held - Holds) / Drops, 2);
        var sag = Vector3.Distance(from, to) * Slack * loose;
        var shiver = held > 0 ? Shiver * MathF.Exp(-5 * held) * MathF.Sin(45 * held) : 0;
        // Sideways to the rope. The tiny offset keeps Normalize from getting a zero vector when
        // the rope hangs straight up and down.
        var aside = Vector3.Normalize(Vector3.Cross(to - from, Vector3.UnitY) + new Vector3(1e-4f, 0, 0));
        for (var i = 0; i < rope.Length; i++)
        {
            var share = i / (rope.Length - 1f);
            // 0 at both ends and 1 in the middle, so sag, coil and shiver leave the ends where
            // they are tied.
            var belly = 4 * share * (1 - share);
            var coil = Coils * Math.Min(loose, 1) * belly * MathF.Sin(16 * share - 20 * time);
            var at = Vector3.Lerp(from, to, share) + aside * coil + Vector3.UnitY * (belly * (shiver - sag));
            rope[i] = at with { Y = Math.Max(at.Y, AboveWater) };
        }
    }

    /// Where a throw meets the beast's skin above the water, in its own space. A box round its coils would be hit beside them.
    static Vector3 Wound(SceneObject beast, Vector3 from)
    {
        const float Aside = 4,
            Inside = 0.06f;
        var (best, nearest) = (new Vector3(0, AboveShip, 0), float.MaxValue);
        var middle = beast.Position;
        var way = Vector3.Normalize((middle - from) with { Y = 0 } + new Vector3(1e-4f, 0, 0));
        foreach (var part in beast.AllBelow<MeshRenderer>())
        {
            if (part is not { Enabled: true, CastsShadows: true, Mesh: { } mesh })
                continue;
            var world = part.Object.World;
            foreach (ref readonly var point in mesh.Vertices.AsSpan())
            {
                var at = Vector3.Transform(point.Position, world);
                if (at.Y < middle.Y + AboveWater)
                    continue;
                var along = Vector3.Dot(at - from, way);
                // Lowest score wins: distance along the throw plus four times the distance off its
                // line. A point 10 along and 1 aside scores 14 and beats one 8 along and 2 aside,
                // which scores 16.
                var score = along + Aside * (at - from - way * along).Length();
                if (score < nearest)
                    (best, nearest) = (at, score);
            }
        }
        // Sinks the barbs 6% of the way towards the middle. If no vertex qualified, best is still
        // the starting value above the origin, which is local already and must not be converted.
        return nearest < float.MaxValue ? beast.ToLocal(Vector3.Lerp(best, middle, Inside)) : best;
    }

    /// Where the line to a place crosses her rail, in her own space.
    static Vector3 Gunwale(SceneObject ship, Vector3 towards)
    {
        if (!ShipHitLocator.TryGetDeckBounds(ship, out var deck))
            return new Vector3(0, AboveShip, 0);
        var way = ship.ToLocal(towards) - deck.Centre;
        // The smaller factor belongs to the side that the line meets first. For a deck 10 wide and
        // a target 50 straight abeam, 4.5 / 50 gives 0.09, and the point lies 4.5 from the centre.
        // The 0.1 limits prevent a division by zero.
        var reach = Math.Min(
            0.45f * deck.Size.X / Math.Max(MathF.Abs(way.X), 0.1f),
            0.42f * deck.Size.Z / Math.Max(MathF.Abs(way.Z), 0.1f)
        );
        return (deck.Centre + way * reach) with { Y = deck.Min.Y + 0.8f * deck.Size.Y };
    }
}
