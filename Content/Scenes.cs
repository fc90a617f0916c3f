namespace Harrowdeep.Content;

/// The game's scenes: one file in Content/Scenes and one bundle each.
static class Scenes
{
    const string Folder = "Content/Scenes";

    [Step("scenes", Folder)]
    static void Make(Output output)
    {
        foreach (var file in Directory.GetFiles(Repository.PathOf(Folder)))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            output.Add("Scenes/" + name, "scene", File.ReadAllBytes(file), HotManifest.ScenePrefix + name.ToLowerInvariant());
        }
    }
}
