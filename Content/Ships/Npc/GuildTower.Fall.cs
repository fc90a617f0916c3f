/*
 * Adds the collapse of a tower to a model: a hidden node with the ruin's pieces, a heap of rubble
 * and a smouldering hearth beneath it. AddFall builds the tower in its last look, Cut sorts its
 * triangles by the place of their centres, and Part makes each group a mesh round its own middle.
 * Piece 0 stays on the stand as the foot; the others can move one by one. Heap draws the rubble on
 * its own and takes only colours from the kind.
 */
namespace Harrowdeep.Content;

/// A burning ruin cut into the pieces in which it comes down, and the heap that stays on the stand.
sealed partial class GuildTower
{
    /// <summary>
    /// Slices round the tower, each split into a lower and an upper piece: at most 14 that fall,
    /// besides the foot.
    /// </summary>
    const int Slices = 7;
    const float Stays = 1.5f;

    static void AddFall(List<Model.Node> nodes, Kind kind)
    {
        // Taken before the node is added, so it is that node's index, which all the nodes below
        // name as their parent.
        var fall = nodes.Count;
        nodes.Add(new("Fall") { IsHidden = true });
        var ruin = new GuildTower(kind, looks[^1], 0.65f).Build();
        foreach (var (number, corners) in Cut(ruin, kind))
        {
            // A plain mean of the corners, in which a shared vertex counts once for each use. The
            // foot keeps the origin.
            var middle =
                number == 0
                    ? default
                    : corners.Aggregate(Vector3.Zero, (sum, corner) => sum + ruin.Vertices[corner].Position) / corners.Count;
            // Position adds the middle that Part takes away, so a piece stands just where it stood
            // in the ruin but turns about its own centre.
            nodes.Add(
                new(number == 0 ? "Foot" : "Piece", fall)
                {
                    Position = middle,
                    Levels = [(0, Part(ruin, corners, middle))],
                    Materials = ["Harrowdeep/Ship"],
                    ShadowFall = 2,
                }
            );
        }
        nodes.Add(new("Rubble", fall) { Levels = [(0, Heap(kind))], Materials = ["Harrowdeep/Ship"] });
        nodes.Add(IslandPacker.Hearth(fall, "smoulder", new(0, 1.5f, 0)));
    }

    /// Triangles by the piece to which they belong; 0 is what stays.
    static SortedDictionary<int, List<int>> Cut(Mesh ruin, Kind kind)
    {
        var pieces = new SortedDictionary<int, List<int>>();
        for (var i = 0; i < ruin.Triangles.Length; i += 3)
        {
            var corners = ruin.Triangles.AsSpan(i, 3);
            var middle = (ruin.Vertices[corners[0]].Position + ruin.Vertices[corners[1]].Position + ruin.Vertices[corners[2]].Position) / 3;
            // Keeps the heap that Floor piles up inside a ruin on the stand in one lump.
            var isInside = new Vector2(middle.X, middle.Z).Length() < kind.Width * 0.75f && middle.Y < kind.Height * 0.2f + 2;
            // Atan2 gives -π to π, scaled here to 0 to 7. Straight along z it is 3.5, so slice 3;
            // at exactly π it would be 7, which the remainder brings back to 0.
            var slice = (int)((MathF.Atan2(middle.X, middle.Z) + MathF.PI) / MathF.Tau * Slices) % Slices;
            var number = middle.Y < Stays || isInside ? 0 : 1 + slice + (middle.Y > kind.Height * 0.45f ? Slices : 0);
            if (!pieces.TryGetValue(number, out var piece))
                pieces[number] = piece = [];
            piece.AddRange(corners);
        }
        return pieces;
    }

    static Mesh Part(Mesh whole, List<int> corners, Vector3 middle)
    {
        var places = new Dictionary<int, int>();
        var vertices = new List<Vertex>();
        // Corners get new numbers in the order they are first met: 9, 4, 9 becomes 0, 1, 0. This
        // also fills vertices, so it must come before the mesh is made.
        int[] triangles =
        [
            .. corners.Select(corner =>
            {
                if (places.TryGetValue(corner, out var place))
                    return place;
                var vertex = whole.Vertices[corner];
                vertex.Position -= middle;
                vertices.Add(vertex);
                return places[corner] = vertices.Count - 1;
            }),
        ];
        return new("Piece", [.. vertices], triangles);
    }

    static Mesh Heap(Kind kind)
    {
        var made = new MeshMaker("Rubble");
        const float Reach = 7.6f,
            High = 2.4f;
        var dust = new Skin(kind.Wall).Mixed(Charred, 0.35f);
        made.Sheet(
            18,
            4,
            (u, v) => Round(u * MathF.Tau, Reach * v, High * (1 - v) * (0.6f + 0.8f * Noise.At(u * 9, v * 4, 6, 9)) - 0.1f),
            dust
        );
        for (var i = 0; i < 46; i++)
        {
            // The square root spreads the stones evenly over the area; without it they would crowd
            // in the middle. Some land past Reach, hence the Max with 0 for their height below.
            var (away, size) = (Reach * 1.08f * MathF.Sqrt(Noise.Chance(i, 91)), 0.3f + 0.65f * Noise.Chance(i, 92));
            var skin =
                i % 7 == 6
                    ? new Skin(kind.Roof)
                    : new Skin(Skin.Mix(kind.Wall, Broken, Noise.Chance(i, 93))).Mixed(Charred, i % 5 == 0 ? 0.6f : 0.1f);
            made.In(
                Matrix4x4.CreateFromYawPitchRoll(i, i * 0.7f, i * 0.4f)
                    * Matrix4x4.CreateTranslation(Round(i * 2.4f, away, High * 0.8f * MathF.Max(0, 1 - away / Reach) + 0.25f)),
                () => made.Box(default, new Vector3(1.2f, 0.7f, 0.9f) * size, skin)
            );
        }
        return made.Finish("Rubble");
    }
}
