namespace Harrowdeep.World;

/// The water's surface: a grid that follows the view, fine in its middle and coarse at its rim, and the waves' numbers for its shader.
[Order(400)]
public sealed class OceanWaterSetup : Component
{
    const int Fewest = 8,
        Most = 256;
    const float Farthest = 4000,
        Horizon = 12;

    static readonly Property waves = "_QV_OceanWave",
        phases = "_OceanPhases",
        fifthPhase = "_OceanPhase5";

    int segments = 160;
    float size = 1000;
    bool isGraded;
    MeshRenderer surface = null!;

    public int Segments => segments;
    public Material? WaterMaterial
    {
        get => surface.Material;
        set => surface.Material = value;
    }

    /// The renderer's own colours: a region's water.
    public PropertyBlock Block => surface.OwnBlock;

    public static OceanWaterSetup? Current => Live.First<OceanWaterSetup>();

    protected override void OnCreate()
    {
        Object.Layer = PlanarReflections.WaterLayer;
        surface = Object.GetOrAdd<MeshRenderer>();
        (surface.CastsShadows, surface.Reach) = (false, 2);
        if (!surface.Material)
            surface.Material = Model.MaterialOf("Harrowdeep/Stylized Water");
    }

    /// A size of 1 or less, or no word on grading, leaves what there is.
    public void ConfigureMesh(int newSegments, float newSize, bool? graded = null)
    {
        if (isGraded && graded == null)
            newSegments = Math.Max(newSegments, segments);
        var before = (segments, size, isGraded);
        segments = Math.Clamp(newSegments, Fewest, Most);
        if (newSize > 1)
            size = newSize;
        isGraded = graded ?? isGraded;
        if (surface.Mesh && before == (segments, size, isGraded))
            return;
        surface.Mesh.OrNull()?.Destroy();
        surface.Mesh = BuildGrid(segments, size, isGraded);
    }

    /// Once this frame's ships lie where they are shown.
    protected override void OnLateUpdate()
    {
        ShowWaves();
        if (isGraded && Camera.Main.OrNull() is { } camera)
            FollowView(camera);
    }

    /// The picture and everything that floats read the same numbers, as phases: a time would lose its exactness.
    static void ShowWaves()
    {
        var now = OceanWaves.Now();
        Globals.Set(waves, new Vector4(OceanWaves.Flat ? 0 : OceanWaves.Height, OceanWaves.Frequency, OceanWaves.Speed, 1));
        Globals.Set(
            phases,
            new Vector4(OceanWaves.Phase(0, now), OceanWaves.Phase(1, now), OceanWaves.Phase(2, now), OceanWaves.Phase(3, now))
        );
        Globals.Set(fifthPhase, OceanWaves.Phase(4, now));
    }

    void FollowView(Camera camera)
    {
        var (from, along) = (camera.Position, camera.Object.Forward);
        var way = MathF.Abs(along.Y) > 0.001f ? (Position.Y - from.Y) / along.Y : 0;
        var centre = way is > 0 and < Farthest ? from + along * way : from;
        Position = new Vector3(centre.X, Position.Y, centre.Z);
    }

    protected override void OnDestroy() => surface.Mesh.OrNull()?.Destroy();

    /// From 0..1 to -1..1, five times finer in the middle than evenly.
    public static float Grade(float t)
    {
        var u = 2 * t - 1;
        return u * 0.2f + u * u * u * 0.8f;
    }

    public static Mesh BuildGrid(int segments, float size, bool graded)
    {
        var (n, half) = (Math.Clamp(segments, Fewest, Most), size / 2);
        var (vertices, triangles) = (new Vertex[(n + 1) * (n + 1)], new int[6 * n * n]);
        // The rim of a graded sea lies beyond the horizon.
        float Place(int i) => !graded ? i * size / n - half : half * Grade(i / (float)n) * (i == 0 || i == n ? Horizon : 1);
        for (var i = 0; i <= n; i++)
        for (var j = 0; j <= n; j++)
            vertices[i * (n + 1) + j] = new Vertex
            {
                Position = new(Place(j), 0, Place(i)),
                Normal = Vector3.UnitY,
                Uv = new(j / (float)n, i / (float)n),
            };
        for (var cell = 0; cell < n * n; cell++)
        {
            var v = cell / n * (n + 1) + cell % n;
            ReadOnlySpan<int> two = [v, v + n + 1, v + 1, v + 1, v + n + 1, v + n + 2];
            two.CopyTo(triangles.AsSpan(cell * 6));
        }
        return new Mesh($"OceanGrid_{n}", vertices, triangles);
    }
}
