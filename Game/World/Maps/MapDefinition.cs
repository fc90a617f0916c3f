namespace Harrowdeep.World.Maps;

/// One sea map: who it is, where one arrives, what lies next to it, how its light and water look.
public sealed class MapDefinition
{
    public string id = "";
    public string displayName = "";
    public string code = "";
    public string subtitle = "";
    public bool pvp;
    public ushort port = 7777; // before the port offset; 0 leaves the server's own
    public bool useSceneContent;
    public string contentKey = "";

    public Vector3 playerSpawn = new(0, 0.3f, -300);
    public float playerSpawnYaw; // degrees
    public bool hasHarbourCentre;
    public Vector3 harbourCentre;
    public Vector3 spawnCameraOffset;

    public SeaGateDef[] gates = [];
    public NpcGroupDef[] npcGroups = [];

    public bool overrideLighting = true;
    public string skybox = ""; // empty keeps the sky as it is
    public Colour sunColor = Colour.White;
    public float sunIntensity = 1.3f;
    public Vector2 sunAngles = new(40, 30); // degrees about x and y
    public Colour ambientSky = new(0.6f, 0.65f, 0.7f);
    public Colour ambientEquator = new(0.5f, 0.55f, 0.55f);
    public Colour ambientGround = new(0.1f, 0.15f, 0.18f);
    public Colour fogColor = new(0.7f, 0.8f, 0.85f);
    public float fogStart = 300;
    public float fogEnd = 1500;

    public bool overrideWater = true;
    public Colour deepColor = new(0.04f, 0.29f, 0.36f, 0.95f);
    public Colour shallowColor = new(0.16f, 0.54f, 0.48f, 0.82f);
    public Colour horizonColor = new(0.42f, 0.72f, 0.78f, 0.7f);
    public Colour sandColor = new(0.83f, 0.77f, 0.62f); // of the ground in the shallows
    public float lampLight; // how strongly lanterns and fires shine; 0 leaves them to their glass
    public MapAmbientFx ambientFx;

    public SeaGateDef? FindGate(string gateId) => gateId.Length == 0 ? null : Array.Find(gates, g => g.id == gateId);
}
