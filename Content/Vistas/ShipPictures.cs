using SkiaSharp;

namespace Harrowdeep.Content;

/// Every ship, creature and tower in a picture of its own, for cards and target plates: the rows marked (model) in the sprites' table.
static class ShipPictures
{
    const string Portraits = "HudV2/Portraits/";

    static readonly Weather afternoon = new()
    {
        Sun = new(2.35f, 1.85f, 1.30f),
        Zenith = new(0.07f, 0.24f, 0.56f),
        Horizon = new(0.46f, 0.62f, 0.76f),
        Ground = new(0.05f, 0.12f, 0.15f),
        Halo = new(0.5f, 0.36f, 0.2f),
        Haze = 0.0002f,
        CloudLight = new(1.15f, 1.02f, 0.90f),
        CloudShade = new(0.42f, 0.46f, 0.58f),
        Cloudiness = 0.45f,
        CloudTurn = 1.3f,
        Deep = new(0.008f, 0.055f, 0.085f),
        Shallow = new(0.03f, 0.20f, 0.21f),
        Roughness = 0.08f,
        TowardsSun = Vector3.Normalize(new(-0.62f, 0.58f, -0.55f)),
    };

    [Step("ship pictures", Sprites.Table, Outlines.Package)]
    static void Make(Output output) =>
        Parallel.ForEach(Rows(""), row => output.Add(row.Key, "texture", Encode(row, SKEncodedImageFormat.Webp)));

    /// Some of them into a folder, to be looked at.
    public static void Write(string folder, string only) =>
        Parallel.ForEach(Rows(only), row =>
            File.WriteAllBytes(Path.Combine(folder, Path.GetFileName(row.Key) + $"_{row.Width}.png"), Encode(row, SKEncodedImageFormat.Png))
        );

    static IEnumerable<Sprites.Row> Rows(string only) =>
        Sprites.Read().Where(row => row.IsModel && row.Key.Contains(only, StringComparison.Ordinal));

    static byte[] Encode(Sprites.Row row, SKEncodedImageFormat format)
    {
        using var image = Take(row);
        return image.Encode(format, 90).ToArray();
    }

    public static SKImage Take(Sprites.Row row)
    {
        var picture = Compose(ModelOf(Path.GetFileName(row.Key)), row).Paint(row.Key);
        return SKImage.FromPixelCopy(
            new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Opaque),
            picture.Pixels
        );
    }

    static Model ModelOf(string name)
    {
        if (name == "design_starter")
            return ShipPacker.PackForGame(Fleet.Cutter);
        if (Array.Find(Designs.All, ship => "design_" + ship.Name == name) is { } design)
            return ShipPacker.PackForGame(design);
        return NpcModels.All.Single(npc => "npc_" + npc.Name == name).Pack();
    }

    /// Seen from ahead and to one side, low over the water; the ship turns the side on which its sails show their faces.
    static Vista Compose(Model model, Sprites.Row row)
    {
        var isPortrait = row.Key.StartsWith(Portraits, StringComparison.Ordinal);
        var turn = isPortrait ? 26 : 48;
        var yaw = 180 + (ClothSeen(model, turn) >= ClothSeen(model, -turn) ? -turn : turn);
        var (from, to, angle) = Frame(model, yaw, isPortrait, row.Width / (float)row.Height);
        var vista = new Vista(afternoon, from, to, angle, row.Width, row.Height)
        {
            Middle = new(0, 5, 0),
            Reach = 24,
            ShadowPixels = isPortrait ? 512 : 1024,
            LampStrength = 1.4f,
            Exposure = 0.95f,
        };
        var isTower = model.Nodes[0].Name.StartsWith("Tower", StringComparison.Ordinal);
        vista.Ship(model, Vector3.Zero, yaw, 0, isTower ? 0 : 1.5f);
        return vista;
    }

    static bool IsSails(Model.Node node) => node.Name.EndsWith("_Sails", StringComparison.Ordinal);

    /// How much of the sails' faces someone ahead of the ship sees who stands some degrees off its bow.
    static float ClothSeen(Model model, float degrees)
    {
        var look = Vector3.Transform(Vector3.UnitZ, Turn.Yaw(degrees));
        var seen = 0f;
        foreach (var node in model.Nodes.Where(IsSails))
        {
            var mesh = node.Levels[^1].Mesh;
            for (var i = 0; i < mesh.Triangles.Length; i += 3)
            {
                var (a, b, c) = (
                    mesh.Vertices[mesh.Triangles[i]].Position,
                    mesh.Vertices[mesh.Triangles[i + 1]].Position,
                    mesh.Vertices[mesh.Triangles[i + 2]].Position
                );
                seen += MathF.Abs(Vector3.Dot(Vector3.Cross(b - a, c - a), look));
            }
        }
        return seen;
    }

    /// A place and an angle from which the thing fills the picture; portraits come nearer and let bow and stern go.
    static (Vector3 From, Vector3 To, float Angle) Frame(Model model, float yaw, bool isPortrait, float shape)
    {
        const float far = 78,
            margin = 1.08f;
        var place = Turn.Yaw(yaw);
        Vector3[] points =
        [
            .. from node in model.Nodes
            where node.Levels.Length > 0 && !node.IsHidden
            from corner in node.Levels[^1].Mesh.Vertices
            let at = Vector3.Transform(corner.Position * node.Scale + node.Position, place)
            where at.Y > 0
            select at,
        ];
        // What lies flat on the water is seen from a mast's height, whole.
        var isFlat =
            !model.Nodes.Any(IsSails)
            && points.Max(static at => at.Y) * 1.7f < points.Max(static at => at.X) - points.Min(static at => at.X);
        var eye = new Vector3(
            0,
            isFlat ? 46
                : isPortrait ? 13
                : 11,
            -far
        );
        float Left(Vector3 at) => at.X / (at.Z + far);
        float Up(Vector3 at) => (at.Y - eye.Y) / (at.Z + far);
        var (left, right, low, high) = (points.Min(Left), points.Max(Left), points.Min(Up), points.Max(Up));
        // Some water lies before the hull.
        low -= (high - low) * (isPortrait ? 0.02f : 0.10f);
        // A portrait may lose a little of bow and stern, a monster nothing.
        var wide = (right - left) / shape * (isPortrait && model.Nodes.Any(IsSails) ? 0.8f : 1);
        var tall = MathF.Max(high - low, wide);
        return (eye, eye + new Vector3((left + right) / 2, (low + high) / 2, 1) * far, 2 * MathF.Atan(tall / 2 * margin) * 180 / MathF.PI);
    }
}
