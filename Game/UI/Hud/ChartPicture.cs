using Harrowdeep.Events;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// A region from above, for the chart: its land on flat water. It costs as much as a frame, so it is drawn only while something of it changes.
sealed class ChartPicture
{
    const int Sharpness = 384;
    const float Height = 420;

    public static readonly Colour Deep = new(0.04f, 0.25f, 0.32f);

    static readonly Property waves = "_QV_OceanWave",
        wakes = "_WakeOn",
        glint = "_GlintStrength",
        exchanging = "_Exchanging";

    readonly Camera camera;
    readonly MeshRenderer water;

    (SeaWorld.Region? Region, SeaWorld.Region? Entered, MapDefinition? Map, bool IsChanging, int Towers) wanted;
    bool isDue;

    public ChartPicture(SceneObject owner)
    {
        Texture = new RenderTarget("MinimapRT", Sharpness, Sharpness);
        camera = new SceneObject("MinimapCamera", owner).Add<Camera>();
        (camera.Target, camera.IsAutomatic, camera.Layers) = (Texture, false, 1u << MapContent.LandLayer);
        (camera.Near, camera.Far) = (1, 900);
        (camera.Background, camera.BackgroundColour) = (Background.Colour, Deep);
        (camera.ShowsFog, camera.ShowsShadows, camera.HasFinish) = (false, false, false);
        camera.Object.Rotation = Turn.Euler(90, 0);
        water = new SceneObject("MinimapWater", owner) { Layer = MapContent.LandLayer }.Add<MeshRenderer>();
        water.Mesh = OceanWaterSetup.BuildGrid(1, size: 2, graded: false);
        (water.IsForcedOff, water.CastsShadows) = (true, false);
    }

    public RenderTarget Texture { get; }

    /// Call it in every frame, with what the chart shows. Between two regions it is drawn twice: when land comes, and when light and water have.
    public void Follow(SeaWorld.Region? region, Vector3 centre, float half)
    {
        var now = (region, SeaZoneTracker.Current, region?.def, SeaZoneTracker.IsChanging, TowerDamageVisual.Changes);
        if (now != wanted || half != camera.FlatSize)
        {
            // The frame in which it changes has enough to do.
            (wanted, camera.FlatSize, isDue) = (now, half, true);
            return;
        }
        if (!isDue || OceanWaterSetup.Current.OrNull() is not { } sea)
            return;
        isDue = false;
        camera.Object.Position = centre with { Y = Height };
        (water.Object.Position, water.Object.LocalScale) = (centre, new(half, 1, half));
        water.Material = sea.WaterMaterial;
        water.OwnBlock.CopyFrom(sea.Block);
        foreach (var passing in (ReadOnlySpan<Property>)[waves, wakes, glint])
            water.OwnBlock.Set(passing, 0);
        Draw();
    }

    /// The sea's own surface has a hundred thousand triangles for its waves; this one lies still. Land that comes is there at once.
    void Draw()
    {
        var stillToCome = Globals.Float(exchanging);
        Globals.Set(exchanging, 0);
        water.IsForcedOff = false;
        camera.Draw();
        water.IsForcedOff = true;
        Globals.Set(exchanging, stillToCome);
    }

    public void Destroy()
    {
        Texture.Destroy();
        water.Mesh.OrNull()?.Destroy();
    }
}
