/*
 * Builds the mock battle HUD that HudMotion keeps moving. Hud creates the canvas, adds the
 * HudMotion component, then calls one method per part; each registers its moving elements in the
 * component's lists. The order of registration counts, since HudMotion derives phase and position
 * from the list index. Labels that it rewrites are mostly created empty, and still parts such as
 * Menu, Tasks and Chat do not receive it at all.
 */
namespace Harrowdeep.Tools;

/// What a captain has before his eyes in battle, in motion: about six hundred elements, sixty of which change in every frame.
static partial class InterfacePages
{
    /// <summary>
    /// Used for both rows of the command bar. Key applies to the lower row only, as the upper row
    /// shows F1 to F10.
    /// </summary>
    static readonly (string Icon, Colour Colour, string Key, string Count)[] orders =
    [
        ("cannon-shot", Colour.Hex(0xffd98a), "1", ""),
        ("cannon-ball", Colour.Hex(0x9fb4cc), "2", ""),
        ("burning-dot", Colour.Hex(0xff7a4a), "3", "12"),
        ("wind-slap", Colour.Hex(0x8fd0ff), "4", ""),
        ("bolt-shield", Colour.Hex(0x4fa3e8), "5", ""),
        ("hammer-nails", Colour.Hex(0xe6c48a), "6", "8"),
        ("anchor", Colour.Hex(0xb9c8e6), "7", ""),
        ("spyglass", Colour.Hex(0xffd98a), "8", ""),
        ("powder-bag", Colour.Hex(0x7fc48a), "9", "38"),
        ("health-potion", Colour.Hex(0xff8fa8), "0", "3"),
    ];

    /// <summary>
    /// An empty name marks a message without a sender: its whole text takes the colour, while
    /// otherwise only the name does.
    /// </summary>
    static readonly (string Name, Colour Colour, string Text)[] chat =
    [
        ("[Harbour]", Colour.Hex(0xf0c46a), "Odalys: cedar, two holds"),
        ("[Crew]", Colour.Hex(0x8fd08a), "Çağrı: toplar hazır, kaptan!"),
        ("", Colour.Hex(0x9da6b4), "You hit Drowned Bastion for 412."),
        ("", Colour.Hex(0xff6d55), "Drowned Bastion is burning."),
        ("[Fleet]", Colour.Hex(0x8fbcff), "Αλκυόνη: έρχομαι αμέσως"),
    ];

    public static SceneObject Hud()
    {
        var root = Canvas.Make("Hud", 100).Object;
        // Added before the parts because they fill its lists, and to the root because it takes the
        // screen size from its own object's rectangle.
        var motion = root.Add<HudMotion>();
        // Plate has eight names and HudMotion eight places, so all three counts must change
        // together. The six numbers below likewise match the kinds in Number.
        for (var i = 0; i < 8; i++)
            Plate(root, motion, i);
        for (var i = 0; i < 6; i++)
            Number(root, motion, i);
        OwnShip(root, motion);
        Target(root, motion);
        Compass(root, motion);
        Menu(root);
        Chart(root, motion);
        Tasks(root);
        Chat(root);
        Commands(root, motion);
        return root;
    }

