using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Combat.Magic;

namespace Harrowdeep.Ships;

/// Shows a ship in the design that its captain sails; all designs are made equally large.
public sealed class ShipDesignVisual : Component
{
    const string First = "elite_1",
        BuiltIn = "Visual_Elite";

    internal const string BuiltInModel = "Designs/Visual_elite_1";

    const float ReferenceDiagonal = 27.7f,
        Abeam = 8;

    static readonly Dictionary<string, float> scales = [];

    CaptainProfile? captain;
    SceneObject? builtIn,
        current;
    string shown = "",
        wanted = "";
    Task coming = Task.CompletedTask;

    /// A ship wears another model: whoever found guns, masts or lamps on the old one looks again.
    public static event Action<ShipDesignVisual>? Changed;

    public DesignDef Design { get; private set; } = DesignCatalog.Get(First);

    /// The captain changed it before everyone's eyes.
    public bool IsCelebrated { get; private set; }

    protected override void OnStart()
    {
        captain = Get<CaptainProfile>();
        builtIn = Object.Children.FirstOrDefault(static child => child.Name.StartsWith(BuiltIn, StringComparison.Ordinal));
        Enabled = !App.Headless && captain;
        // Better no ship for some frames than a wrong one.
        if (Enabled && builtIn)
            builtIn.Active = false;
    }

    protected override void OnUpdate()
    {
        var id = captain!.Design.Length > 0 ? captain.Design : First;
        if (id == shown)
            return;
        if (id != wanted)
            (wanted, coming) = (id, GameContent.Prepare(DesignCatalog.Get(id).Visual));
        if (coming.IsCompleted && FittingOut.TakeTurn())
            Apply(id, celebrate: shown.Length > 0);
    }

    public void Apply(string id, bool celebrate)
    {
        (shown, Design, IsCelebrated) = (id, DesignCatalog.Get(id), celebrate);
        if (current)
            current.Destroy();
        current = null;
        var model = GameContent.Load<Model>(Design.Visual);
        if (model != null)
            current = Wear(Object, "Visual_Design_" + id, model, SizeScale(id, model));
        else
            Log.Warning($"Design visual missing for {id}; keeping the built-in Elite");
        if (builtIn)
            builtIn.Active = model == null;
        ShipAura.Dress(Object, id);
        Guard.Raise(Changed, this);
        if (celebrate && NavalFx.Available)
            Celebrate();
    }

    void Celebrate()
    {
        AmmoFx.Ensure().LevelUp(Object, Design.Kind == DesignKind.Elite);
        foreach (var side in (ReadOnlySpan<float>)[-Abeam, Abeam])
            NavalFx.Ensure().Splash(Position + Object.Right * side, 1.4f);
    }

    /// A server measures every design on the first one: it has no other.
    public static Model? ModelOf(string id) =>
        App.Headless ? GameRes.Load<Model>(BuiltInModel) : GameContent.Load<Model>(DesignCatalog.Get(id).Visual);

    /// The hull that every captain's ship has from the start: it stands in for a missing design, and the server measures reach on it.
    public static void BuildIn(SceneObject ship)
    {
        if (GameRes.Load<Model>(BuiltInModel) is { } model)
            Wear(ship, BuiltIn, model, SizeScale(BuiltIn, model));
    }

    /// Puts a ship's model on an object, with all that moves on it. A server has only her hull, to measure reach on.
    public static SceneObject Wear(SceneObject ship, string name, Model model, float scale)
    {
        ShipReach.Forget(ship);
        var visual = App.Headless ? model.PlaceOnly("hull", name, ship) : model.Place(name, ship);
        visual.LocalScale *= scale;
        if (App.Headless)
            return visual;
        visual.Add<SailWind>();
        visual.Add<ShipLifeMotion>();
        return visual;
    }

    /// What makes a design as large as all others; measured once.
    public static float SizeScale(string id, Model model)
    {
        if (scales.TryGetValue(id, out var scale))
            return scale;
        var diagonal = Diagonal(model);
        scales[id] = scale = diagonal > 1 ? ReferenceDiagonal / diagonal : 1;
        Log.Info($"Design {id}: model diagonal {diagonal:F1} m -> scale {scale:F3}");
        return scale;
    }

    /// Of the box round all its meshes.
    public static float Diagonal(Model model)
    {
        var (box, places) = (Bounds.None, new Matrix4x4[model.Nodes.Count]);
        for (var i = 0; i < places.Length; i++)
        {
            var node = model.Nodes[i];
            places[i] =
                Matrix4x4.CreateScale(node.Scale)
                * Matrix4x4.CreateFromQuaternion(node.Rotation)
                * Matrix4x4.CreateTranslation(node.Position);
            if (node.Parent >= 0)
                places[i] *= places[node.Parent];
            if (node.Levels.Length > 0)
                box = box.With(node.Levels[0].Mesh.Bounds.Transform(places[i]));
        }
        return box.Size.Length();
    }
}
