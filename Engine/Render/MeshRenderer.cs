using System.Numerics;

namespace Harrowdeep.Engine;

/// Draws a mesh where its object stands.
public sealed class MeshRenderer : Renderer
{
    Mesh? mesh;
    Bounds bounds;
    (int Moves, int Version, Mesh? Mesh) boundsOf = (-1, 0, null);
    Dictionary<string, float>? morphs;
    Mesh? morphed;
    bool isMorphStale;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            isMorphStale = morphs != null;
        }
    }

    /// Plainer meshes for the distance, nearest first: each serves from so many metres on.
    public (float From, Mesh Mesh)[] Levels { get; set; } = [];

    /// Added to the bounds on every side, for surfaces that the shader moves.
    public float Reach { get; set; }

    public override Bounds Bounds
    {
        get
        {
            var now = (Object.MoveCount, mesh?.Version ?? 0, mesh);
            if (boundsOf == now)
                return bounds;
            boundsOf = now;
            var local = mesh ? mesh.Bounds : new Bounds(Vector3.Zero, Vector3.Zero);
            return bounds = new Bounds(local.Min - new Vector3(Reach), local.Max + new Vector3(Reach)).Transform(Object.World);
        }
    }

    /// The same thing in the same place, below another object: it stays when this one goes.
    public MeshRenderer CopyTo(SceneObject parent)
    {
        var place = new SceneObject(Name, parent)
        {
            Position = Position,
            Rotation = Rotation,
            LocalScale = Object.WorldScale,
        };
        var copy = place.Add<MeshRenderer>();
        copy.Mesh = Mesh;
        copy.Levels = Levels;
        copy.Materials = Materials;
        copy.CastsShadows = CastsShadows;
        copy.ShadowFall = ShadowFall;
        if (Block != null)
            copy.OwnBlock.CopyFrom(Block);
        return copy;
    }

    /// Mixes the mesh towards one of its other shapes: 0 not at all, 1 wholly.
    public void SetMorph(string name, float weight)
    {
        morphs ??= [];
        if (morphs.GetValueOrDefault(name) == weight)
            return;
        morphs[name] = weight;
        isMorphStale = true;
    }

    public float Morph(string name) => morphs?.GetValueOrDefault(name) ?? 0;

    internal override void Draw(DrawList list, Camera camera)
    {
        var drawn = mesh;
        if (Levels.Length > 0)
        {
            var distance = Vector3.Distance(Bounds.Centre, camera.Position) * list.DetailFall(this);
            foreach (var (from, level) in Levels)
                if (distance >= from)
                    drawn = level;
        }
        if (drawn == mesh)
            drawn = Drawn();
        if (drawn)
            list.Add(this, drawn, Object.World);
    }

    /// The mesh as its morphs bend it.
    internal Mesh? Drawn()
    {
        if (!isMorphStale || !mesh)
            return morphed ?? mesh;
        isMorphStale = false;
        morphed ??= mesh.Copy();
        var (from, to) = (mesh.Vertices, morphed.Vertices);
        for (var i = 0; i < from.Length; i++)
            to[i].Position = from[i].Position;
        foreach (var shape in mesh.Morphs)
        {
            var weight = Morph(shape.Name);
            if (weight == 0)
                continue;
            for (var i = 0; i < to.Length; i++)
                to[i].Position += shape.Moves[i] * weight;
        }
        morphed.Changed();
        return morphed;
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        (morphed, isMorphStale) = (null, morphs != null);
        if (morphs != null)
            morphs = new(morphs);
    }

    protected override void OnDestroy() => morphed?.Destroy();
}