    static void OwnShip(SceneObject root, HudMotion motion)
    {
        var panel = Panel(root, "Own ship", new(0, 1), new(100, -24), new(388, 112)).Object;
        // Belongs to the root and not to the panel, and is made after it: the portrait spans 24 to
        // 140 and so covers the panel's first 40 units. The ship's name is therefore set in by 60.
        var portrait = Image.Make("Portrait", root, null, slate, new(116));
        portrait.Rect.Tie(0, 1, new(24, -22));
        (portrait.Radius, portrait.LowerColour, portrait.Border, portrait.BorderColour) = (999, navy, 4, gold);
        portrait.Outline = new Outline(ink, 2);
        Image.Make("Captain", portrait.Object, Icon("pirate-captain"), paper, new(82));
        var level = Image.Make("Level", portrait.Object, null, ink, new(40), new(-40, -42));
        (level.Radius, level.Border, level.BorderColour) = (999, 2, gold);
        Write(level.Object, "24", Text, 22, lightGold, TextPlace.Middle, new(0.5f), default, new(40)).IsBold = true;
        Write(panel, "Resolve", Title, 26, lightGold, TextPlace.UpperLeft, new(0, 1), new(60, -8), new(240, 30));
        Write(panel, "Frigate", Text, 21, dim, TextPlace.UpperRight, new(1, 1), new(-14, -10), new(120, 30)).IsSlanted = true;
        motion.Bars.Add(Bar(panel, "Hull", hull, new(1, 1), new(-12, -42), new(316, 26), ""));
        // Refers to the bar added on the line before, so the two must stay together. HudMotion
        // writes the bar's amount times 4000 into its label.
        motion.Counts.Add((motion.Bars[^1], 4000));
        motion.Bars.Add(Bar(panel, "Shield", shield, new(1, 1), new(-12, -74), new(316, 20), ""));
        motion.Counts.Add((motion.Bars[^1], 1500));
        // Twelve buffs in two rows of six; icons repeat after six and colours after three. Buff 7
        // lies at (208, -220). The row step of 72 leaves 30 below a slot of 42 for the remaining
        // time.
        for (var i = 0; i < 12; i++)
        {
            var buff = MakeSlot(
                root,
                "Buff",
                new[] { "ship-bow", "fire-shield", "anchor", "sail", "gold-stack", "skull-crossed-bones" }[i % 6],
                new[] { good, foe, shield }[i % 3],
                "",
                "",
                default,
                42
            );
            buff.Face.Rect.Tie(0, 1, new(160 + i % 6 * 48, -148 - i / 6 * 72));
            motion.Times.Add(Write(buff.Face.Object, "", Text, 18, paper, TextPlace.Middle, new(0.5f, 0), new(0, -22), new(60, 20), 1.6f));
            motion.Sweeps.Add(buff.Sweep);
        }
    }

    static void Target(SceneObject root, HudMotion motion)
    {
        var panel = Panel(root, "Target", new(0, 1), new(528, -24), new(354, 92)).Object;
        Write(panel, "Drowned Bastion", Title, 24, foe, TextPlace.UpperLeft, new(0, 1), new(16, -8), new(280, 30));
        Write(panel, "27", Text, 24, paper, TextPlace.UpperRight, new(1, 1), new(-16, -8), new(60, 30)).IsBold = true;
        motion.Bars.Add(Bar(panel, "Hull", hull, new(0.5f, 1), new(0, -40), new(322, 24), ""));
        motion.Counts.Add((motion.Bars[^1], 9200));
        // Has no entry in Counts, so this thin bar moves without figures.
        motion.Bars.Add(Bar(panel, "Shield", shield, new(0.5f, 1), new(0, -68), new(322, 12), ""));
    }

    /// A strip of bearings behind a window; the needle shows the ship's heading.
    static void Compass(SceneObject root, HudMotion motion)
    {
        var plate = Panel(root, "Compass", new(0.5f, 1), new(290, -24), new(600, 44), 0.8f).Object;
        var window = Rect.Make("Window", plate).Stretch(12, 2, 12, 2);
        window.Object.Add<SoftClip>().Softness = new Vector2(60, 0);
        // The strip sits inside the clipped window, so bearings fade out at its sides while
        // HudMotion slides it.
        motion.Strip = Rect.Make("Strip", window.Object);
        string[] winds = ["N", "NE", "E", "SE", "S", "SW", "W", "NW"];
        // Covers three full turns at 3 units per degree, the scale HudMotion also uses. The window
        // is 576 wide and shows 96 degrees to either side of the needle; with headings from 0 to
        // 360, bearings from -96 to 456 come into view, and a single turn would leave gaps.
        for (var bearing = -360; bearing <= 720; bearing += 15)
        {
            var at = new Vector2(bearing * 3, 0);
            // Multiples of 45 get a name instead of a tick. Adding 360 before taking the remainder
            // keeps the index from going negative: -45 becomes 315 / 45 = 7, "NW".
            if (bearing % 45 != 0)
                Image.Make("Tick", motion.Strip.Object, null, gold.Faded(0.6f), new(2, 10), at);
            else
                Label.Make(
                    motion.Strip.Object,
                    winds[(bearing + 360) % 360 / 45],
                    Title,
                    bearing % 90 == 0 ? 24 : 18,
                    (bearing + 360) % 360 == 0 ? foe : lightGold,
                    box: new(60, 30),
                    position: at
                );
        }
        // Attached to the plate and not to the strip, so it stays in the middle while the bearings
        // pass behind it.
        Image.Make("Needle", plate, null, lightGold, new(3, 40)).LowerColour = lightGold.Faded(0.2f);
    }

