namespace Harrowdeep.Tools;

/// What every page of the gallery starts from: sea, sun, sky and a camera; ships and islands are one call each.
public sealed class Stage
{
    /// Phase speeds of the sea's five waves, as shares of its base speed.
    static readonly double[] paces = [1, 1.3, 0.7, 1.9, 2.4];
    const double WaveSpeed = 1.05;

    readonly Dictionary<string, Mesh> wakes = [];
    readonly Random chance = new(5);
    readonly SceneObject sea;

    public Stage()
    {
        Root = new SceneObject("Stage");
        Ambient.Reset();
        Ambient.SkyMaterial = Model.MaterialOf("Harrowdeep/Sky");
        Globals.Set("_Noise", GameRes.Load<Texture>("fx/noise"));
        Globals.Set("_Emblems", GameRes.Load<Texture>("fx/emblems"));
        Globals.Set("_QV_OceanWave", new Vector4(0.42f, 0.11f, (float)WaveSpeed, 1));
        Globals.Set("_SeaFloorOn", 0);
        Globals.Set("_QV_FogOn", 0);
        Sun = new SceneObject("Sun", Root).Add<Light>();
        Sun.IsSun = true;
        (Sun.Colour, Sun.Intensity) = (Colour.Hex(0xffedcf), 1.32f);
        Shine(new Vector3(-0.42f, 0.66f, -0.72f));
        Camera = new SceneObject("Camera", Root).Add<Camera>();
        Camera.Far = 12000;
        sea = new SceneObject("Sea", Root) { Layer = Mirror.WaterLayer };
        var surface = sea.Add<MeshRenderer>();
        (surface.Mesh, surface.Material, surface.CastsShadows, surface.Reach) = (Water(Quality.IsPlain ? 80 : 256, 3200),
            Model.MaterialOf("Harrowdeep/Stylized Water"), false, 2);
        new SceneObject("Wake map", Root).Add<SurfaceMap>();
    }

    public SceneObject Root { get; }
    public Light Sun { get; }
    public Camera Camera { get; }

    /// The sun stands in this direction.
    public void Shine(Vector3 from) => Sun.Object.Rotation = Turn.Along(-from);

    /// Ships and coasts in the water, for low views.
    public void AddMirror() => new SceneObject("Mirror", Root).Add<Mirror>();

    /// Looks at a point from a heading, down by some degrees, from a distance.
    public void Look(Vector3 at, float yaw, float pitch, float distance, float fieldOfView = 40)
    {
        Camera.FieldOfView = fieldOfView;
        Camera.Object.Rotation = Turn.Euler(pitch, yaw);
        Camera.Object.Position = at - Camera.Object.Forward * distance;
        sea.Position = new Vector3(at.X, 0, at.Z);
    }

    /// A ship under way, with its wake; at rest below 0.1 m/s.
    public SceneObject Ship(string name, Vector3 at, float yaw, float speed = 6)
    {
        var ship = GameRes.Load<Model>("gallery/" + name)!.Place(name, Root, at);
        ship.Rotation = Turn.Euler(0, yaw, 1.5f);
        var hull = ship.Find("Hull")!.Get<MeshRenderer>()!;
        hull.OwnBlock.Set("_Fill", 0.55f + 0.06f * speed);
        hull.OwnBlock.Set("_Phase", chance.NextSingle() * 6);
        if (speed < 0.1f) return ship;
        var wake = new SceneObject("Wake", ship).Add<MeshRenderer>();
        if (!wakes.TryGetValue(name, out var foam)) wakes[name] = foam = Wake.Make(hull.Mesh!.Bounds, speed);
        (wake.Mesh, wake.Material, wake.CastsShadows) = (foam, Model.MaterialOf("Harrowdeep/Wake"), false);
        return ship;
    }

    public void Islands()
    {
        GameRes.Load<Model>("gallery/islands")!.Place("Islands", Root);
        Globals.Set("_SeaFloor", GameRes.Load<Texture>("gallery/sea floor"));
        Globals.Set("_SeaFloorST", new Vector4(1 / 2200f, 1 / 2200f, 0.5f, 900 / 2200f));
        Globals.Set("_SeaFloorOn", 1);
    }

    public void Step()
    {
        float Phase(int wave) => (float)(WaveSpeed * paces[wave] * Clock.Time % Math.Tau);
        Globals.Set("_OceanPhases", new Vector4(Phase(0), Phase(1), Phase(2), Phase(3)));
        Globals.Set("_OceanPhase5", Phase(4));
    }

    /// A square of water, fine in the middle and coarse outwards; its rim lies beyond the horizon.
    static Mesh Water(int cells, float size)
    {
        static float Grade(float t) => (2 * t - 1) * 0.2f + MathF.Pow(2 * t - 1, 3) * 0.8f;
        var (row, vertices, triangles) = (cells + 1, new Vertex[(cells + 1) * (cells + 1)], new int[cells * cells * 6]);
        float Place(int i) => Grade(i / (float)cells) * size / 2 * (i == 0 || i == cells ? 12 : 1);
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new Vertex { Position = new Vector3(Place(i % row), 0, Place(i / row)), Normal = Vector3.UnitY };
        for (var i = 0; i < cells * cells; i++)
        {
            var a = i / cells * row + i % cells;
            ReadOnlySpan<int> two = [a, a + row, a + 1, a + 1, a + row, a + row + 1];
            two.CopyTo(triangles.AsSpan(i * 6));
        }
        return new Mesh("Water", vertices, triangles);
    }
}
