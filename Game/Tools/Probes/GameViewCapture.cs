using System.Globalization;

namespace Harrowdeep.Tools.Probes;

/// Files pictures of the player's view, without the interface, under "Docs/progress" in the repository.
public static class GameViewCapture
{
    const string Marker = "Harrowdeep.slnx",
        Progress = "Docs/progress";

    /// The repository, as far as this program lies in one; else the folder around its data.
    public static string Root
    {
        get
        {
            var beside = Path.GetFullPath(Path.Combine(Folders.Data, ".."));
            var above = Path.GetFullPath(Path.Combine(beside, "../.."));
            return !File.Exists(Path.Combine(beside, Marker)) && File.Exists(Path.Combine(above, Marker)) ? above : beside;
        }
    }

    public static string FolderOf(string feature) => Path.Combine(Root, Progress, feature);

    /// Draws the view once in this size; answers the picture's path, or null when there is no camera.
    public static string? Capture(string feature, string label, int width, int height)
    {
        if (!Camera.Main)
        {
            Log.Warning("[Capture] There is no main camera");
            return null;
        }
        var file = string.Create(CultureInfo.InvariantCulture, $"{Clock.Utc:yyyyMMdd_HHmmss}_{Sanitize(label)}.png");
        var path = Path.Combine(FolderOf(feature), file);
        AtomicFile.Write(path, Draw(Camera.Main, width, height));
        var line = new ResultLine().ExactTime().Text("feature", feature).Text("label", label).Text("path", $"{Progress}/{feature}/{file}");
        File.AppendAllText(Path.Combine(Root, Progress, "log.jsonl"), line + "\n");
        Log.Info($"[Capture] {path}");
        return path;
    }

    /// A label as part of a file name.
    public static string Sanitize(string text)
    {
        var safe = string.Join('_', text.Split(Path.GetInvalidFileNameChars()));
        return string.IsNullOrWhiteSpace(safe) ? "shot" : safe.Replace(' ', '_');
    }

    static byte[] Draw(Camera camera, int width, int height)
    {
        var (usual, picture) = (camera.Target, new RenderTarget("Capture", width, height));
        try
        {
            camera.Target = picture;
            camera.Draw();
            return picture.ToPng();
        }
        finally
        {
            camera.Target = usual;
            picture.Destroy();
        }
    }
}
