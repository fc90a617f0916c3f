/*
 * Builds the sea afresh whenever the scene "Ocean" loads: Init subscribes to scene loads, and
 * OnSceneLoaded adds one component and runs its Build. Build first publishes Current and
 * Definition, which the static spawn and harbour helpers read, then lays out either a single map
 * or all regions of the joined sea. Headless processes skip the visual parts and prepare
 * navigation and bonus instances instead. Stands is raised last, and only if a map definition was
 * found.
 */
namespace Harrowdeep.World.Maps;

/// Turns the scene "Ocean" into the current map, or into the whole joined sea, each time it loads.
public sealed partial class MapRuntime : Component
{
    const float OceanSize = 3200,
        ArrivalDistance = 95;

    static readonly Property deepColor = "_DeepColor",
        shallowColor = "_ShallowColor",
        horizonColor = "_HorizonColor",
        sandColor = "_SandColor";

    public static MapRuntime? Current { get; private set; }

    /// A map has been built, with everything that belongs to the sea.
    public static event Action<MapRuntime>? Stands;

    public MapDefinition? Definition;
    /// <summary>
    /// Clock.Time at the start of Build; MapEdges sends no ship on until 3 seconds after it.
    /// </summary>
    public double LoadedAt;

    [StartUp(LoadType.AfterFirstScene)]
    static void Init()
    {
        // Removing the handler first keeps it subscribed just once, even if Init runs again.
        Scenes.Loaded -= OnSceneLoaded;
        Scenes.Loaded += OnSceneLoaded;
        // The first scene is already loaded by now, so an Ocean among them would otherwise go
        // unbuilt.
        if (Scenes.Current == GameScenes.Ocean && !Current)
            OnSceneLoaded(GameScenes.Ocean);
    }

    internal static void OnSceneLoaded(string scene)
    {
        if (scene == GameScenes.Ocean && !Current)
            new SceneObject("MapRuntime").Add<MapRuntime>().Build();
    }

    /// The current map's own, or the scene's where the map has none.
    public static Vector3 SpawnPosition(Vector3 sceneDefault) =>
        Current.OrNull()?.Definition is { useSceneContent: false } map ? map.playerSpawn : sceneDefault;

    public static Quaternion SpawnRotation(Quaternion sceneDefault) =>
        Current.OrNull()?.Definition is { useSceneContent: false } map ? Turn.Euler(0, map.playerSpawnYaw) : sceneDefault;

    /// <summary>
    /// Falls back to the given spawn unless the map brings its own content and a harbour centre.
    /// </summary>
    public static Vector3 HarbourCentre(Vector3 spawn) =>
        Current.OrNull()?.Definition is { useSceneContent: false, hasHarbourCentre: true } map ? map.harbourCentre : spawn;

    /// Before a sea gate, looking away from it.
    public static (Vector3 Position, Quaternion Rotation) ArrivalPose(SeaGateDef gate)
    {
        // A gate at (0, 0, 600) with yaw 0 faces +Z, so the ship is put at (0, 0.3, 505) with yaw
        // 180.
        var forward = Vector3.Transform(Vector3.UnitZ, Turn.Euler(0, gate.yaw));
        return ((gate.position - forward * ArrivalDistance) with { Y = 0.3f }, Turn.Euler(0, gate.yaw + 180));
    }

    /// A ship that nobody else knows, to look at and to sail where no sea can be joined.
    public static SceneObject? Preview { get; set; }

    /// The player's ship: at sea the one the server gave, else the one shown for preview.
    public static SceneObject? LocalShip()
    {
        if (NetSession.Current.IsListening && NetObject.PlayerOf(NetSession.Current.LocalClient).OrNull() is { } ship)
            return ship.Object;
        return Preview.OrNull();
    }

    protected override void OnDestroy()
    {
        // A late destroy must not clear a successor that has already taken Current.
        if (Current == this)
            Current = null;
    }

