namespace Harrowdeep.Engine;

/// What a camera can see. Its object's layer decides which cameras do.
public abstract class Renderer : Component
{
    static readonly Material?[] none = [];

    /// One for each part of the mesh; when there are fewer, the last one serves the rest. Shared, not copied.
    public Material?[] Materials { get; set; } = none;

    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => Materials = value == null ? none : [value];
    }

    /// Values of this renderer alone.
    public PropertyBlock? Block { get; set; }

    public bool CastsShadows { get; set; } = true;

    /// Above 1, plainer meshes cast its shadows sooner than they are seen. Only for things that hardly shade themselves.
    public float ShadowFall { get; set; } = 1;

    /// Not drawn while set, though it stays enabled.
    public bool IsForcedOff { get; set; }

    /// Among see-through things: higher numbers come later, whatever their distance.
    public int SortingOrder { get; set; }

    /// A camera drew it in the last frame.
    public bool IsVisible => Clock.Frame - seenIn <= 1;
    internal long seenIn = -10;

    /// In the world.
    public abstract Bounds Bounds { get; }

    /// The block, made on first need.
    public PropertyBlock OwnBlock => Block ??= new PropertyBlock();

    /// Hands over what is to be drawn, for one camera.
    internal abstract void Draw(DrawList list, Camera camera);

    protected override void OnCopied()
    {
        Materials = [.. Materials];
        if (Block is not { } shared)
            return;
        Block = new PropertyBlock();
        Block.CopyFrom(shared);
    }
}
