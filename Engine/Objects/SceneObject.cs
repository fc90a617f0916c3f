using System.Numerics;
using System.Reflection;

namespace Harrowdeep.Engine;

/// A named place in the scene's tree that carries components. Left-handed: x east and starboard, y up, z north and bow.
public sealed partial class SceneObject : Thing
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = new(2);
    SceneObject? parent;
    Vector3 localPosition,
        localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 world = Matrix4x4.Identity;
    bool isWorldStale;
    bool activeSelf = true;

    public SceneObject(string name, SceneObject? parent = null, Vector3 position = default)
    {
        Name = name;
        localPosition = position;
        isWorldStale = true;
        this.parent = parent;
        if (parent != null)
            parent.children.Add(this);
        else
            Scenes.AddRoot(this);
        IsActive = parent == null || parent.IsActive;
        if (parent is { IsDestroyed: true })
            Destroy();
    }

    public string Name { get; set; }

    /// 0 to 31; cameras choose what they draw by it.
    public int Layer { get; set; }

    /// Another number than before when the place has changed since World was read last: what is derived from it is stale.
    public int MoveCount { get; private set; }

    /// Raised on the first change of place after World was read, for what must be ready before anybody asks.
    internal event Action? Moved;

    /// Its place in the interface, when it has one.
    public Rect? Rect { get; internal set; }

    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;
    public SceneObject Root => parent == null ? this : parent.Root;

    /// Active by itself; it counts only when every parent is active too.
    public bool Active
    {
        get => activeSelf;
        set
        {
            if (activeSelf == value)
                return;
            activeSelf = value;
            RefreshActive();
            TellInterface();
        }
    }

    public bool IsActive { get; private set; }

    /// Setting a parent keeps the local place; SetParent can keep the world place instead.
    public SceneObject? Parent
    {
        get => parent;
        set => SetParent(value);
    }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (value != localPosition)
            {
                localPosition = value;
                Move();
            }
        }
    }
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (value != localRotation)
            {
                localRotation = value;
                Move();
            }
        }
    }
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (value != localScale)
            {
                localScale = value;
                Move();
            }
        }
    }

    public Matrix4x4 World
    {
        get
        {
            if (!isWorldStale)
                return world;
            isWorldStale = false;
            world = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
            world.Translation = localPosition;
            if (parent != null)
                world *= parent.World;
            return world;
        }
    }

    public Vector3 Position
    {
        get => parent == null ? localPosition : World.Translation;
        set => LocalPosition = parent == null ? value : parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => parent == null ? localRotation : Quaternion.Normalize(parent.Rotation * localRotation);
        set => LocalRotation = parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value);
    }

    public Vector3 WorldScale => parent == null ? localScale : parent.WorldScale * localScale;
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, World);

    public Vector3 ToLocal(Vector3 point) => Matrix4x4.Invert(World, out var inverse) ? Vector3.Transform(point, inverse) : point;

    /// What is added to a destroyed object, a child too, is born destroyed.
    public T Add<T>()
        where T : Component, new() => (T)Add(new T());

    public Component Add(Component component)
    {
        components.Add(component);
        component.Attach(this);
        return component;
    }

    /// The first living component of a type or interface, or null.
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T match && !component.IsDestroyed)
                return match;
        return null;
    }

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    /// From here up to the root.
    public T? GetAbove<T>()
        where T : class
    {
        for (var at = this; at != null; at = at.parent)
            if (at.Get<T>() is { } match)
                return match;
        return null;
    }

    public T? GetBelow<T>(bool withInactive = false)
        where T : class
    {
        foreach (var at in Tree(withInactive))
            if (at.Get<T>() is { } match)
                return match;
        return null;
    }

    public IEnumerable<T> AllBelow<T>(bool withInactive = false)
        where T : class
    {
        foreach (var at in Tree(withInactive))
        foreach (var component in at.components.ToArray())
            if (component is T match && !component.IsDestroyed)
                yield return match;
    }

    /// This object and all below it, parents first, children in their order.
    public IEnumerable<SceneObject> Tree(bool withInactive = false)
    {
        if (IsDestroyed || !withInactive && !IsActive)
            yield break;
        yield return this;
        foreach (var child in children.ToArray())
        foreach (var deeper in child.Tree(withInactive))
            yield return deeper;
    }

    /// A child by its path ("Hull/Deck"), inactive ones too; or null.
    public SceneObject? Find(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
            if ((at = at.children.Find(c => c.Name == name && !c.IsDestroyed)) == null)
                return null;
        return at;
    }

    /// The first object of that name here or anywhere below.
    public SceneObject? FindBelow(string name, bool withInactive = true)
    {
        foreach (var at in Tree(withInactive))
            if (at.Name == name)
                return at;
        return null;
    }

    public void SetParent(SceneObject? value, bool keepWorldPlace = false)
    {
        if (value == parent || IsDestroyed)
            return;
        var (position, rotation) = (Position, Rotation);
        if (parent != null)
            parent.children.Remove(this);
        else
            Scenes.RemoveRoot(this);
        TellInterface();
        parent = value;
        if (value != null)
            value.children.Add(this);
        else
            Scenes.AddRoot(this);
        if (keepWorldPlace)
            (Position, Rotation) = (position, rotation);
        Move();
        RefreshActive();
        TellInterface();
        if (value is { IsDestroyed: true })
            Destroy();
    }

    public int SiblingIndex
    {
        get => parent == null ? 0 : parent.children.IndexOf(this);
        set
        {
            if (parent == null)
                return;
            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            TellInterface();
        }
    }

    /// Survives the change of scenes from now on; only roots can.
    public void KeepAcrossScenes() => Scenes.Keep(this);

    /// Belongs to the current scene again and ends with it.
    public void MoveToCurrentScene() => Scenes.Release(this);

    /// Gone at once for every test; callbacks run and memory is freed at the end of the frame.
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        Mark();
        Lifecycle.Bury(this);
        TellInterface();
    }

    public void Destroy(Component component)
    {
        if (component.IsDestroyed)
            return;
        component.MarkDestroyed();
        Lifecycle.Bury(component);
    }

    /// A copy with all children and components. References inside the tree point into the copy.
    public SceneObject Copy(SceneObject? under = null, string? name = null)
    {
        var map = new Dictionary<Thing, Thing>();
        var parts = new List<(SceneObject Owner, Component Part)>();
        var copy = CopyTree(under, map, parts);
        copy.Name = name ?? Name;
        foreach (var made in map.Values)
            if (made is SceneObject { owner: { } shared } at && map.TryGetValue(shared, out var own))
                at.owner = (SceneObject)own;
        foreach (var (_, part) in parts)
            Remap(part, map);
        foreach (var (owner, part) in parts)
        {
            part.Copied();
            part.Attach(owner);
        }
        return copy;
    }

    SceneObject CopyTree(SceneObject? under, Dictionary<Thing, Thing> map, List<(SceneObject Owner, Component Part)> parts)
    {
        var copy = new SceneObject(Name, under)
        {
            Layer = Layer,
            Hidden = Hidden,
            owner = owner,
            localPosition = localPosition,
            localRotation = localRotation,
            localScale = localScale,
        };
        copy.activeSelf = activeSelf;
        copy.IsActive = activeSelf && (copy.parent == null || copy.parent.IsActive);
        map[this] = copy;
        foreach (var component in components)
            if (!component.IsDestroyed)
            {
                var made = component.CopyFor();
                copy.components.Add(made);
                map[component] = made;
                parts.Add((copy, made));
            }
        foreach (var child in children)
            if (!child.IsDestroyed)
                child.CopyTree(copy, map, parts);
        return copy;
    }

    static void Remap(Component component, Dictionary<Thing, Thing> map)
    {
        for (var type = component.GetType(); type != typeof(Component); type = type.BaseType!)
            foreach (
                var field in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
                if (
                    typeof(Thing).IsAssignableFrom(field.FieldType)
                    && field.GetValue(component) is Thing old
                    && map.TryGetValue(old, out var made)
                )
                    field.SetValue(component, made);
    }

    void Move()
    {
        // Whoever read the place of a child has read this one too: below a stale object all is stale.
        if (isWorldStale)
            return;
        isWorldStale = true;
        MoveCount++;
        Moved?.Invoke();
        foreach (var child in children)
            child.Move();
    }

    /// The interface draws its elements again only when they changed.
    void TellInterface() => parent?.Rect?.ChildrenChanged();

    void RefreshActive()
    {
        var active = activeSelf && (parent == null || parent.IsActive);
        if (active == IsActive)
            return;
        IsActive = active;
        foreach (var component in components.ToArray())
            component.Refresh();
        foreach (var child in children.ToArray())
            child.RefreshActive();
    }

    void Mark()
    {
        IsDestroyed = true;
        foreach (var component in components)
            component.MarkDestroyed();
        foreach (var child in children)
            if (!child.IsDestroyed)
                child.Mark();
    }

    /// True once: who takes a component out calls its end.
    internal bool Forget(Component component) => components.Remove(component);

    internal void Finish()
    {
        for (var i = 0; i < children.Count; i++)
            children[i].Finish();
        for (var i = 0; i < components.Count; i++)
            components[i].Finish();
        components.Clear();
        if (parent is { IsDestroyed: false })
            parent.children.Remove(this);
        else if (parent == null)
            Scenes.RemoveRoot(this);
    }

    public override string ToString() => Name;
}
