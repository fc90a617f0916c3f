namespace Harrowdeep.Content;

/// The shaders, each under a key of its own, so that the game finds them by their names.
static class ShaderTexts
{
    const string Folder = "Content/Shaders";

    [Step("shaders", Folder)]
    static void Make(Output output)
    {
        foreach (var file in Directory.GetFiles(Repository.PathOf(Folder), "*.glsl"))
            output.Add("__shader/" + Path.GetFileNameWithoutExtension(file), "shader", File.ReadAllBytes(file));
    }
}
