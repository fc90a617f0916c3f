/*
 * Makes two models, a red and a teal buoy, which differ in name, body colour and light. Build
 * stacks float, collar, cage and lantern from the water up in one mesh. That mesh serves twice: it
 * is drawn, and Waterline.Round cuts it for the ring of foam.
 */
namespace Harrowdeep.Content;

/// Buoys with lanterns: red along the edge of the sea, teal between its regions.
static class Buoys
{
    [Step("buoys")]
    static void Make(Output output)
    {
        output.Add("Sea/Buoy red", "model", Build("Buoy red", 0xbf3324, 0xf2e0a0).Write());
        output.Add("Sea/Buoy teal", "model", Build("Buoy teal", 0x1f737f, 0xf2cc66).Write());
    }

    static Model Build(string name, uint body, uint light)
    {
        var made = new MeshMaker();
        var (painted, white) = (new Skin(body, Gloss: 0.4f), new Skin(0xe9e2d0, Gloss: 0.3f));
        // The float must pass through the height where Waterline cuts, 0.1: it runs from -0.6 to
        // 0.3. Without a cut Round returns null, against the ! below.
        made.Bar(new(0, -0.6f, 0), new(0, 0.3f, 0), 1.15f, 1.4f, 12, painted);
        made.Bar(new(0, 0.3f, 0), new(0, 0.65f, 0), 1.42f, 1.42f, 12, white);
        made.Bar(new(0, 0.65f, 0), new(0, 1.2f, 0), 1.4f, 0.7f, 12, painted);
        for (var i = 0; i < 4; i++)
        {
            var away = new Vector3(MathF.Cos(i * MathF.PI / 2), 0, MathF.Sin(i * MathF.PI / 2));
            // Open ends stay hidden: the foot at 1.1 is inside the body, the top at 3.4 inside the
            // plate.
            made.Bar(
                away * 0.6f + new Vector3(0, 1.1f, 0),
                away * 0.22f + new Vector3(0, 3.4f, 0),
                0.07f,
                0.06f,
                5,
                painted.Tinted(0.8f),
                false
            );
        }
        made.Bar(new(0, 3.35f, 0), new(0, 3.5f, 0), 0.42f, 0.42f, 8, painted);
        made.Blob(new(0, 3.9f, 0), new(0.34f, 0.42f, 0.34f), 8, 6, _ => new Skin(light, Surface.Glass, 0.4f, 1));
        made.Bar(new(0, 4.25f, 0), new(0, 4.7f, 0), 0.4f, 0.04f, 8, painted);
        var mesh = made.Finish(name);
        return new Model(
            new("Buoy") { Levels = [(0, mesh)], Materials = ["Harrowdeep/Building"] },
            Waterline.Round(name, [(mesh, Matrix4x4.Identity)])!
        );
    }
}
