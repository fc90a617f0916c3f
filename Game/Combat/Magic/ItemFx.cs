using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Magic;

/// Plays what items show. Effects of one moment are built once and used again; whatever belongs to a ship is hidden with her.
public sealed partial class ItemFx : Component
{
    const string Pictures = "Fx/Items/fx_";
    const float AboveShip = 2;
    const int MendersElixir = 43, MasterKit = 44;
    const float Strong = 1.3f;

    static readonly Property picture = "_MainTex", glowing = "_Glow", softness = "_Softness", lit = "_Lit";
    static readonly Dictionary<(string, bool), Material> materials = [];
    static ItemFx? instance;

    /// An effect that can be played again when it is over.
    sealed class Rig(SceneObject root, ParticleSystem[] layers, Light? light, float seconds, float peak, float fade)
    {
        public readonly SceneObject Root = root;
        public readonly ParticleSystem[] Layers = layers;
        public readonly Light? Light = light;
        public readonly float Seconds = seconds, Peak = peak, Fade = fade;
        public double Since;
    }

    readonly Dictionary<string, Queue<Rig>> idle = [];
    readonly List<(string Key, Rig Rig)> playing = [];

    public static bool Available => !App.Headless && FxLibrary.Load() != null;

    /// Lives with its sea: nothing is left in the air when the scene changes.
    public static ItemFx Ensure() => instance ? instance : instance = new SceneObject("ItemFx").Add<ItemFx>();

    /// The material of an item's picture, shared by all.
    public static Material Mat(string name, bool glow)
    {
        if (materials.TryGetValue((name, glow), out var known)) return known;
        var made = new Material("Harrowdeep/FxParticle", "M_Item_" + name + (glow ? "+" : ""));
        made.Set(picture, GameRes.Load<Texture>(Pictures + name));
        made.Set(glowing, glow ? 1 : 0);
        made.Set(softness, glow ? 0 : 1.5f);
        made.Set(lit, glow ? 0 : 0.6f);
        return materials[(name, glow)] = made;
    }

    /// Above a ship, in her item's colour; things without a family show nothing.
    public void Cast(SceneObject ship, int item)
    {
        if (ItemFamilies.Of(item) is not ItemFamily.None and var family)
            Play("cast_" + family, ship.Position + Vector3.UnitY * AboveShip, ship.Rotation, item is MendersElixir or MasterKit ? Strong : 1, ship);
    }

    public void Play(string key, Vector3 at, Quaternion turn, float scale, SceneObject? owner = null)
    {
        if (!idle.TryGetValue(key, out var waiting)) idle[key] = waiting = new();
        if (!waiting.TryDequeue(out var rig) && (rig = Build(key)) == null) return;
        rig.Root.BelongsTo = owner;
        (rig.Root.Position, rig.Root.Rotation, rig.Root.LocalScale) = (at, turn, new Vector3(scale));
        rig.Root.Active = true;
        foreach (var layer in rig.Layers) { layer.Clear(); layer.Play(); }
        if (rig.Light) rig.Light.Enabled = true;
        rig.Since = Clock.Time;
        playing.Add((key, rig));
    }

    Rig? Build(string key)
    {
        var row = Array.Find(MagicLayers.Moments, row => row.Effect == key);
        if (row.Effect == null) return null;
        var root = new SceneObject("ItemFx_" + key, Object);
        var light = row.Peak > 0 ? FxBuilder.FlashLight(root, row.Light, row.Range) : null;
        return new Rig(root, [.. MagicLayers.Of(key).Select(layer => layer.Build(root))], light, row.Seconds, row.Peak, row.Fade);
    }

    protected override void OnUpdate()
    {
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var (key, rig) = playing[i];
            var age = (float)(Clock.Time - rig.Since);
            if (rig.Light)
            {
                var left = Math.Clamp(1 - age / rig.Fade, 0, 1);
                rig.Light.Intensity = rig.Peak * left * left;
                rig.Light.Enabled = left > 0;
            }
            if (age < rig.Seconds) continue;
            rig.Root.Active = false;
            rig.Root.BelongsTo = null;
            playing.RemoveAt(i);
            idle[key].Enqueue(rig);
        }
    }
}
