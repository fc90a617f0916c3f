using System.Numerics;

namespace Harrowdeep.Engine;

/// Objects that every peer can build: a name and the code that adds the components.
public static class NetTemplates
{
    public static void Register(string name, Action<SceneObject> build) => NetConfig.Add(new NetTemplate(name, build));

    /// A new object of that kind, local until its NetObject is spawned.
    public static SceneObject Create(string name, Vector3 position = default, Quaternion? rotation = null) =>
        (NetConfig.Template(name) ?? throw new ArgumentException($"There is no template \"{name}\"", nameof(name))).Create(
            position,
            rotation ?? Quaternion.Identity
        );
}

sealed class NetTemplate(string name, Action<SceneObject> build)
{
    public readonly string Name = name;
    public uint Number;

    public SceneObject Create(Vector3 position, Quaternion rotation)
    {
        var made = new SceneObject(Name, null, position) { Rotation = rotation };
        made.Add<NetObject>().Template = this;
        build(made);
        return made;
    }
}
