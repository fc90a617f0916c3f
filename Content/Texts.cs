namespace Harrowdeep.Content;

/// Texts and tables: every file below Content/Data, under its path without the extension.
static class Texts
{
    const string Folder = "Content/Data";

    [Step("texts", Folder)]
    static void Make(Output output)
    {
        var root = Repository.PathOf(Folder);
        foreach (var file in Directory.GetFiles(root, "*", SearchOption.AllDirectories))
            output.Add(Path.ChangeExtension(Path.GetRelativePath(root, file), null), "text", File.ReadAllBytes(file));
    }
}
