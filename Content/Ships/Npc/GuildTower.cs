namespace Harrowdeep.Content;

/// A tower that guards a guild's island: on a rock of its own, with guns all round.
static class GuildTower
{
    /// Wide ones stand longer, those with many guns hit harder.
    public static Model Pack(float width, float height, int guns, uint cloth) => new(new Model.Node("Tower_Hull")
    {
        Materials = ["Harrowdeep/Ship"], ShadowFall = 2,
        Levels = [(0, Build(1, width, height, guns, cloth)), (75, Build(0.65f, width, height, guns, cloth)), (185, Build(0.4f, width, height, guns, cloth))],
    });

    static Mesh Build(float fineness, float width, float height, int guns, uint cloth)
    {
        var made = new MeshMaker("Hull") { Fineness = fineness };
        var (wall, edge, iron, roof) = (new Skin(0xb8ab94, Surface.Stone), new Skin(0x8f8371, Surface.Stone), new Skin(0x2c2c30, Gloss: 0.6f), new Skin(cloth, Surface.Tiles));
        made.Blob(new(0, -0.6f, 0), new(width * 1.55f, 2.6f, width * 1.5f), 16, 8, v => new Skin(0x7c7263).Tinted(0.7f + 0.5f * v), 0.5f, 11);
        made.Bar(new(0, 0.5f, 0), new(0, height, 0), width, width * 0.82f, 18, wall);
        made.Bar(new(0, height, 0), new(0, height + 0.9f, 0), width * 1.05f, width * 1.08f, 18, edge);
        Vector3 Round(float turn, float radius, float y) => new(MathF.Sin(turn) * radius, y, MathF.Cos(turn) * radius);
        for (var i = 0; i < 12; i++) made.Box(Round(i * MathF.Tau / 12, width, height + 1.4f), new(0.5f, 0.55f, 0.4f), edge, i * MathF.Tau / 12);
        for (var i = 0; i < guns; i++)
        {
            var (turn, y) = ((i + 0.5f) * MathF.Tau / guns, height * (i % 2 == 0 ? 0.72f : 0.42f));
            made.Bar(Round(turn, width * 0.8f, y), Round(turn, width * 0.94f, y), 0.9f, 0.9f, 8, new Skin(0x1a1512));
            made.Bar(Round(turn, width * 0.8f, y), Round(turn, width + 1.8f, y + 0.1f), 0.5f, 0.36f, 8, iron);
        }
        made.Bar(new(0, height + 0.9f, 0), new(0, height + 2.8f, 0), width * 0.5f, width * 0.46f, 10, wall);
        made.Bar(new(0, height + 2.8f, 0), new(0, height + 5.6f, 0), width * 0.72f, 0.1f, 10, roof);
        made.Blob(new(0, height + 5.8f, 0), new(0.5f, 0.6f, 0.5f), 8, 6, _ => new Skin(0xffb04a, Surface.Glass, 0.6f, 1));
        // Banners between the guns tell from afar which tower it is.
        for (var i = 0; i < 4; i++)
        {
            var turn = i * MathF.Tau / 4;
            made.Sheet(3, 4, (u, v) => Round(turn + (u - 0.5f) * 0.5f, width * (1.03f - 0.12f * (1 - v)) + 0.15f, height * (0.98f - v * 0.55f) + MathF.Abs(u - 0.5f) * v), new Skin(cloth, Gloss: 0.05f));
        }
        return made.Finish("Tower");
    }
}
