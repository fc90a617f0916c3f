using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Magic;

/// Plays what items show. Effects of one moment are built once and used again; whatever belongs to a ship is hidden with her.
public sealed partial class ItemFx : Component
{
    const string Pictures = "Fx/Items/fx_";
    const float AboveShip = 2;
    const float Strong = 1.3f;

    static readonly Property picture = "_MainTex",
        glowing = "_Glow",
        softness = "_Softness",
        lit = "_Lit";
    static readonly Dictionary<(string, bool), Material> materials = [];
    static ItemFx? instance;

    FxRigs rigs = null!;

    public static bool Available => !App.Headless && FxLibrary.Load() != null;

    /// Lives with its sea: nothing is left in the air when the scene changes.
    public static ItemFx Ensure() => instance ? instance : instance = new SceneObject("ItemFx").Add<ItemFx>();

    /// The material of an item's picture, shared by all.
    public static Material Mat(string name, bool glow)
    {
        if (materials.TryGetValue((name, glow), out var known))
            return known;
        var made = new Material("Harrowdeep/FxParticle", "M_Item_" + name + (glow ? "+" : ""));
        made.Set(picture, GameRes.Load<Texture>(Pictures + name));
        made.Set(glowing, glow ? 1 : 0);
        made.Set(softness, glow ? 0 : 1.5f);
        made.Set(lit, glow ? 0 : 0.6f);
        return materials[(name, glow)] = made;
    }

    /// Sends all pictures to the device.
    public static void Prepare()
    {
        foreach (var row in MagicLayers.All)
            ParticleSystem.Prepare(Mat(row.Picture, !row.Plain));
    }

    /// Above a ship, in her item's colour; things without a family show nothing.
    public void Cast(SceneObject ship, int item)
    {
        if (ItemFamilies.Of(item) is not ItemFamily.None and var family)
            Play(
                "cast_" + family,
                ship.Position + Vector3.UnitY * AboveShip,
                ship.Rotation,
                item is LoadoutCatalog.MendersElixir or LoadoutCatalog.MasterKit ? Strong : 1,
                ship
            );
    }

    public void Play(string key, Vector3 at, Quaternion turn, float scale, SceneObject? owner = null) =>
        rigs.Play(key, at, turn, scale, owner);

    protected override void OnCreate() =>
        rigs = new FxRigs(Object, "ItemFx_", MagicLayers.Moments, static (effect, root) =>
            MagicLayers.Of(effect).Select(layer => layer.Build(root))
        );

    protected override void OnUpdate() => rigs.Update();
}
