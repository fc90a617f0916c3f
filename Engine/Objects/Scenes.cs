namespace Harrowdeep.Engine;

/// One scene at a time; loading another replaces it at the end of the frame. Kept objects live on.
public static partial class Scenes
{
    static readonly Dictionary<string, Action> builders = [];
    static readonly List<SceneObject> roots = [],
        kept = [];
    static SceneLoad? next;

    /// The scene in which new objects are born; empty before the first one.
    public static string Current { get; private set; } = "";

    public static IReadOnlyList<SceneObject> Roots => roots;
    public static IReadOnlyList<SceneObject> Kept => kept;

    /// The old scene is gone and the new one's objects stand; their starts follow in the next frame.
    public static event Action<string>? Loaded;

    /// Makes a scene known: code that builds its objects.
    public static void Register(string name, Action build) => builders[name] = build;

    /// Replaces the scene at the end of this frame. The last order of a frame wins.
    public static void Load(string name) => Prepare(name).Go();

    /// Gets a scene ready and holds it back until Go is called.
    public static SceneLoad LoadInBackground(string name) => Prepare(name);

    /// The first living object of that name, in the scene or kept.
    public static SceneObject? Find(string name, bool withInactive = false)
    {
        foreach (var root in roots.Concat(kept).ToArray())
            if (root.FindBelow(name, withInactive) is { } found)
                return found;
        return null;
    }

    static SceneLoad Prepare(string name) =>
        builders.TryGetValue(name, out var build) ? new SceneLoad(name, build)
        : FindExternal(name) is { } scene ? new SceneLoad(NameOf(scene.Path), scene.Build)
        : throw Unknown(name);

    internal static void Ready(SceneLoad load) => next = load;

    internal static void Switch()
    {
        if (next is not { } load)
            return;
        next = null;
        Clear();
        Current = load.Name;
        Guard.Run(load.Build, $"Building scene \"{load.Name}\"");
        load.IsDone = true;
        Guard.Raise(Loaded, load.Name);
    }

    /// What the callbacks of the end create goes too, within reason.
    static void Clear()
    {
        for (var pass = 0; pass < 10 && roots.Count > 0; pass++)
        {
            foreach (var root in roots.ToArray())
                root.Destroy();
            Lifecycle.RemoveDestroyed();
        }
    }

    internal static void AddRoot(SceneObject root) => roots.Add(root);

    internal static void RemoveRoot(SceneObject root)
    {
        if (!roots.Remove(root))
            kept.Remove(root);
    }

    /// A service that outlives all scenes, on an object of its own that bears its name.
    public static T Keep<T>()
        where T : Component, new()
    {
        var home = new SceneObject(typeof(T).Name);
        home.KeepAcrossScenes();
        return home.Add<T>();
    }

    internal static void Keep(SceneObject root)
    {
        if (roots.Remove(root))
            kept.Add(root);
    }

    internal static void Release(SceneObject root)
    {
        if (kept.Remove(root))
            roots.Add(root);
    }
}

/// A scene on its way.
public sealed class SceneLoad
{
    internal readonly Action Build;

    internal SceneLoad(string name, Action build) => (Name, Build) = (name, build);

    public string Name { get; }
    public bool IsDone { get; internal set; }

    public void Go() => Scenes.Ready(this);
}
