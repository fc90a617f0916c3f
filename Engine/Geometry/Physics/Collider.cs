using System.Numerics;

namespace Harrowdeep.Engine;

/// A solid shape that rays and spheres find. Nothing bounces: it only answers questions.
public abstract class Collider : Component
{
    internal GridPlace Place;
    internal int SeenInQuery;

    /// The bounds as the last question found them.
    internal Bounds Box;
    bool isStale;

    /// Passed over by queries unless they ask for triggers.
    public bool IsTrigger { get; set; }

    /// The box round the shape where it stands now, also while its object is inactive.
    public Bounds Bounds => LocalBounds.Transform(Object.World);

    public abstract Bounds LocalBounds { get; }

    /// The first point of the surface on the way; a ray that starts inside does not see this shape.
    internal abstract bool Meets(Vector3 from, Vector3 direction, float length, out RayHit hit);
    internal abstract bool Touches(Vector3 centre, float radius);

    protected override void OnEnable()
    {
        Object.Moved += Changed;
        Changed();
    }

    protected override void OnDisable()
    {
        Object.Moved -= Changed;
        Physics.Remove(this);
        isStale = false;
    }

    protected override void OnCopied()
    {
        Place = default;
        isStale = false;
    }

    /// Place or shape are new: the next query looks at this collider afresh.
    protected void Changed()
    {
        if (isStale || !IsLive)
            return;
        isStale = true;
        Physics.Refresh(this);
    }

    internal Bounds Settle()
    {
        isStale = false;
        return Box = Bounds;
    }
}