    void Build()
    {
        Current = this;
        LoadedAt = Clock.Time;
        Definition = MapSession.Current;
        // Without a definition Current stays set, but nothing is built and Stands stays silent.
        if (Definition is not { } map)
        {
            Log.Warning($"No map definition for '{MapSession.CurrentMapId}' — Resources/Maps/MapCatalog missing? Keeping scene as-is.");
            return;
        }
        Log.Info($"Map '{map.id}' ({map.displayName}) port={map.port} batch={App.Headless}");
        if (SeaWorld.Active)
            BuildSea(map);
        else
            BuildMap(map);
        if (!App.Headless)
        {
            Drawing.PrepareShaders();
            Combat.Fx.NavalFx.Prepare();
            FogOfWar.Create()!.Object.SetParent(Object);
            // Needs Definition set above; (0, 0, -300) serves only where the map uses the scene's
            // own content.
            SeaBirds.Create(HarbourCentre(SpawnPosition(new Vector3(0, 0, -300))))!.Object.SetParent(Object);
        }
        // Comes after the land is placed, so the islands' colliders already stand.
        if (App.Headless)
        {
            Ships.ShipNavGrid.EnsureBuilt(720);
            BonusInstances.Prepare();
        }
        SeaGlitters.Create();
        Events.EventManager.Create();
        Events.GuildIslands.Create();
        Chat.ChatService.Create();
        Stands?.Invoke(this);
    }

    void BuildMap(MapDefinition map)
    {
        // MapIsolation finds land by the name "MapContent_" plus the map's id, so keep both in
        // step.
        if (!map.useSceneContent)
            MapContent.Place(map, "MapContent_" + map.id, Vector3.Zero);
        WidenOcean();
        ApplyLook(map);
        MapEdges.Create(map).Object.SetParent(Object, keepWorldPlace: true);
        if (App.Headless)
            return;
        SeaFloor.Show(map, Vector3.Zero);
        MapAmbientFxEmitter.SwitchTo(map.ambientFx);
    }

    /// <summary>
    /// The start map only gives the first light and water; land comes from each region, laid at its
    /// offset. Arenas are not among Regions and get none here.
    /// </summary>
    void BuildSea(MapDefinition start)
    {
        var summary = "";
        foreach (var region in SeaWorld.Regions)
        {
            // Place gives null for a map without content, so the summary can list fewer maps than
            // the count logged with it.
            if (MapContent.Place(region.def, "MapContent_" + region.def.id, region.offset))
                summary += $"{region.code} {region.def.displayName} @{region.offset.X:0},{region.offset.Z:0}  ";
            if (region.def.ambientFx == MapAmbientFx.ShoalSpray)
                SeaBirds.CreateFlock(region.offset + new Vector3(330, 0, 300), 60, 6, 16)?.Object.SetParent(Object);
        }
        Log.Info($"Seamless sea: {SeaWorld.Regions.Count} maps in one server: {summary}");
        WidenOcean();
        ApplyLook(start);
        SeaEdges.Create().SetParent(Object, keepWorldPlace: true);
        if (App.Headless)
            return;
        Object.Add<SeaZoneTracker>();
        FogBank.Create()?.Object.SetParent(Object, keepWorldPlace: true);
        HorizonHaze.Create()?.Object.SetParent(Object, keepWorldPlace: true);
    }

    static void WidenOcean() => OceanWaterSetup.Current.OrNull()?.ConfigureMesh(App.Headless ? 64 : 256, OceanSize, graded: !App.Headless);

    /// <summary>
    /// A skybox is set directly only when the map leaves lighting alone; an empty one keeps the
    /// present sky.
    /// </summary>
    static void ApplyLook(MapDefinition map)
    {
        if (map.overrideLighting)
            ApplyLighting(map);
        else if (map.skybox.Length > 0)
            Ambient.SkyMaterial = Model.MaterialOf(map.skybox);
        if (map.overrideWater)
            ApplyWater(map);
    }

    public static void ApplyLighting(MapDefinition map) => SeaZoneTracker.Lighting.Of(map).Apply();

    public static void ApplyWater(MapDefinition map) => PaintWater(map.deepColor, map.shallowColor, map.horizonColor, map.sandColor);

    /// <summary>
    /// Does nothing while the scene has no ocean water.
    /// </summary>
    internal static void PaintWater(Colour deep, Colour shallow, Colour horizon, Colour sand)
    {
        if (OceanWaterSetup.Current.OrNull() is not { } water)
            return;
        water.Block.Set(deepColor, deep);
        water.Block.Set(shallowColor, shallow);
        water.Block.Set(horizonColor, horizon);
        water.Block.Set(sandColor, sand);
    }
}
