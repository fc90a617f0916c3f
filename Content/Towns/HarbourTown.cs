namespace Harrowdeep.Content;

/// A harbour town in the making: its region's plan puts it together from what the other files of this class offer.
/// Places are the quay's own: x along it, z inland, the sea below zero.
sealed partial class HarbourTown
{
    public const float Deck = 2.35f; // of quays, piers and walks
    public const float Platform = 2.4f;

    static readonly Skin plain = new(0x33302c, Gloss: 0.08f),
        boards = new(0xa97c4e, Surface.Planks, 0.12f);

    readonly MeshMaker made = new(),
        hull = new();
    readonly Land land;
    readonly Matrix4x4 frame;
    readonly Skin masonry,
        lamp;
    int houses;

    /// Where nothing may grow.
    public List<Clearing> Rooms { get; } = [];

    /// Places that shine at night.
    public List<Vector3> Lamps { get; } = [];

    /// Fires whose flames, smoke and light the game adds, by the names that it knows them by.
    public List<(string Kind, Vector3 At)> Hearths { get; } = [];

    public Mesh Mesh { get; }

    /// What ships run into: piers, huts, moles and the lighthouse's rock.
    public Mesh Solid { get; }

    public TownStyle Style { get; }

    public HarbourTown(Land land, Quay quay)
    {
        (this.land, Style, frame) = (land, land.Biome.Town, quay.Frame);
        (made.Frame, hull.Frame) = (frame, frame);
        (masonry, lamp) = (new(Style.Masonry, Surface.Stone, 0.08f), new(Style.Lamp, Surface.Glass, 0.4f, 1));
        Style.Plan(this);
        for (var i = 0; i < Lamps.Count; i++)
            Lamps[i] = Vector3.Transform(Lamps[i], frame);
        for (var i = 0; i < Hearths.Count; i++)
            Hearths[i] = (Hearths[i].Kind, Vector3.Transform(Hearths[i].At, frame));
        (Mesh, Solid) = (made.Finish("Harbour"), hull.Finish("Piers"));
    }

    public float Ground(float x, float z) => Vector3.Transform(new(x, 0, z), frame) is var at ? land.Height(at.X, at.Z) : 0;

    public void Clear(float x, float z, float radius)
    {
        var at = Vector3.Transform(new(x, 0, z), frame);
        Rooms.Add(new(new(at.X, at.Z), radius, false));
    }

    /// Things of a town's own, made at a place and turned in degrees.
    public void Put(Vector3 at, float turn, Action<MeshMaker> make) =>
        made.In(Matrix4x4.CreateRotationY(turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(at), () => make(made));

    public void Houses(params ReadOnlySpan<Plot> plots)
    {
        foreach (var plot in plots)
            if (Ground(plot.X, plot.Z) is > 1.4f and var y)
                House(plot, y);
    }

    /// Every third has a wing, so that roofs meet in many ways.
    public void House(Plot plot, float y)
    {
        var seed = houses++;
        Clear(plot.X, plot.Z, MathF.Max(plot.Width, plot.Depth) + 2.6f);
        var size = new Vector3(plot.Width, plot.Depth, plot.Height);
        Put(new(plot.X, y, plot.Z), plot.Turn + 8 * (Noise.Chance(seed, 6) - 0.5f), made =>
        {
            Content.House.Build(made, Style, default, 0, size, seed);
            if (Style.IsRound || seed % 3 != 1)
                return;
            var wing = new Vector3(size.Y * 0.85f, size.X * 0.5f, size.Z * 0.62f);
            Content.House.Build(made, Style, new(size.X * 0.4f, 0, -size.Y * 0.75f), MathF.PI / 2, wing, seed);
        });
    }

    /// Walls that hold the town's steps, with stairs up through their middle.
    public void Terraces(float halfWidth, float stairX, float stairHalf)
    {
        for (var i = 0; i < TownStyle.Terraces; i++)
        {
            var (z, low) = (TownStyle.FirstTerrace + i * TownStyle.TerraceDepth, Deck + i * Style.Terrace);
            var half = halfWidth - i * 3;
            made.Box(new(0, low + Style.Terrace / 2 - 0.5f, z + 1.4f), new(half, Style.Terrace / 2 + 0.6f, 1.8f), masonry);
            made.Box(new(0, low + Style.Terrace + 0.35f, z - 0.2f), new(half + 0.1f, 0.3f, 0.3f), masonry.Tinted(1.2f));
            for (var step = 0; step < 7; step++)
                made.Box(
                    new(stairX, low + Style.Terrace * (step + 1) / 14, z - 4.1f + step * 0.55f),
                    new(stairHalf, Style.Terrace * (step + 1) / 14, 0.3f + (6 - step) * 0.02f),
                    masonry.Tinted(step % 2 == 0 ? 1.28f : 1.12f)
                );
            for (var x = 1.5f - half; x < half; x += 2.3f)
                if (MathF.Abs(x - stairX) > stairHalf + 1.5f && Noise.Chance((int)(x * 3), i) > 0.25f)
                    made.Blob(
                        new(x, low + Style.Terrace + 0.3f, z + 0.6f),
                        new(1.1f, 0.55f, 0.5f),
                        6,
                        4,
                        v => new Skin(v > 0.8f ? land.Biome.Blossoms[(int)(x + half) % 3] : land.Biome.Leaves[0].High, Surface.Leaves),
                        0.3f,
                        i,
                        roundNormals: true
                    );
            made.Box(new(stairX, low + Style.Terrace + 0.4f, z - 0.2f), new(stairHalf, 0.32f, 0.36f), masonry.Tinted(1.28f));
        }
    }
}
