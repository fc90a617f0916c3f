/*
 * Holds the settings for a set of painted faces and turns each into a named paint action. The
 * private crew table pairs a name with a Portrait, All derives its public entries from that table,
 * and Ashore builds its two entries directly. A caller picks an entry and invokes its action with
 * a Painting; setting up the tables draws nothing. What the Portrait's fields can't express is
 * added by the Before and Behind lambdas, which receive only the Painting and so work in literal
 * coordinates. Soot and Dots serve those lambdas, Soot ending a chain and Dots beginning one.
 */
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// The faces of the crew by their family, and of those ashore.
static class CrewPortraits
{
    // csharpier-ignore
    static readonly (string Name, Portrait Face)[] crew =
    [
        ("master_gunner", new()
        {
            Ground = 0xa85a2c, Skin = 0xcf8a62, Wide = 1.2f, Jaw = 1.28f, Old = 0.8f, Ears = 1.2f,
            EyeSize = 0.8f, Nose = Nose.Bulb, Brow = Brow.Bushy, Mouth = Mouth.Grim,
            Hair = Hair.None, HairColour = 0x8a8480, Beard = Beard.Whiskers, Hat = Hat.Bandana, HatColour = 0xa82a22, Trim = 0xf0d8a0,
            Coat = Coat.Apron, CoatColour = 0x5a5248,
            Before = p => Soot(p, 196, 306, 306, 224),
        }),
        ("powder_boys", new()
        {
            Ground = 0x8f8250, Skin = 0xe8b08a, Eyes = 0x3a8a5a, Wide = 1.02f, Jaw = 0.9f, Long = -24, Ears = 1.6f, Size = 0.88f, Turn = 8, Lean = 5,
            EyeSize = 1.4f, Nose = Nose.Snub, Brow = Brow.Worried, Mouth = Mouth.Grin, Freckles = true,
            HairColour = 0x9a5a24, Hat = Hat.Cap, HatColour = 0x5a6a4a, Coat = Coat.Shirt, CoatColour = 0xd8ccb0,
            Before = p => Soot(p.Barrel(DarkOak, Iron, 404, 404, 0.46f, 14), 296, 318, 182, 226),
        }),
        ("deck_hands", new()
        {
            Ground = 0x3f86a8, Skin = 0x7a4830, Eyes = 0x4a2c18, Wide = 1.18f, Jaw = 1.4f, Turn = 10,
            EyeSize = 0.9f, EyesApart = 1.06f, Nose = Nose.Broad, Mouth = Mouth.Smile,
            HairColour = 0x2c1c14, Beard = Beard.Short, Hat = Hat.Knit, HatColour = 0x2a5a9a, Trim = 0x2a4a8a,
            Coat = Coat.Stripes, CoatColour = 0xeee6d4,
        }),
        ("carpenter", new()
        {
            Ground = 0x7a8a4a, Skin = 0xd8a07c, Wide = 0.84f, Jaw = 0.9f, Long = 14, Ears = 1.3f, Old = 1, Turn = 14, Lean = -3,
            EyeSize = 0.78f, Nose = Nose.Hooked, Brow = Brow.Worried,
            HairColour = 0xb8b0a4, Beard = Beard.Full, Hat = Hat.Cap, HatColour = 0x7a4a28, Coat = Coat.Apron, CoatColour = 0x8a9a7a,
            Before = p => p.Body(Box(256, 256, 15, 130, 3).Placed(388, 226, 1, 24), Dyed(0xe8b030)),
        }),
        ("bosun", new()
        {
            Ground = 0x4a6a8a, Skin = 0xc8805a, Wide = 1.14f, Jaw = 1.36f, Long = 6, Turn = 12, Lean = 4,
            Nose = Nose.Broad, Brow = Brow.Angry, Mouth = Mouth.Shout,
            HairColour = 0x1c1818, Beard = Beard.Moustache, Hat = Hat.Oilskin, HatColour = 0x1c2434, CoatColour = 0x24406e,
            Before = p => p.Icon("whistle", [Silver], 256, 452, 120),
        }),
        ("crown_warden", new()
        {
            Ground = 0x3a5ab0, Skin = 0xf0c4a8, Eyes = 0x3a7ab0, Wide = 0.84f, Jaw = 0.82f, Long = 22, Old = 0.5f, Turn = 16,
            EyeSize = 0.8f, Nose = Nose.Hooked, Brow = Brow.Arched, Mouth = Mouth.Grim,
            Hair = Hair.Wig, HairColour = 0xe8e4dc, Hat = Hat.Bicorne, HatColour = 0x1c2c5a, Coat = Coat.Officer, CoatColour = 0x244a9a,
        }),
        ("crown_mercenary", new()
        {
            Ground = 0x6a2a34, Skin = 0xc08a6a, Wide = 0.92f, Jaw = 0.92f, Long = 12, Lean = -4,
            Nose = Nose.Pointed, Brow = Brow.Angry, Mouth = Mouth.Smirk, Scar = true, Patch = true,
            Hair = Hair.Long, HairColour = 0x18141a, Beard = Beard.Goatee, Hat = Hat.Tricorn, HatColour = 0x1c1a22, Trim = 0xc0c8d4,
            CoatColour = 0x3a2430,
            Before = p => p.Icon("feather", [Dyed(0xd02a30)], 404, 74, 190, 20, line: 8),
        }),
        ("helmsman", new()
        {
            Ground = 0x2f7f8a, Skin = 0xb8704a, Eyes = 0x3a90b8, Wide = 1.1f, Jaw = 1.15f, Old = 1, Turn = 10,
            EyeSize = 0.74f, Nose = Nose.Bulb, Brow = Brow.Bushy, Mouth = Mouth.Smile,
            HairColour = 0xe4e0d8, Beard = Beard.Full, Hat = Hat.Oilskin, HatColour = 0xe0a820, CoatColour = 0xc89020,
            Behind = p => p.Icon("ship-wheel", [DarkOak], 256, 250, 560, 11),
        }),
        ("lookout", new()
        {
            Ground = 0x6ab0d8, Skin = 0xf0c0a0, Eyes = 0x2f9a5a, Wide = 0.95f, Jaw = 0.84f, Long = -8, Turn = 12, Lean = 4,
            EyeSize = 1.3f, Slant = 4, Nose = Nose.Snub, Brow = Brow.Arched, Mouth = Mouth.Smile, Lips = true, Freckles = true,
            Hair = Hair.Long, HairColour = 0xc0521c, Hat = Hat.Bandana, HatColour = 0x1c8a80, Trim = 0xe8f0e0,
            Coat = Coat.Shirt, CoatColour = 0xe8dcc0,
            Before = p => p.Icon("spyglass", [Brass, DarkOak, Brass, Brass, Glass], 92, 430, 210, -90),
        }),
        ("rocketeer", new()
        {
            Ground = 0xc0601c, Skin = 0xe0a07c, Eyes = 0x6a9a3a, Wide = 0.92f, Jaw = 0.86f, Long = 10, Ears = 1.5f, Lean = -5,
            EyeSize = 1.45f, Nose = Nose.Pointed, Brow = Brow.Arched, Mouth = Mouth.Grin,
            Hair = Hair.Wild, HairColour = 0x4a3a34, CoatColour = 0x8a3a1c,
            Before = p => Soot(p.Body(Line("M146 170 H366", 22), Leather).Body(Disc(204, 168, 44), Brass)
                .Body(Disc(308, 168, 44), Brass).Body(Disc(204, 168, 29), Dyed(0x5ac0d8, 1), line: 5)
                .Body(Disc(308, 168, 29), Dyed(0x5ac0d8, 1), line: 5), 180, 320, 330, 380),
        }),
        ("sailmaker", new()
        {
            Ground = 0x8a9ab8, Skin = 0xe4ac8c, Eyes = 0x6a5a3a, Wide = 1.1f, Jaw = 1.08f, Long = -14, Old = 1, Turn = 10, Lean = -3,
            EyeSize = 0.82f, Nose = Nose.Bulb, Brow = Brow.Thin, Mouth = Mouth.Smile, Lips = true,
            Hair = Hair.Bun, HairColour = 0xa8a09c, Coat = Coat.Shirt, CoatColour = 0x8a4a6a,
            Before = p => p.Body(Svg("M0 440 Q130 392 250 446 T540 410 V540 H0 Z"), Sailcloth).Body(Line("M330 350 L440 490", 9), Silver)
                .Body(Line("M334 352 Q400 300 470 360", 5), Dyed(0xd03030), line: 2),
        }),
        ("quartermaster", new()
        {
            Ground = 0x5a7a4a, Skin = 0xecc0a0, Eyes = 0x5a4a3a, Wide = 0.86f, Jaw = 0.76f, Long = 20, Ears = 1.25f, Old = 0.6f,
            EyeSize = 0.9f, EyesApart = 1.08f, Nose = Nose.Pointed, Brow = Brow.Thin, Mouth = Mouth.Grim,
            Hair = Hair.None, HairColour = 0x6a5a4a, Beard = Beard.Moustache, CoatColour = 0x3a5a3a,
            Before = p => p.Body(Ring(201, 264, 37, 29), Gold, line: 4).Body(Ring(291, 264, 37, 29), Gold, line: 4)
                .Body(Line("M238 262 H254", 7), Gold, line: 3).Icon("quill", [Pearl], 404, 180, 190, 12, line: 8),
        }),
        ("treasure_seeker", new()
        {
            Ground = 0xb08a2a, Skin = 0x9a5f3c, Eyes = 0x6a4a1c, Wide = 1.04f, Jaw = 0.98f, Lean = 4,
            EyeSize = 1.15f, Slant = 5, Nose = Nose.Broad, Brow = Brow.Arched, Mouth = Mouth.Grin, Lips = true,
            Hair = Hair.Braids, HairColour = 0x1c1412, Hat = Hat.Straw, HatColour = 0x8a5a30, Trim = 0xa82a22, CoatColour = 0x6a3a24,
            Before = p => p.Body(Ring(146, 322, 22, 13), Gold, line: 5).Body(Disc(392, 424, 46), Gold, 10)
                .Body(Disc(440, 380, 40), Gold, 10).Glint(404, 398, 56, 0xffe080),
        }),
        ("hexwright", new()
        {
            Ground = 0x5a2a86, Skin = 0x5a3426, Eyes = 0x70ff60, Wide = 0.86f, Jaw = 0.78f, Long = 18,
            EyeSize = 1.1f, EyesApart = 1.06f, Slant = 12, Nose = Nose.Straight, Brow = Brow.Thin, Mouth = Mouth.Grim, Lips = true,
            Hair = Hair.Braids, HairColour = 0x141014, Hat = Hat.Turban, HatColour = 0x7a2a9a, Coat = Coat.Cloak, CoatColour = 0x3a1c4a,
            Before = p => p.Dots(0xf0e8d8, (246, 196), (246, 216), (178, 298), (166, 282), (314, 298), (326, 282))
                .Glow(203, 262, 40, 0x70ff60).Glow(289, 262, 40, 0x70ff60).Glow(70, 420, 120, 0xffb040)
                .Icon("candle-light", [Wax, Flame], 80, 400, 170, line: 8),
        }),
        ("seasoned_buccaneer", new()
        {
            Ground = 0x7a3a2a, Skin = 0xb87852, Wide = 1.06f, Old = 1, Turn = 13, Lean = -3,
            EyeSize = 0.84f, Nose = Nose.Hooked, Brow = Brow.Angry, Scar = true,
            Hair = Hair.Long, HairColour = 0x5a5452, Beard = Beard.Full, Hat = Hat.Tricorn, HatColour = 0x5a2c1c, CoatColour = 0x7a2424,
            Before = p => p.Icon("machete", [Steel, Brass, Leather], 410, 392, 230, -90, line: 9),
        }),
        ("deckhand_buccaneer", new()
        {
            Ground = 0x4a8a7a, Skin = 0xe4a47c, Wide = 0.88f, Jaw = 1.12f, Long = 20, Ears = 1.7f, Lean = 5,
            EyesApart = 0.94f, Nose = Nose.Broad, Brow = Brow.Worried, Mouth = Mouth.Grin,
            HairColour = 0xa87a3a, Beard = Beard.Stubble, Hat = Hat.Bandana, HatColour = 0xc83a2c, Trim = 0xffffff,
            Coat = Coat.Stripes, CoatColour = 0x8a2c28,
            Behind = p => p.Icon("broom", [Rope, Oak], 424, 190, 300, 90),
        }),
        ("tale_spinner", new()
        {
            Ground = 0x8a5a3a, Skin = 0xe0a888, Eyes = 0x4a90c8, Wide = 0.94f, Old = 1, Ears = 1.4f, Turn = 14, Lean = 4,
            EyeSize = 1.05f, Nose = Nose.Bulb, Brow = Brow.Worried,
            Hair = Hair.Long, HairColour = 0xf0ece4, Beard = Beard.Long, Hat = Hat.Night, HatColour = 0x3a5a8a, Trim = 0xe8d8b0,
            Coat = Coat.Cloak, CoatColour = 0x5a4a6a,
            Before = p => p.Icon("smoking-pipe", [DarkOak], 344, 386, 150, mirrored: true, line: 8)
                .Body(Joined(Disc(424, 300, 22), Disc(446, 272, 28), Disc(420, 250, 18)), Dyed(0xd8dce0, 0.1f), line: 3),
        }),
        ("fury_handler", new()
        {
            Ground = 0x9a2c24, Skin = 0xa8643e, Wide = 1.08f, Jaw = 1.3f, Turn = -16, Scar = true,
            EyeSize = 0.9f, Nose = Nose.Broad, Brow = Brow.Angry,
            Hair = Hair.Wild, HairColour = 0x2a1814, Beard = Beard.Short, Coat = Coat.Apron, CoatColour = 0x6a2a1c,
            Before = p => p.Icon("wolf-head", [Dyed(0x6a6c78, 0.3f, Grain.Hair)], 396, 386, 230, line: 12),
        }),
        ("swift_handler", new()
        {
            Ground = 0x4ab0a0, Skin = 0xe8b88c, Eyes = 0x2a1c14, Wide = 0.98f, Jaw = 0.84f, Long = -10, Turn = -16, Lips = true,
            EyeSize = 0.9f, EyesApart = 1.04f, Slant = 9, Nose = Nose.Snub, Brow = Brow.Thin, Mouth = Mouth.Smile,
            Hair = Hair.Bun, HairColour = 0x3a2018, Coat = Coat.Jacket, CoatColour = 0x2f7a6a,
            Before = p => p.Icon("parrot-head", [Dyed(0xe0482c, 0.4f), Dyed(0xffd040), Dyed(0x2f80e0), Ink], 396, 380, 230, line: 12),
        }),
        ("discipline_handler", new()
        {
            Ground = 0x5a6a9a, Skin = 0xe4b08c, Wide = 0.94f, Jaw = 1.24f, Long = 8, Turn = -16,
            EyeSize = 0.86f, EyesApart = 0.94f, Nose = Nose.Pointed, Brow = Brow.Bushy, Mouth = Mouth.Grim,
            HairColour = 0x6a4a2a, Beard = Beard.Moustache, Hat = Hat.Cap, HatColour = 0x2a3a5a, CoatColour = 0x3a4a6a,
            Before = p => p.Icon("labrador-head", [Dyed(0xc8924a, 0.3f, Grain.Hair)], 396, 386, 230, line: 12)
                .Icon("whistle", [Silver], 140, 440, 110),
        }),
        ("endurance_handler", new()
        {
            Ground = 0x6a8a3a, Skin = 0xe09a78, Wide = 1.3f, Jaw = 1.3f, Long = -12, Turn = -16,
            EyeSize = 0.8f, EyesApart = 0.9f, Nose = Nose.Snub, Mouth = Mouth.Grin, Freckles = true,
            HairColour = 0x7a3a1c, Beard = Beard.Whiskers, Hat = Hat.Straw, HatColour = 0xd8b060, Trim = 0x3a6a3a,
            Coat = Coat.Shirt, CoatColour = 0x9a6a3a,
            Before = p => p.Icon("boar", [Dyed(0x5a4034, 0.3f, Grain.Hair), Bone], 392, 392, 230, line: 12),
        }),
        ("commonwealth_officer", new()
        {
            Ground = 0xb05a4a, Skin = 0xf4c8ac, Eyes = 0x3a7ab8, Wide = 0.98f, Jaw = 0.74f, Long = -6, Turn = 14, Lean = -3,
            Nose = Nose.Pointed, Brow = Brow.Arched, Mouth = Mouth.Smirk,
            HairColour = 0xd8a850, Beard = Beard.Whiskers, Hat = Hat.Bicorne, HatColour = 0x7a1c24, Trim = 0xd8a83e,
            Coat = Coat.Officer, CoatColour = 0xe8e0d0,
            Behind = p => p.Body(Box(84, 120, 130, 100, 4), Dyed(0xf0d040), 8).Body(Box(84, 120, 60, 46, 4), Dyed(0x2a4a9a), 6)
                .Body(Box(436, 130, 130, 100, 4), Dyed(0xf4f0e8), 8)
                .Body(Line("M380 86 L490 174 M490 86 L380 174", 18), Dyed(0xc83030), line: 0, shadow: 0),
        }),
    ];

