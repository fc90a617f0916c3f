namespace Harrowdeep.Engine;

/// What cameras and ears pass over.
public sealed partial class SceneObject
{
    SceneObject? owner;

    /// Neither seen nor heard, with all below it and all that belongs to it. Everything goes on living meanwhile.
    public bool Hidden { get; set; }

    /// Whose wake, smoke or sound this is, when it does not lie below it: it hides with that object, and stays as it was when that is gone.
    public SceneObject? BelongsTo
    {
        get => owner;
        set
        {
            if (value != null && value.DependsOn(this))
                throw new ArgumentException($"{value} hides with {Name} already");
            owner = value;
        }
    }

    /// By itself, or because of something above it or its owner.
    public bool IsHidden
    {
        get
        {
            for (var at = this; at != null; at = at.parent)
                if (at.Hidden || at.owner is { IsHidden: true })
                    return true;
            return false;
        }
    }

    bool DependsOn(SceneObject other)
    {
        for (var at = this; at != null; at = at.parent)
            if (at == other || at.owner != null && at.owner.DependsOn(other))
                return true;
        return false;
    }
}
