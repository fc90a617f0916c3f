namespace Harrowdeep.UI;

/// Named pictures of the interface with their borders, and the makers of images and texts.
public static class HudArt
{
    static readonly Colour outline = new(0.03f, 0.02f, 0.02f, 0.95f);

    /// Pixels of width at which a picture was designed: one drawn twice as large is shown at the same size, only finer.
    // csharpier-ignore
    static readonly Dictionary<string, float> widths = new()
    {
        ["HudV3/hud3_bar_panel"]     = 454, ["HudV3/hud3_cmd_panel"]    = 445, ["HudV3/hud3_slot"]          = 455, ["HudV3/hud3_minimap_frame"] = 454,
        ["HudV3/hud3_medallion"]     = 458, ["HudV3/hud3_arrow"]        = 430, ["HudV3/ledger_window"]      = 512, ["HudV3/ledger_card"]        = 512,
        ["HudV3/ledger_card_warm"]   = 512, ["HudV3/ledger_row"]        = 512, ["HudV3/ledger_button"]      = 512, ["HudV3/ledger_button_teal"] = 512,
        ["HudV3/ledger_plate"]       = 512, ["HudV3/menu_window"]       = 512, ["HudV3/menu_titlebar"]      = 512, ["HudV3/menu_cell"]          = 512,
        ["HudV3/menu_cell_hi"]       = 512, ["HudV3/menu_close"]        = 512,
    };

    static readonly Dictionary<(string Path, float Border), Sprite> sprites = [];

    public static Sprite? Get(string name, float border = 0) => Load("HudV3/" + name, border);

    public static Sprite? Legacy(string path, float border = 0) => Load(path, border);

    public static bool Has(string name) => GameRes.Load<Texture>("HudV3/" + name) != null;

    /// Null when there is no such picture; the image is then drawn without one.
    public static Sprite? Load(string path, float border = 0)
    {
        if (sprites.TryGetValue((path, border), out var known) && known)
            return known;
        var texture = GameRes.Load<Texture>(path) ?? GameContent.Load<Texture>("UI/" + Path.GetFileName(path));
        if (texture == null)
            return GameRes.Load<Sprite>(path);
        var scale = widths.TryGetValue(path, out var width) ? texture.Width / width : 1;
        return sprites[(path, border)] = new Sprite(texture, border * scale, 100 * scale);
    }

    public static Image Img(SceneObject parent, string name, Sprite? sprite, Colour colour, Vector2 size) =>
        Image.Make(name, parent, sprite, colour, size);

    public static Label Txt(SceneObject parent, string text, Font font, float size, Colour colour, TextPlace place, Vector2 box) =>
        Label.Make(parent, text, font, size, colour, place, box);

    public static void Outline(Label text, float distance) => text.Outline = new Outline(outline, distance);

    /// Keeps the borders' proportion on an element of this height.
    public static void FitSliced(Image? image, float height)
    {
        if (!image || image.Sprite.OrNull() is not { } sprite || height <= 0)
            return;
        image.Style = ImageStyle.Sliced;
        image.BorderFactor = Math.Max(0.1f, sprite.Height * 100 / Math.Max(1, sprite.PixelsPerUnit) / height);
    }
}