    /// <summary>
    /// The crew field must stay above this one: static field initialisers run in textual order, so
    /// with the two swapped crew would still be null here, Select would throw, and the class would
    /// fail to initialise on first use. The spread runs the query once and stores the result in
    /// table order. Names gain a prefix on the way, so master_gunner is found as
    /// crew_master_gunner, whereas the names in Ashore are published as written. Each action is
    /// bound to the one Portrait object held in the table, so repeated calls paint from the same
    /// settings. Nothing here rejects a name used twice.
    /// </summary>
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        .. crew.Select(c => ("crew_" + c.Name, (Action<Painting>)c.Face.Paint)),
    ];

    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] Ashore =
    [
        ("zedevi_dozo", new Portrait
        {
            Ground = 0x2a6a3a, Skin = 0x4a2e24, Eyes = 0x80ff60, Wide = 0.9f, Jaw = 0.84f, Long = 14, Old = 0.8f,
            EyesApart = 1.04f, Slant = 6, Nose = Nose.Broad, Brow = Brow.Angry, Mouth = Mouth.Smirk,
            Hair = Hair.Braids, HairColour = 0x1c1618, Beard = Beard.Goatee, Hat = Hat.Top, HatColour = 0x1a1620, Trim = 0x7a2a9a,
            Coat = Coat.Cloak, CoatColour = 0x3a1c3c,
            Before = p => p.Dots(0xf4eedc, (176, 300), (190, 314), (206, 324), (322, 300), (308, 314), (290, 324), (246, 206),
                (226, 212), (266, 212)).Glow(203, 262, 44, 0x70ff60)
                .Glow(289, 262, 44, 0x70ff60) .Icon("death-skull", [Bone], 256, 120, 80, line: 8)
                .Icon("feather", [Dyed(0x3ac060)], 392, 60, 170, 20, line: 8),
        }.Paint),
        ("guild_portrait", new Portrait
        {
            Ground = 0x3a5a9a, Skin = 0xd09470, Wide = 1.05f, Jaw = 1.15f, Turn = 12,
            Nose = Nose.Straight, Brow = Brow.Bushy,
            Hair = Hair.Long, HairColour = 0x6a2c18, Beard = Beard.Full, Hat = Hat.Tricorn, HatColour = 0x24407c,
            Coat = Coat.Officer, CoatColour = 0x2a4a8a,
            Behind = p => p.Icon("knight-banner", [Dyed(0xa82a30, 0.3f, Grain.Cloth), Gold, Gold, Gold], 80, 230, 300)
                .Icon("knight-banner", [Dyed(0xa82a30, 0.3f, Grain.Cloth), Gold, Gold, Gold], 432, 230, 300),
        }.Paint),
    ];

    /// <summary>
    /// Paints dark smudges over what has been drawn so far. It returns nothing, so it can't sit
    /// inside a chain; a lambda that needs more drawing hands the finished chain in as the first
    /// argument, which C# evaluates before the call. For powder_boys the barrel is therefore drawn
    /// first, and the smudges then land at (296, 318) and (182, 226). The places are plain painting
    /// coordinates with no link to the face's Wide, Turn or Long, so check them by eye after
    /// changing those.
    /// </summary>
    static void Soot(Painting p, params float[] places)
    {
        // Takes the values two at a time, x then y, so the count must be even. For master_gunner
        // the four values 196, 306, 306, 224 give i = 0 and i = 2, which is a smudge at (196, 306)
        // and another at (306, 224). With an odd count the last round reads places[i + 1] past the
        // end and throws IndexOutOfRangeException, after the earlier smudges have already been
        // drawn. With no places the loop doesn't run and the painting is unchanged. Position is
        // the sole difference between smudges: size, colour and fade are fixed here.
        for (var i = 0; i < places.Length; i += 2)
            p.Flat(Oval(places[i], places[i + 1], 34, 15), Colour.Hex(0x1a1410).Faded(0.72f), 7);
    }

    /// <summary>
    /// An extension method, so it reads as one more drawing step and can open a chain, as it does
    /// for hexwright, where three glows and a candle follow the dots. The colour is shared by the
    /// whole call; a second colour needs a second call. Places are tuples, so an x can't lose its y
    /// as it could in a flat list of numbers. Symmetry is kept by hand: hexwright has two dots on x
    /// = 246, and its outer ones pair up around that line, 178 with 314 and 166 with 326, each pair
    /// averaging 246.
    /// </summary>
    static Painting Dots(this Painting p, uint colour, params (float X, float Y)[] places)
    {
        // Draws the dots in the order given, so where two overlap the later one lies on top. The
        // radius is fixed at 6.5, so centres closer than 13 apart overlap: the nine places for
        // zedevi_dozo include (176, 300) and (190, 314), which are about 19.8 apart and stay
        // separate. An empty list draws nothing and still returns the painting. Integer pairs at
        // the call sites convert to floats without a cast. The value returned by Flat is dropped
        // here, which works because Flat marks p itself; a Flat that returned a changed copy would
        // leave the dots out.
        foreach (var (x, y) in places)
            p.Flat(Disc(x, y, 6.5f), Colour.Hex(colour));
        // Hands back the same object it was given, so whatever follows in the chain draws on top
        // of the dots. zedevi_dozo depends on that order: its nine dots come first, then the two
        // glows at height 262, then the skull at (256, 120) and the feather. That height is also
        // the one Eye uses for the eyes, so the glows at 203 and 289 have to be moved by hand if
        // the eyes do. For that face EyeX comes to 43 × 1.04 × 0.95, about 42.5, close to half the
        // 86 between the two glows.
        return p;
    }
}
