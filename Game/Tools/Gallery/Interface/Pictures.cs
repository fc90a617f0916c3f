/*
 * Lays out parts of the interface from their pictures alone, with fixed words and amounts in place
 * of a running game. Build makes one canvas and gives its root to a method for each group,
 * together with the group's centre; places inside a group are offsets from that centre. The groups
 * share no state, so one can be moved by changing its centre in Build. Plate, Piece and Word at
 * the end do the common work for stretched pictures, plain pictures and text.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.UI;

namespace Harrowdeep.Tools;

/// The interface's painted pictures at their sizes in the game, over the sea: plates, slots, icons, faces.
[Order(76)]
sealed class Pictures : GalleryPage
{
    static readonly Colour paper = new(0.93f, 0.89f, 0.80f);

    public override void Build(Stage stage)
    {
        stage.Look(Vector3.Zero, 25, 52, 140);
        var root = Canvas.Make("Pictures", 10, stage.Root).Object;
        CommandPanel(root, new(0, -400));
        TopBar(root, new(0, 500));
        Chart(root, new(780, 350));
        Menu(root, new(-600, 120));
        Crew(root, new(420, -60));
        Piece(root, HudArt.Legacy("Login/T_LoginLogo"), new(420, 300), new(400, 132));
        Plate(root, HudArt.Legacy("Login/T_LoginPanel", 96), 2.4f, new(-660, -430), new(420, 130));
        Word(root, "Skyfire", 24, new(-790, -395));
    }

    static void CommandPanel(SceneObject root, Vector2 at)
    {
        HudPlate.Make("Plate", root, HudPlate.Kind.Quiet, new(740, 212), at);
        // The same share goes in twice: OfHull chooses the look for it, and Amount sets how far
        // the bar is filled.
        new HudBar("Fill", root, HudBar.OfHull(0.7f), new(440, 22), at + new Vector2(0, 78)).Amount = 0.7f;
        // The order is that of the slots, and each word completes a picture's name after "bar_".
        // There must be nine, for slots 10 to 18.
        string[] commands = ["attack", "cancel", "board", "harpoon", "items", "maps", "buffs", "materials", "repair"];
        for (var i = 0; i < 20; i++)
        {
            // Ten slots to a row, 62 apart and centred: column 0 is at -279 and column 9 at 279.
            var place = at + new Vector2(i % 10 * 62 - 279, i < 10 ? 14 : -52);
            HudPlate.Make("Slot", root, HudPlate.Kind.Quiet, new(58), place);
            // The first row takes every seventh item from the fourth on, up to index 9 * 7 + 3 =
            // 66, so the catalog needs at least 67 entries. Slot 19 is left over for the
            // ammunition.
            var name =
                i < 10 ? LoadoutCatalog.All[i * 7 + 3].Icon
                : i < 19 ? "bar_" + commands[i - 10]
                : "ammo_fire";
            Piece(root, HudArt.Legacy("HudV2/Bar/" + name), place, new(50, 50));
        }
    }

    static void TopBar(SceneObject root, Vector2 at)
    {
        HudPlate.Make("Strip", root, HudPlate.Kind.Strip, new(900, 48), at);
        Piece(root, HudArt.Legacy("HudV2/Econ/cur_gold"), at + new Vector2(-420, 0), new(30, 30));
        Word(root, "1 284 560", 20, at + new Vector2(-340, 0));
        Piece(root, HudArt.Legacy("HudV2/Econ/cur_pearl"), at + new Vector2(-250, 0), new(28, 28));
        Word(root, "18 460", 20, at + new Vector2(-180, 0));
        // Taller than the strip: 92 against 48, and 10 lower, so it reaches 12 above the strip and
        // 32 below it.
        Piece(root, HudArt.Get("hud3_medallion"), at + new Vector2(0, -10), new(92, 92));
    }

    static void Chart(SceneObject root, Vector2 at)
    {
        HudPlate.Make("Chart", root, HudPlate.Kind.Chosen, new(290), at);
        Piece(root, HudArt.Legacy("HudV2/T_MinimapArrow"), at, new(26, 26));
        // The chart reaches 145 below its centre and this plate begins at 165, which leaves a gap
        // of 20.
        HudPlate.Make("Zone", root, HudPlate.Kind.Quiet, new(270, 30), at - new Vector2(0, 180));
        Word(root, "Emerald Roads", 20, at - new Vector2(0, 180));
    }

    static void Menu(SceneObject root, Vector2 at)
    {
        Plate(root, HudArt.Get("menu_titlebar", 34), 2.2f, at + new Vector2(0, 250), new(626, 48));
        Word(root, "Foundry", 24, at + new Vector2(0, 250));
        Piece(root, HudArt.Get("menu_close"), at + new Vector2(340, 250), new(34, 34));
        for (var i = 0; i < 10; i++)
        {
            // Two columns 308 apart and five rows 92 apart leave 8 between cells of 300 by 84.
            // Cell 3 is on the right of the second row, at (154, 78), and is the one drawn
            // highlighted.
            var place = at + new Vector2(i % 2 * 308 - 154, 170 - i / 2 * 92);
            Plate(root, HudArt.Get(i == 3 ? "menu_cell_hi" : "menu_cell", 40), 2.8f, place, new(300, 84));
            // Every second cannon, up to index 18, so the catalog needs at least 19.
            var cannon = EconomyCatalog.Cannons[i * 2];
            Piece(root, HudArt.Legacy("HudV2/Econ/" + cannon.Icon), place - new Vector2(108, 0), new(60, 60));
            Word(root, cannon.Name, 19, place + new Vector2(36, 0));
        }
    }

    static void Crew(SceneObject root, Vector2 at)
    {
        string[] faces = ["master_gunner", "lookout", "crown_mercenary", "hexwright", "helmsman", "tale_spinner", "swift_handler", "bosun"];
        for (var i = 0; i < faces.Length; i++)
            Piece(root, HudArt.Legacy("HudV2/Crew/crew_" + faces[i]), at + new Vector2(i % 4 * 84 - 126, i < 4 ? 42 : -42), new(74, 74));
    }

    /// <summary>
    /// Sliced drawing stretches the middle of a picture and keeps its corners in shape, so one
    /// small picture serves plates of many sizes. The factor sets the scale of the border.
    /// </summary>
    static void Plate(SceneObject root, Sprite? sprite, float factor, Vector2 at, Vector2 size)
    {
        var plate = HudArt.Img(root, "Plate", sprite, Colour.White, size);
        (plate.Rect.Position, plate.Style, plate.BorderFactor) = (at, ImageStyle.Sliced, factor);
    }

    static void Piece(SceneObject root, Sprite? sprite, Vector2 at, Vector2 size) =>
        HudArt.Img(root, "Piece", sprite, Colour.White, size).Rect.Position = at;

    /// <summary>
    /// The place is the middle of a box 300 wide, not the start of the text, so a longer word grows
    /// to both sides.
    /// </summary>
    static void Word(SceneObject root, string text, float size, Vector2 at)
    {
        var word = HudArt.Txt(root, text, LoginChrome.Heading, size, paper, TextPlace.Middle, new(300, 30));
        word.Rect.Position = at;
        HudArt.Outline(word, 1.5f);
    }
}
