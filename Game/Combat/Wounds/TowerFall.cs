/*
 * Plays a tower's collapse with a copy of the pieces kept below it under the name "Fall". Begin
 * makes the copy and puts this component on it; OnStart picks a direction to lean and gives the
 * pieces their moments and speeds; OnUpdate drives the rest by one clock. Until a piece's moment
 * comes, Lean sets its pose from the clock; after that, Fall moves it on step by step from where
 * Lean left it. Once nothing moves and the heap has grown, the clock alone runs on, until StaysFor
 * ends the ruin. Started ruins stand in a static list, through which ClearAt finds them.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.World;

namespace Harrowdeep.Combat.Wounds;

/// A tower's end: it cracks, leans and comes down in dust and spray.
/// What falls on its stand stays there as rubble until another tower is begun.
public sealed class TowerFall : Component
{
    const string Ruin = "Fall";
    const float Cracks = 0.9f,
        Breaks = 2.2f; // seconds after the last hit
    const float Leans = 0.24f; // radians, when it breaks
    /// <summary>
    /// With Breaks at 2.2, the last piece lets go by 2.9 s, the dust stops at 3.7 s and the heap is
    /// full at 3.8 s. DustFor must stay below Settles, or the fall can come to rest with its dust
    /// still pouring.
    /// </summary>
    const float LastFalls = 0.7f,
        Settles = 1.6f,
        DustFor = 1.5f;
    const float DustHeight = 3; // lower down it would fade into the stand
    const float Weight = 13,
        Sinks = 2.5f,
        Drowned = -5;
    const float StandReach = 9.4f,
        FootReach = 4;
    const float StaysFor = 900;

    static readonly List<TowerFall> fallen = [];

    struct Piece
    {
        public SceneObject Object;
        public Vector3 Start,
            Speed,
            Axis;
        public Quaternion Turn;
        public float Waits,
            Spin,
            Lies;
        public bool IsInSea,
            IsDown;
    }

    Piece[] pieces = [];
    SceneObject? tower;
    SceneObject? rubble;
    ParticleSystem? dust,
        grit;
    Vector3 lean;
    float time;
    bool hasBroken,
        isAtRest;

    /// False for what has no pieces to fall in.
    public static bool Begin(SceneObject tower)
    {
        // On true ShipWreckBreakup hides the tower and stops there; on false it goes on to split a
        // ship in two. So nothing may be made before this test.
        if (tower.FindBelow(Ruin).OrNull() is not { } ruin)
            return false;
        var fall = ruin.Copy(name: "Fall_" + tower.Name);
        fall.Position = ruin.Position;
        fall.Rotation = ruin.Rotation;
        fall.BelongsTo = tower;
        fall.Active = true;
        fall.Add<TowerFall>().tower = tower;
        return true;
    }

    /// Room for another tower.
    public static void ClearAt(Vector3 stand)
    {
        foreach (var fall in fallen)
            if (Vector3.DistanceSquared(fall.Position, stand) < StandReach * StandReach)
                fall.Object.Destroy();
    }

    protected override void OnStart()
    {
        fallen.Add(this);
        var (sin, cos) = MathF.SinCos(Any(0, MathF.Tau));
        // Level and of length 1, which Loosen and Lean count on. It must be set before the pieces
        // are loosened, since their waits and speeds are taken from it.
        lean = new Vector3(sin, 0, cos);
        pieces = [.. Object.Children.Where(static part => part.Name == "Piece").Select(Loosen)];
        rubble = Object.Find("Rubble");
        foreach (var place in Object.Tree())
            Hearth.Kindle(place);
        if (FxLibrary.Load() is { } library)
            MakeDust(library);
        Heap(0);
        if (!Object.IsHidden)
            CombatAudio.Ensure().PlayTowerFall(Position);
    }

    protected override void OnDestroy() => fallen.Remove(this);

    static float Any(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());

    /// What stands highest on the side to which it leans goes first.
    Piece Loosen(SceneObject part)
    {
        var place = part.Position - Position;
        // The small push along the lean gives a piece right above the middle a direction; without
        // it a zero vector would be normalized.
        var outward = Vector3.Normalize(place with { Y = 0 } + lean * 0.01f);
        // The wait hangs on side and chance, not on height: a piece on the leaning side has a dot
        // of 1 and goes at 2.2 s, one opposite has -1 and goes up to 0.7 s later. Height goes into
        // the speed: 10 up adds 3.5 along the lean. The axis lies level, square to the way out, so
        // that a piece tips over outwards.
        return new Piece
        {
            Object = part,
            Start = part.Position,
            Turn = part.Rotation,
            Waits = Breaks + LastFalls * Any(0.1f, 1) * (0.5f - 0.5f * Vector3.Dot(outward, lean)),
            Speed = outward * Any(0.6f, 4.2f) + lean * (0.35f * place.Y) + Vector3.UnitY * Any(-0.5f, 0.8f),
            Axis = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, outward + lean * 0.5f)),
            Spin = Any(0.5f, 1.7f),
            Lies = Any(0.2f, 0.9f),
        };
    }

    void MakeDust(FxLibrary library)
    {
        dust = Layer("Dust", library.smoke, (2.4f, 4.6f), (2.5f, 7.5f), (3, 5.2f), new Colour(0.93f, 0.86f, 0.75f), 64, 4.5f);
        FxBuilder.SizeOverLife(dust, 0.5f, 2.6f);
        FxBuilder.FadeOut(dust, Colour.White, Colour.White, 0.05f, 0.6f);
        FxBuilder.Drag(dust, 0.07f);
        FxBuilder.Wind(dust, new Vector3(0.9f, 0.1f, 0.5f));
        FxBuilder.Spin(dust, 14);
        grit = Layer("Grit", library.debris, (0.9f, 1.6f), (4, 11), (0.25f, 0.6f), new Colour(0.72f, 0.66f, 0.56f), 50, 4);
        FxBuilder.Gravity(grit, 1.2f);
    }

    ParticleSystem Layer(
        string name,
        Material? material,
        Between life,
        Between speed,
        Between size,
        Colour colour,
        float angle,
        float radius
    )
    {
        var layer = FxBuilder.Looping(Object, name, material, life, speed, size, colour);
        FxBuilder.Shape(layer, EmitterShape.Cone, angle, radius);
        layer.Emitter.Turn = Turn.Euler(-90, 0);
        layer.Object.LocalPosition = Vector3.UnitY * DustHeight;
        FxBuilder.Sheet(layer);
        return layer;
    }

    protected override void OnUpdate()
    {
        time += Clock.Delta;
        if (time > StaysFor)
        {
            Object.Destroy();
            return;
        }
        // A ruin at rest costs no more than its clock, which must run on above this line for
        // StaysFor to come.
        if (isAtRest)
            return;
        if (time >= Breaks && !hasBroken)
            Break();
        var isMoving = false;
        foreach (ref var piece in pieces.AsSpan())
        {
            if (piece.IsDown)
                continue;
            isMoving = true;
            // Waits is counted from Breaks, so the tower leans as one whole until it breaks.
            if (time < piece.Waits)
                Lean(ref piece);
            else
                Fall(ref piece);
        }
        if (dust)
            dust.Rate =
                time < Cracks ? 7
                : time < Breaks ? 14
                : time < Breaks + DustFor ? 30
                : 0;
        Heap((time - Breaks) / Settles);
        // By now the dust rate has been set to 0 and the heap to its full height in this same
        // update; neither is touched again.
        isAtRest = !isMoving && time > Breaks + Settles;
    }

    void Break()
    {
        hasBroken = true;
        // Stone and dust smother its fires.
        if (tower)
            ParticleSystem.StopAll(tower);
        // Her fires go out whether or not she is seen, but a hidden fall must not shake the camera
        // or throw dust.
        if (Object.IsHidden)
            return;
        if (dust)
            dust.Emit(46);
        if (grit)
            grit.Emit(40);
        CameraShake.AddAt(Position, 0.7f);
    }

    /// First it only shudders; then it goes over the edge of its foot, ever faster.
    void Lean(ref Piece piece)
    {
        // Runs from 0 at 0.9 s to 1 at 2.2 s. Squared below, it gives a quarter of the full lean
        // at half the way: 0.06 of 0.24 radians.
        var gone = Harm.Share((time - Cracks) / (Breaks - Cracks));
        // The height in the phase keeps the pieces from shaking in step.
        var shudder = 0.05f * MathF.Sin(time * 47 + piece.Start.Y) * Harm.Share(time / Cracks);
        var edge = Position + lean * FootReach;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.Cross(Vector3.UnitY, lean), Leans * gone * gone);
        // Worked out afresh from the starting place, so that no error piles up and the frame rate
        // does not matter.
        piece.Object.Position = edge + Vector3.Transform(piece.Start - edge, turn) + lean * shudder;
        piece.Object.Rotation = turn * piece.Turn;
    }

    void Fall(ref Piece piece)
    {
        var part = piece.Object;
        // In the sea a piece no longer gains speed; it sinks steadily at what it was given on
        // entering.
        if (!piece.IsInSea)
            piece.Speed.Y -= Weight * Clock.Delta;
        var at = part.Position + piece.Speed * Clock.Delta;
        part.Rotation = Quaternion.CreateFromAxisAngle(piece.Axis, piece.Spin * Clock.Delta) * part.Rotation;
        var isOnStand = new Vector2(at.X - Position.X, at.Z - Position.Z).Length() < StandReach;
        if (isOnStand && at.Y < Position.Y + piece.Lies)
        {
            // Lifted to its own resting height, as a long frame may have carried it well below.
            // The differing heights make an uneven heap.
            at.Y = Position.Y + piece.Lies;
            piece.IsDown = true;
            if (dust)
                dust.Emit(2);
        }
        else if (!piece.IsInSea && at.Y < OceanWaves.SampleHeight(at))
        {
            piece.IsInSea = true;
            // The water takes most of the speed: 20 downwards becomes 3, and with Sinks 5.5. The
            // flag set above lets this happen once, with one spout.
            piece.Speed = piece.Speed * 0.15f - Vector3.UnitY * Sinks;
            if (!Object.IsHidden)
                Spouts.Throw(at, Any(1.3f, 2.2f));
        }
        part.Position = at;
        // Pieces lying on the stand leave here as well and stay visible; what has sunk below
        // Drowned is switched off.
        if (at.Y > Drowned)
            return;
        piece.IsDown = true;
        part.Active = false;
    }

    /// It grows under the dust.
    void Heap(float share)
    {
        // Kept above zero, since a flat scale would leave the rubble's matrix without an inverse.
        if (rubble)
            rubble.LocalScale = new Vector3(1, Math.Max(0.02f, Harm.Share(share)), 1);
    }
}
