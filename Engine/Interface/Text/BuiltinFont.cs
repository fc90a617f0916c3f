/*
 * Picks one font by trying sources in turn: the shipped bundle, the machine's font folders, and at
 * last a font without bytes. Shipped and Installed return null to pass the search on. A headless
 * process gets the empty font at once and looks at no files.
 */
namespace Harrowdeep.Engine;

/// Finds a font before anything is loaded: in the shipped content, else on the machine.
static class BuiltinFont
{
    static readonly string[] machine = ["/usr/share/fonts", "/System/Library/Fonts", "C:/Windows/Fonts"];

    static readonly string[] usual = ["DejaVuSerif", "LiberationSerif-Regular", "Georgia", "Times New Roman", "DejaVuSans", "Arial"];

    public static Font Find()
    {
        if (App.Headless)
            return new Font("Builtin", []);
        return Shipped() ?? Installed() ?? Missing();
    }

    static Font? Shipped()
    {
        var path = Path.Combine(Folders.Data, "hot", "res");
        if (!File.Exists(path))
            return null;
        try
        {
            using var bundle = Bundle.Open(path);
            // Sorted, so that the choice does not hang on the order of keys in the bundle.
            var keys = bundle.Keys.Where(static k => k.StartsWith("fonts/")).Order(StringComparer.Ordinal).ToArray();
            var key = keys.FirstOrDefault(static k => k.Contains("garamond")) ?? keys.FirstOrDefault();
            return key == null ? null : new Font(key, bundle.Bytes(key));
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            // A bundle that cannot be read counts as none: the search goes on with the machine's
            // fonts.
            return null;
        }
    }

    static Font? Installed()
    {
        var all = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        var files = machine.Where(Directory.Exists).SelectMany(folder => Directory.EnumerateFiles(folder, "*.ttf", all)).ToArray();
        // The order of the names decides, not that of the files: with Arial and DejaVuSans
        // present, DejaVuSans wins. Without any of these names, the first .ttf found has to do.
        var file = usual
            .Select(name => Array.Find(files, f => Path.GetFileNameWithoutExtension(f) == name))
            .FirstOrDefault(static f => f != null)
            ?? files.FirstOrDefault();
        return file == null ? null : new Font(Path.GetFileNameWithoutExtension(file), File.ReadAllBytes(file));
    }

    static Font Missing()
    {
        Log.Error("There is no font on this machine and none in the content: texts stay invisible");
        return new Font("Builtin", []);
    }
}
