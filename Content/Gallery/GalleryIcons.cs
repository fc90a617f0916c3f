using System.Text;
using System.Text.Json;

namespace Harrowdeep.Content;

/// The icons on the gallery's pages about the interface, as outlines: they are drawn at the size at which they are seen.
static class GalleryIcons
{
    const string Package = "@iconify-json/game-icons";

    // csharpier-ignore
    static readonly string[] names =
    [
        "anchor", "check-mark", "crossed-swords", "hamburger-menu", "padlock", "plain-circle", "play-button", "ship-wheel", "treasure-map",
    ];

    [Step("gallery-icons", Package)]
    static void Make(Output output)
    {
        using var file = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(Repository.Package(Package), "icons.json")));
        var icons = file.RootElement.GetProperty("icons");
        foreach (var name in names)
            output.Add(
                "Gallery/Icons/" + name,
                "icon",
                Encoding.UTF8.GetBytes(Outline(icons.GetProperty(name).GetProperty("body").GetString()!))
            );
    }

    /// The path's own data: the body is one SVG path.
    static string Outline(string body)
    {
        const string before = " d=\"";
        var start = body.IndexOf(before, StringComparison.Ordinal) + before.Length;
        return body[start..body.IndexOf('"', start)];
    }
}