    static void Menu(SceneObject root)
    {
        string[] icons = ["pirate-captain", "ship-wheel", "cannon", "barrel", "crossed-swords", "treasure-map", "pirate-flag", "cog"];
        for (var i = 0; i < icons.Length; i++)
        {
            // The key letter is taken from the string by index, so it needs a letter for every
            // icon; one icon more would run past its end.
            var button = MakeSlot(root, "Menu", icons[i], lightGold, "PHBECRGO"[i].ToString(), "", default, 54);
            // Counts from the lower right corner to the left, four to a row, with the second row
            // above: icon 5 lies at (-84, 78).
            button.Face.Rect.Tie(1, 0, new(-22 - i % 4 * 62, 16 + i / 4 * 62));
            button.Face.Object.Add<Button>();
        }
    }

    static void Tasks(SceneObject root)
    {
        var shade = Image.Make("Orders", root, null, ink.Faded(0.55f), new(400, 290));
        shade.Rect.Tie(1, 1, new(0, -352));
        (shade.LowerColour, shade.Radius) = (ink.Faded(0.25f), 10);
        Write(shade.Object, "Captain's Orders", Title, 22, gold, TextPlace.UpperRight, new(1, 1), new(-22, -10), new(340, 30), 1.5f);
        Image.Make("Rule", shade.Object, null, gold.Faded(0.5f), new(280, 1.5f)).Rect.Tie(1, 1, new(-22, -42));
        // Lines come in pairs, a title and then its step, and the loop below tells them apart by
        // even and odd index.
        string[] lines =
        [
            "Smoke on the Horizon",
            "Sink the Drowned Bastion  0/1",
            "Powder for the Fort",
            "Return to the harbour master",
            "Tuz ve Gölge",
            "Şafak fenerini bul  2/5",
            "Οι Χαμένοι Χάρτες",
            "Βρες τρεις χάρτες  1/3",
        ];
        for (var i = 0; i < lines.Length; i++)
            Write(
                shade.Object,
                lines[i],
                Text,
                i % 2 == 0 ? 23 : 20,
                i % 2 == 0 ? paper
                    : i == 3 ? good
                    : dim,
                TextPlace.UpperRight,
                new(1, 1),
                new(-22, -50 - i / 2 * 58 - i % 2 * 25),
                new(360, 26),
                1.5f
            ).IsBold = i % 2 == 0;
    }

    static void Chat(SceneObject root)
    {
        var panel = Panel(root, "Chat", new(0, 0), new(22, 138), new(408, 172), 0.7f).Object;
        for (var i = 0; i < chat.Length; i++)
        {
            var (name, colour, text) = chat[i];
            // The sender's colour goes into the text as a tag, so one label can hold a coloured
            // name and a plain message.
            var line = Write(
                panel,
                name == "" ? text : $"<b><color={Hex(colour)}>{name}</color></b> {text}",
                Text,
                21,
                name == "" ? colour : paper,
                TextPlace.MiddleLeft,
                new(0, 1),
                new(16, -12 - i * 30),
                new(380, 30),
                1.2f
            );
            line.IsRich = true;
        }
    }

    /// <summary>
    /// Two lower-case digits per channel, padded with zero and without alpha, as the colour tag is
    /// written: 143, 208, 138 gives #8fd08a.
    /// </summary>
    static string Hex(Colour colour) => $"#{colour.Bytes.R:x2}{colour.Bytes.G:x2}{colour.Bytes.B:x2}";

