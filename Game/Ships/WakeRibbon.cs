namespace Harrowdeep.Ships;

/// The foam along a ship's way: churned water astern and a wave from each side of the bow, which open, widen and fade with age.
/// The sea reads it from a map, so it always lies on the waves.
public sealed class WakeRibbon : Component
{
    const string Look = "Harrowdeep/Wake";
    const int HullRows = 5; // of a bow wave, beside the ship
    const float Opening = 0.185f; // metres that a bow wave moves outwards for each metre sailed
    const float Dissolves = 2; // seconds

    static readonly Property gone = "_Gone";

    struct Point
    {
        public Vector2 At;
        public float Age;
    }

    MeshRenderer band = null!;
    Mesh mesh = null!;
    Point[] points = []; // oldest first; the last one is the stern itself
    int count;
    float spacing,
        lifetime;
    float? alone; // seconds

    /// Where the ship is now, and how hard it ploughs the sea (0 to 1).
    public readonly record struct Ship(Vector2 Stern, Vector2 Bow, float HalfBeam, float Intensity, float Width);

    public bool IsShown
    {
        set => band.IsForcedOff = !value || count < 2;
    }

    int Rows => points.Length + HullRows;

    protected override void OnCreate()
    {
        band = Object.Add<MeshRenderer>();
        (band.Material, band.CastsShadows) = (Model.MaterialOf(Look), false);
    }

    protected override void OnDestroy()
    {
        if (mesh)
            mesh.Destroy();
    }

    public void Prepare(int most, float every, float seconds)
    {
        (points, spacing, lifetime) = (new Point[Math.Max(most, 8) + 1], every, Math.Max(seconds, 0.5f));
        var triangles = new List<int>();
        for (var strip = 0; strip < 3; strip++)
        for (var row = 0; row < Rows - 1; row++)
        {
            var at = (strip * Rows + row) * 2;
            triangles.AddRange([at, at + 2, at + 1, at + 2, at + 3, at + 1]);
        }
        band.Mesh = mesh = new Mesh("ShipWakeRibbon", new Vertex[3 * Rows * 2], [.. triangles]);
    }

    public void Clear() => count = 0;

    /// The ship is gone; her foam stays a little longer.
    public void Dissolve()
    {
        var wasHidden = Object.IsHidden;
        Object.BelongsTo = null;
        Object.Hidden = wasHidden;
        alone = 0;
    }

    protected override void OnUpdate()
    {
        if (alone == null)
            return;
        alone += Clock.Delta;
        band.OwnBlock.Set(gone, Math.Min(1, alone.Value / Dissolves));
        if (alone >= Dissolves)
            Object.Destroy();
    }

    /// One frame: old foam ages, and a sailing ship lays new foam up to its stern.
    public void Lay(in Ship ship, bool isSailing)
    {
        Age();
        if (isSailing)
            Lead(ship.Stern);
        if (count >= 2)
            Build(ship);
    }

    void Age()
    {
        var gone = 0;
        for (var i = 0; i < count; i++)
        {
            points[i].Age = Math.Min(1, points[i].Age + Clock.Delta / lifetime);
            if (gone == i && points[i].Age >= 1)
                gone++;
        }
        if (gone > 0)
            Drop(gone);
    }

    /// The last point moves with the stern; points stay behind it at even distances, however slow the frames are.
    void Lead(Vector2 stern)
    {
        if (count == 0)
            Push(stern);
        if (count == 1)
            Push(stern);
        var laid = points[count - 2].At;
        var way = Vector2.Distance(laid, stern);
        for (var at = spacing; at <= way; at += spacing)
        {
            points[count - 1] = new Point { At = Vector2.Lerp(laid, stern, at / way) };
            Push(stern);
        }
        points[count - 1] = new Point { At = stern };
    }

    void Push(Vector2 at)
    {
        if (count == points.Length)
            Drop(1);
        points[count++] = new Point { At = at };
    }

    void Drop(int oldest)
    {
        count -= oldest;
        Array.Copy(points, oldest, points, 0, count);
    }

    void Build(Ship ship)
    {
        var whole = (points.Length - 1) * spacing;
        var length = Vector2.Distance(ship.Stern, ship.Bow);
        var (core, port, starboard) = (new Strip(mesh, 0, Rows), new Strip(mesh, 1, Rows), new Strip(mesh, 2, Rows));
        var side = Right(ship.Bow - ship.Stern, Vector2.UnitX);
        for (var row = 0; row < HullRows; row++)
        {
            var share = row / (float)HullRows;
            // Along the hull the wave leaves the bow as the ship's side does.
            AddWaves(
                Vector2.Lerp(ship.Bow, ship.Stern, share),
                side,
                share * length,
                MathF.Sqrt(Math.Min(1, share / 0.35f)),
                points[count - 1].Age,
                1
            );
        }
        var behind = 0f;
        for (var i = count - 1; i >= 0; i--)
        {
            ref readonly var point = ref points[i];
            side = Right(points[Math.Min(i + 1, count - 1)].At - points[Math.Max(i - 1, 0)].At, side);
            if (i < count - 1)
                behind += Vector2.Distance(point.At, points[i + 1].At);
            // 1 at the stern, 0 where the longest band ends.
            var fresh = Math.Clamp(1 - behind / whole, 0, 1);
            var foam = Faded(point.Age) * (0.33f + 0.67f * ship.Intensity) * (0.25f + 0.75f * fresh * fresh * (3 - 2 * fresh));
            core.Add(point.At, side, ship.Width / 2 * (0.75f + 0.45f * fresh) * (1 + 0.9f * point.Age), foam * Math.Min(1, fresh * 6), 0);
            AddWaves(point.At, side, length + behind, 1, point.Age, Math.Min(1, fresh * 2));
        }
        core.End();
        port.End();
        starboard.End();
        mesh.Changed();

        void AddWaves(Vector2 keel, Vector2 right, float sailed, float beam, float age, float share)
        {
            var (away, half) = (right * (ship.HalfBeam * beam + Opening * sailed), 0.6f + 0.035f * sailed);
            var strength = ship.Intensity * Faded(age) * share;
            var (foam, slope) = (strength * MathF.Exp(-0.035f * sailed), 0.55f * strength);
            port.Add(keel - away, right, half, foam, -slope);
            starboard.Add(keel + away, right, half, foam, slope);
        }
    }

    static float Faded(float age) => (1 - age) * (1 - age);

    static Vector2 Right(Vector2 along, Vector2 otherwise) =>
        along.LengthSquared() > 1e-6f ? Vector2.Normalize(new Vector2(along.Y, -along.X)) : otherwise;

    /// One band of the mesh, written from the ship backwards.
    struct Strip(Mesh mesh, int number, int rows)
    {
        readonly Span<Vertex> Vertices => mesh.Vertices.AsSpan(number * rows * 2, rows * 2);
        int next;

        public void Add(Vector2 at, Vector2 right, float half, float foam, float slope)
        {
            var vertex = new Vertex
            {
                Normal = new Vector3(right.X, 0, right.Y),
                Uv2 = new Vector2(slope, 0),
                Colour = new Rgba(255, 255, 255, (byte)(255 * Math.Clamp(foam, 0, 1))),
            };
            Vertices[next++] = vertex with { Position = new Vector3(at.X - right.X * half, 0, at.Y - right.Y * half) };
            Vertices[next++] = vertex with { Position = new Vector3(at.X + right.X * half, 0, at.Y + right.Y * half), Uv = Vector2.UnitY };
        }

        /// What is not needed lies in the last point and is not seen.
        public readonly void End() => Vertices[next..].Fill(Vertices[next - 1]);
    }
}
