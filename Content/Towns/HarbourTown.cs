namespace Harrowdeep.Content;

/// A harbour town in the making: its region's plan puts it together from what the other files of this class offer.
/// Places are the quay's own: x along it, z inland, the sea below zero.
sealed partial class HarbourTown
{
    public const float Deck = 2.35f;    // of quays, piers and walks

    static readonly Skin plain = new(0x33302c, Gloss: 0.08f), boards = new(0xa97c4e, Surface.Planks, 0.12f);

    readonly MeshMaker made = new(), hull = new();
    readonly Land land;
    readonly Matrix4x4 frame;
    readonly Skin masonry, lamp;
    int houses;

    /// Places that shine at night.
    public List<Vector3> Lamps { get; } = [];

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
        for (var i = 0; i < Lamps.Count; i++) Lamps[i] = Vector3.Transform(Lamps[i], frame);
        (Mesh, Solid) = (made.Finish("Harbour"), hull.Finish("Piers"));
    }

    public float Ground(float x, float z) => Vector3.Transform(new(x, 0, z), frame) is var at ? land.Height(at.X, at.Z) : 0;

    /// Things of a town's own, made at a place and turned in degrees.
    public void Put(Vector3 at, float turn, Action<MeshMaker> make) =>
        made.In(Matrix4x4.CreateRotationY(turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(at), () => make(made));

    public void Houses(params ReadOnlySpan<Plot> plots)
    {
        foreach (var plot in plots)
            if (Ground(plot.X, plot.Z) is > 1.4f and var y) House(plot, y);
    }

    /// Every third has a wing, so that roofs meet in many ways.
    public void House(Plot plot, float y)
    {
        var seed = houses++;
        var size = new Vector3(plot.Width, plot.Depth, plot.Height);
        Put(new(plot.X, y, plot.Z), plot.Turn + 8 * (Noise.Chance(seed, 6) - 0.5f), made =>
        {
            Content.House.Build(made, Style, default, 0, size, seed);
            if (Style.IsRound || seed % 3 != 1) return;
            var wing = new Vector3(size.Y * 0.85f, size.X * 0.5f, size.Z * 0.62f);
            Content.House.Build(made, Style, new(size.X * 0.4f, 0, -size.Y * 0.75f), MathF.PI / 2, wing, seed);
        });
    }

    /// A hall with a tower over its door.
    public void Hall(float x, float z, float height)
    {
        var at = new Vector3(x, Ground(x, z), z);
        Content.House.Build(made, Style, at, MathF.PI / 2, new(6.5f, 3.8f, 6.5f), Style.HallWall, Style.HallRoof, 77);
        var tower = at - new Vector3(0, 0, 7.2f);
        made.Box(tower + new Vector3(0, height / 2 - 1, 0), new(2.1f, height / 2 + 1, 2.1f), masonry.Mixed(Style.HallWall, 0.7f));
        made.Box(tower + new Vector3(0, height, 0), new(2.5f, 0.25f, 2.5f), masonry.Tinted(1.15f));
        made.Bar(tower + new Vector3(0, height, 0), tower + new Vector3(0, height + 6, 0), 3.1f, 0.05f, 4, new Skin(Style.HallRoof, Surface.Tiles));
        made.Box(tower + new Vector3(0, height - 2.1f, 0), new(0.9f, 1, 2.2f), lamp with { Glow = 0.4f });
        made.Box(tower + new Vector3(0, height - 2.1f, 0), new(2.2f, 1, 0.9f), lamp with { Glow = 0.4f });
        made.Bar(tower + new Vector3(0, height + 5.8f, 0), tower + new Vector3(0, height + 7.6f, 0), 0.14f, 0.05f, 5, new Skin(0xe8c15a, Gloss: 0.8f));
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
                made.Box(new(stairX, low + Style.Terrace * (step + 1) / 14, z - 4.1f + step * 0.55f), new(stairHalf, Style.Terrace * (step + 1) / 14, 0.3f + (6 - step) * 0.02f), masonry.Tinted(step % 2 == 0 ? 1.28f : 1.12f));
            made.Box(new(stairX, low + Style.Terrace + 0.4f, z - 0.2f), new(stairHalf, 0.32f, 0.36f), masonry.Tinted(1.28f));
        }
    }
}
