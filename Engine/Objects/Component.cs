using System.Numerics;

namespace Harrowdeep.Engine;

/// A part of a scene object. OnCreate runs inside Add, before the caller sets fields; OnStart before the first update.
public abstract class Component : Thing
{
    bool enabled = true;

    public SceneObject Object { get; private set; } = null!;

    /// Enabled, and every object up to the root is active.
    public bool IsLive { get; private set; }
    internal bool HasStarted;
    internal ComponentType Type = null!;

    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            Refresh();
        }
    }

    public string Name => Object.Name;
    public Vector3 Position
    {
        get => Object.Position;
        set => Object.Position = value;
    }
    public Quaternion Rotation
    {
        get => Object.Rotation;
        set => Object.Rotation = value;
    }

    public T? Get<T>()
        where T : class => Object.Get<T>();

    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }

    protected virtual void OnStart() { }

    protected virtual void OnUpdate() { }

    protected virtual void OnLateUpdate() { }

    protected virtual void OnDisable() { }

    protected virtual void OnDestroy() { }

    /// After a copy was made: replace collections that must not be shared with the original.
    protected virtual void OnCopied() { }

    /// Runs at once up to its first wait, then once a frame; ends with this component.
    public Routine StartRoutine(IEnumerator<Wait> steps) => Routine.Start(this, steps);

    public void StopRoutines() => Routine.StopAll(this);

    internal void Attach(SceneObject owner)
    {
        Object = owner;
        Type = ComponentType.Of(this);
        if (owner)
            Type.Register(this);
        else
        {
            IsDestroyed = true;
            Lifecycle.Bury(this);
        }
        try
        {
            OnCreate();
        }
        catch (Exception e)
        {
            Guard.Report(GetType().Name + ".OnCreate", e);
        }
        Refresh();
    }

    internal void Refresh()
    {
        if (IsDestroyed || Object == null)
            return;
        var live = enabled && Object.IsActive;
        if (live == IsLive)
            return;
        IsLive = live;
        if (live)
        {
            try
            {
                OnEnable();
            }
            catch (Exception e)
            {
                Guard.Report(GetType().Name + ".OnEnable", e);
            }
            if (IsLive)
                Lifecycle.Add(this);
        }
        else
        {
            Lifecycle.Remove(this);
            Disable();
        }
    }

    void Disable()
    {
        try
        {
            OnDisable();
        }
        catch (Exception e)
        {
            Guard.Report(GetType().Name + ".OnDisable", e);
        }
    }

    internal void Start()
    {
        HasStarted = true;
        OnStart();
    }

    internal void Update() => OnUpdate();

    internal void LateUpdate() => OnLateUpdate();

    internal void MarkDestroyed()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        Type.Unregister(this);
        Lifecycle.Remove(this);
    }

    /// The callbacks of the end, when the object really goes.
    internal void Finish()
    {
        Routine.StopAll(this);
        if (IsLive)
        {
            IsLive = false;
            Disable();
        }
        try
        {
            OnDestroy();
        }
        catch (Exception e)
        {
            Guard.Report(GetType().Name + ".OnDestroy", e);
        }
    }

    internal Component CopyFor()
    {
        var copy = (Component)MemberwiseClone();
        copy.Object = null!;
        copy.IsLive = copy.HasStarted = false;
        copy.tick = default;
        return copy;
    }

    internal void Copied() => OnCopied();

    internal Lifecycle.Slot tick;
}

/// The place of a component type among the updates and late updates of a frame: lower numbers first.
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int number) : Attribute
{
    public int Number { get; } = number;
}