    static void Commands(SceneObject root, HudMotion motion)
    {
        var panel = Panel(root, "Commands", new(0.5f, 0), new(0, 8), new(860, 192)).Object;
        // Twenty slots in two rows of ten, both taken from the same ten orders. Columns run from
        // -369 to 369 and are thus centred, with 8 between slots of 74. Slot 13 is column 3 of the
        // lower row and has key "4".
        for (var i = 0; i < 20; i++)
        {
            var (icon, colour, key, count) = orders[i % 10];
            var slot = MakeSlot(
                panel,
                "Slot",
                icon,
                colour,
                i < 10 ? $"F{i + 1}" : key,
                count,
                new(i % 10 * 82 - 369, i < 10 ? 40 : -42),
                74
            );
            // The index in this list decides which slots cool down: HudMotion picks 1, 4, 7 and so
            // on up to 19.
            motion.Slots.Add(slot);
        }
        motion.Bars.Add(Bar(panel, "Experience", gold, new(0.5f, 0), new(0, 6), new(820, 8), ""));
        var speed = Panel(root, "Speed", new(0.5f, 0), new(-510, 8), new(146, 92)).Object;
        Image.Make("Bell", speed, Icon("ringing-bell"), lightGold, new(38), new(-46, 10));
        // The text holds only until the first update, after which HudMotion writes values between
        // 8 and 10.
        motion.Speed = Write(speed, "9.4", Text, 34, paper, TextPlace.MiddleRight, new(0.5f), new(2, 10), new(60, 40));
        Write(speed, "kn", Text, 22, dim, TextPlace.MiddleLeft, new(0.5f), new(56, 8), new(40, 40));
        // Three of the four marks are gold and the last is slate, which reads as three sails set
        // out of four.
        for (var i = 0; i < 4; i++)
            Image.Make("Sail", speed, null, i < 3 ? gold : slate, new(28, 10), new(-48 + i * 32, -28)).Radius = 3;
        var reload = Panel(root, "Reload", new(0.5f, 0), new(510, 8), new(146, 92)).Object;
        motion.Bars.Add(Bar(reload, "Port", good, new(0.5f), new(0, 17), new(120, 24), "Port"));
        motion.Bars.Add(Bar(reload, "Starboard", gold, new(0.5f), new(0, -17), new(120, 24), "Starboard"));
    }

    static void Plate(SceneObject root, HudMotion motion, int number)
    {
        string[] names = ["Kestrel", "Drowned Bastion", "Merchant Galleon", "Şahin", "Αλκυόνη", "Pirate Raider", "Ysolde", "Brennan"];
        var plate = Rect.Make("Plate", root, new(160, 40));
        // Anchored to the lower left corner because HudMotion sets the position as a share of the
        // screen measured from there.
        plate.Anchor = Vector2.Zero;
        // The numbers are positions in names: 1 and 5 are the hostile ships, and 2, the merchant,
        // gets a neutral colour below. Reordering the names means changing these too.
        var isFoe = number is 1 or 5;
        var name = Write(
            plate.Object,
            names[number],
            Title,
            19,
            isFoe ? foe
                : number == 2 ? paper
                : Colour.Hex(0x9ee0a0),
            TextPlace.Middle,
            new(0.5f),
            new(10, 12),
            new(220, 26),
            2
        );
        // Placed by the measured width of the name, which must therefore be written first. A name
        // 100 wide, centred at 10, begins at -40; the badge's centre is then at -62 and its right
        // edge at -48, which leaves a gap of 8.
        var badge = Image.Make("Level", plate.Object, null, ink.Faded(0.85f), new(28), new(-name.PreferredWidth / 2 - 12, 12));
        (badge.Radius, badge.Border, badge.BorderColour) = (999, 1.5f, gold);
        Write(badge.Object, $"{19 + number}", Text, 16, lightGold, TextPlace.Middle, new(0.5f), default, new(28)).IsBold = true;
        motion.Bars.Add(Bar(plate.Object, "Hull", isFoe ? hull : good, new(0.5f), new(0, -6), new(160, 11), ""));
        motion.Bars.Add(Bar(plate.Object, "Shield", shield, new(0.5f), new(0, -16), new(160, 7), ""));
        // The position in this list selects the plate's place on the screen.
        motion.Plates.Add(plate);
    }

    static void Number(SceneObject root, HudMotion motion, int number)
    {
        (string Text, Colour Colour, float Size)[] kinds =
        [
            ("412", Colour.Hex(0xffd96a), 42),
            ("688!", Colour.Hex(0xff8b3d), 54),
            ("37", Colour.Hex(0xff6d55), 32),
            ("+120", Colour.Hex(0x8ee88a), 36),
            ("Miss", dim, 30),
            ("-96", Colour.Hex(0xff5a45), 36),
        ];
        // The index is also the order in HudMotion's list, so it decides where the number rises
        // and when, as well as its text.
        var (text, colour, size) = kinds[number];
        // Created at the lower left corner without an offset, since HudMotion sets position, scale
        // and alpha in every frame.
        var label = Write(root, text, Title, size, colour, TextPlace.Middle, Vector2.Zero, default, new(300, 80), 3);
        label.Shadow = new DropShadow(new Colour(0, 0, 0, 0.5f), new Vector2(0, -4));
        motion.Numbers.Add(label);
    }
}
