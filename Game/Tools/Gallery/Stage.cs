using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// What every page of the gallery starts from: sea, sun, sky and a camera; ships and islands are one call each.
public sealed class Stage
{
    readonly Dictionary<string, Mesh> wakes = [];
    readonly Random chance = new(5);
    readonly SceneObject sea;

    public Stage()
    {
        Root = new SceneObject("Stage");
        ShipNavGrid.Forget(); // the last page had other land
        Ambient.Reset();
        Ambient.SkyMaterial = Model.MaterialOf("Harrowdeep/Sky");
        SharedPictures.Show();
        Globals.Set("_SeaFloorOn", 0);
        Globals.Set("_SeaFloorOwn", 0);
        MapIsolation.HideBounds();
        Globals.Set("_QV_FogOn", 0);
        Sun = new SceneObject("Sun", Root).Add<Light>();
        Sun.IsSun = true;
        (Sun.Colour, Sun.Intensity) = (Colour.Hex(0xffedcf), 1.32f);
        Shine(new Vector3(-0.42f, 0.66f, -0.72f));
        Camera = new SceneObject("Camera", Root).Add<Camera>();
        Camera.Far = 12000;
        sea = new SceneObject("Sea", Root) { Layer = PlanarReflections.WaterLayer };
        sea.Add<OceanWaterSetup>().ConfigureMesh(Quality.IsPlain ? 80 : 256, 3200, graded: true);
        new SceneObject("Wake map", Root).Add<SurfaceMap>();
    }

    public SceneObject Root { get; }
    public Light Sun { get; }
    public Camera Camera { get; }

    /// Seconds until what moves in or fades in has done so.
    public double ComesUpIn { get; set; }

    /// The sun stands in this direction.
    public void Shine(Vector3 from) => Sun.Object.Rotation = Turn.Along(-from);

    /// For pages with water of their own.
    public void HideSea() => sea.Active = false;

    /// Looks at a point from a heading, down by some degrees, from a distance.
    public void Look(Vector3 at, float yaw, float pitch, float distance, float fieldOfView = 40)
    {
        Camera.FieldOfView = fieldOfView;
        Camera.Object.Rotation = Turn.Euler(pitch, yaw);
        Camera.Object.Position = at - Camera.Object.Forward * distance;
        sea.Position = new Vector3(at.X, 0, at.Z);
    }

    /// A ship under way, with its wake; at rest below 0.1 m/s.
    public SceneObject Ship(string name, Vector3 at, float yaw, float speed = 6) => Sail("gallery/" + name, at, yaw, speed);

    /// The same with a ship that captains wear, by its design's id.
    public SceneObject Design(string id, Vector3 at, float yaw, float speed = 6) => Sail("Designs/Visual_" + id, at, yaw, speed);

    /// Any ship, creature or tower that the sea sends out, by its visual.
    public SceneObject Npc(string visual, Vector3 at, float yaw, float speed = 6) =>
        Sail("Npc/Visual_" + visual, at, yaw, speed, NpcCatalog.All.Any(kind => kind.creature && kind.visual == visual));

    /// A design as an event's fleet sails it: she has a hull of her own, and the HUD tells of her.
    public void Raider(string id, Vector3 at, float yaw, float speed)
    {
        var ship = Design(id, at, yaw, speed);
        ship.Name = NpcCatalog.ObjectName(NpcCatalog.DesignShip(id)!, "1-1", 1);
        ship.Add<ShipHullHealth>();
    }

    SceneObject Sail(string name, Vector3 at, float yaw, float speed, bool isCreature = false)
    {
        var ship = GameContent.Load<Model>(name)!.Place(name, Root, at);
        ship.Rotation = Turn.Euler(0, yaw, 1.5f);
        Set(ship, "_Fill", 0.55f + 0.06f * speed);
        Set(ship, "_Phase", chance.NextSingle() * 6);
        var box = Bounds.None;
        MeshRenderer[] parts = [.. ship.AllBelow<MeshRenderer>()];
        foreach (var part in parts)
            box = box.With(part.Mesh!.Bounds.Transform(Matrix4x4.CreateScale(part.Object.LocalScale)));
        if (isCreature)
            LimbFoam.Lay(ship, parts);
        else
            ContactFoam.Lay(ship, null, box.Centre.Z, box.Size.Z * 0.78f, box.Size.Z * 0.78f * 0.12f);
        if (speed < 0.1f)
            return ship;
        if (!wakes.TryGetValue(name, out var foam))
            wakes[name] = foam = Wake.Make(box, speed);
        var wake = new SceneObject("Wake", ship).Add<MeshRenderer>();
        (wake.Mesh, wake.Material, wake.CastsShadows) = (foam, Model.MaterialOf("Harrowdeep/Wake"), false);
        return ship;
    }

    /// Gives a value to all parts of a ship.
    public static void Set(SceneObject ship, Property value, float to)
    {
        foreach (var part in ship.AllBelow<MeshRenderer>(withInactive: true))
            part.OwnBlock.Set(value, to);
    }

    /// A region of the game, round the origin; in another one's light where `--gallery-light MAP` asks for it.
    public void Region(MapDefinition map)
    {
        MapContent.Place(map, "MapContent_" + map.id, Vector3.Zero)?.SetParent(Root);
        SeaFloor.Show(map, Vector3.Zero);
        LightAs(map);
        MapRuntime.ApplyWater(map);
    }

    public static void LightAs(MapDefinition map) =>
        MapRuntime.ApplyLighting(MapCatalog.Load()?.Get(CommandLine.Get("--gallery-light") ?? map.id) ?? map);

    public void Islands()
    {
        GameRes.Load<Model>("gallery/islands")!.Place("Islands", Root);
        Globals.Set("_SeaFloor", GameRes.Load<Texture>("gallery/sea floor"));
        Globals.Set("_SeaFloorST", new Vector4(1 / 2200f, 1 / 2200f, 0.5f, 900 / 2200f));
        Globals.Set("_SeaFloorOn", 1);
    }
}
