namespace Harrowdeep.World;

/// A band of haze round the camera that hides the far edge of the sea. Where mist lies beyond sight there is none.
[Order(900)]
public sealed class HorizonHaze : Component
{
    const string Look = "Harrowdeep/HorizonHaze";
    const int Rings = 9,
        Sides = 96;
    const float FarShare = 0.85f,
        RebuiltFrom = 1; // metres by which its reach may be wrong
    const float Rise = 0.17632698f; // ten degrees, seen from the middle
    const float Thinning = 1.6f;

    static readonly Property colour = "_Color";

    MeshRenderer band = null!;
    float radius;

    public static HorizonHaze? Create() =>
        App.Headless || GameRes.FindShader(Look) == null ? null : new SceneObject("HorizonHaze").Add<HorizonHaze>();

    protected override void OnCreate()
    {
        band = Object.Add<MeshRenderer>();
        (band.Material, band.CastsShadows, band.Enabled) = (Model.MaterialOf(Look), false, false);
    }

    /// After the fog of war has decided about the haze of the distance.
    protected override void OnLateUpdate()
    {
        if (Camera.Main.OrNull() is not { } camera)
            return;
        band.Enabled = Ambient.IsFogOn;
        if (!band.Enabled)
            return;
        var reach = camera.Far * FarShare;
        if (MathF.Abs(reach - radius) > RebuiltFrom)
            Build(reach);
        Position = camera.Position with { Y = 0 };
        band.OwnBlock.Set(colour, Ambient.FogColour with { A = 1 });
    }

    public void Build(float reach)
    {
        radius = reach;
        const int Columns = Sides + 1; // the last closes the seam
        var corners = new Vertex[Rings * Columns];
        var triangles = new List<int>();
        for (var ring = 0; ring < Rings; ring++)
        {
            var up = ring / (Rings - 1f);
            var thick = new Rgba(255, 255, 255, (byte)MathF.Round(255 * MathF.Pow(1 - up, Thinning)));
            for (var side = 0; side < Columns; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                var corner = ring * Columns + side;
                corners[corner] = new Vertex { Position = new Vector3(cos, Rise * up, sin) * reach, Colour = thick };
                if (ring == Rings - 1 || side == Sides)
                    continue;
                triangles.AddRange([corner, corner + Columns, corner + 1, corner + 1, corner + Columns, corner + Columns + 1]);
            }
        }
        band.Mesh.OrNull()?.Destroy();
        band.Mesh = new Mesh("HorizonHaze", corners, [.. triangles]);
    }
}
