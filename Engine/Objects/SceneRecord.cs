namespace Harrowdeep.Engine;

/// A scene as its bundle holds it: its path, and the static method of the game module that builds its objects.
public sealed class SceneRecord
{
    public string path = "";

    /// "Harrowdeep.Boot.BootLoader.BuildScene"
    public string builder = "";
}
