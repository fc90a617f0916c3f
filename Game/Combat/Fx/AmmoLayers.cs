/*
 * Describes the effects as data in two tables, Moments and All, joined by the effect name that
 * opens each row. AmmoFx gives Moments to its FxRigs and has an effect's layers built out of All,
 * asking by a name it puts together from "hit_", "water_" or "muzzle_" and the ammunition or
 * cannon. A renamed effect must therefore change in both tables and still match what AmmoFx
 * composes. Burst, Flash, Stars, Confetti and Rise write rows with common settings; a row that
 * differs a little changes the result using `with`, and the rest are spelled out in full.
 */
namespace Harrowdeep.Combat.Fx;

/// What special ammunition and special guns add, a row for each layer, on the scale of the volley's own: colour and form tell them apart
/// from above, and none of them hides a ship.
static class AmmoLayers
{
    /// <summary>
    /// These colours must stay above Moments and All. Static fields are initialised in the order
    /// they are written, so a table placed higher would read colours that still hold their default.
    /// A colour shared here reaches several effects at once: `frost` tints both kinds of ice hit as
    /// well as the frozen ship, and `fire` colours the heated hit and the sparks of the doomhammer.
    /// To thin one layer alone, copy the colour as the frost smoke does, `frost with { A = 0.55f
    /// }`, which leaves the shared value as it was.
    /// </summary>
    static readonly Colour white = Colour.White,
        frost = new(0.75f, 0.95f, 1),
        ghost = new(0.65f, 0.3f, 1),
        fire = new(1, 0.55f, 0.2f),
        hot = new(1, 0.78f, 0.4f),
        gold = new(1, 0.82f, 0.35f),
        elite = new(0.55f, 0.85f, 1),
        soot = new(0.18f, 0.16f, 0.15f, 0.8f),
        dust = new(0.72f, 0.67f, 0.58f, 0.75f),
        steel = new(0.85f, 0.92f, 1),
        oak = new(0.32f, 0.2f, 0.1f),
        pine = new(0.78f, 0.62f, 0.4f),
        cold = new(0.35f, 0.65f, 1),
        violet = new(1, 0.85f, 1);

    // csharpier-ignore
    public static readonly FxMoment[] Moments =
    [
        new("frozen",             3,    new(0.5f, 0.85f, 1),    22, 1.9f,  1),
        new("level_up",           3.5f, gold,                   30, 3.2f, 1.2f),
        new("elite_up",           3.5f, elite,                  30, 3.2f, 1.2f),
        new("hit_ice",            4,    new(0.45f, 0.85f, 1),   18, 2.2f,  0.3f),
        new("hit_chain",          4),
        new("hit_skull",          4.5f, ghost,                  20, 2.6f,  0.5f),
        new("hit_flare",          4.5f, new(1, 0.45f, 0.95f),   27, 3.8f, 0.6f),
        new("hit_grape",          1.8f),
        new("hit_stone",          4),
        new("hit_heated",         4.5f, new(1, 0.45f, 0.15f),   18, 2.2f,  0.9f),
        new("hit_hollow",         2.5f, new(1, 0.8f, 0.5f),     16, 1.9f,  0.12f),
        new("hit_shrapnel",       2.2f, new(0.8f, 0.9f, 1),     14, 1.9f,  0.1f),
        new("hit_confetti",       5,    new(1, 0.6f, 0.9f),     18, 2.2f,  0.35f),
        new("hit_splinter",       3),
        new("hit_explosive",      6,    new(1, 0.55f, 0.2f),    30, 4.5f, 0.35f),
        new("hit_burning_ice",    4.5f, new(0.35f, 0.7f, 1),    20, 2.6f,  0.4f),
        new("water_ice",          3),
        new("water_skull",        2.5f),
        new("water_heated",       2.5f),
        new("water_explosive",    3),
        new("muzzle_gold",        1.2f),
        new("muzzle_firestorm",   1.4f, new(1, 0.35f, 0.1f),    22, 2.9f,  0.18f),
        new("muzzle_doomhammer",  3,    new(1, 0.6f, 0.3f),     26, 3.5f, 0.14f),
        new("muzzle_thunderbolt", 1.2f, new(0.45f, 0.75f, 1),   24, 3.8f, 0.12f),
    ];

    // csharpier-ignore
    public static readonly FxLayer[] All =
    [
        new("frozen", "Frost", "smoke", 22, (1.8f, 3), (1, 4), (2.2f, 3.6f), frost with { A = 0.55f }) { Shape = EmitterShape.Sphere, Radius = 5, Grows = (0.5f, 1.5f), Turns = (new(1.2f, 1.35f, 1.45f), new(1.2f, 1.35f, 1.45f)) },
        new("frozen", "Glitter", "sparks", 60, (1, 2.4f), (0.5f, 3), (0.8f, 1.6f), frost) { Shape = EmitterShape.Sphere, Radius = 7 },

        .. Rise("level_up", 80, gold),
        .. Rise("elite_up", 120, elite),

        Burst("hit_ice", "IceShards", "debris", 16, (0.8f, 1.5f), (4, 10), (0.35f, 0.7f), frost) with { Gravity = 1.3f, Spin = 300 },
        new("hit_ice", "Frost", "smoke", 6, (1.8f, 3), (0.5f, 2), (0.8f, 1.4f), frost with { A = 0.6f }) { Shape = EmitterShape.Sphere, Radius = 0.8f, Grows = (0.6f, 1.8f) },
        Burst("hit_ice", "Glitter", "sparks", 24, (0.8f, 1.6f), (1, 5), (0.2f, 0.4f), frost) with { Gravity = 0.2f, Drag = 0.1f },

        Burst("hit_chain", "Canvas", "debris", 14, (1.6f, 2.8f), (3, 8), (0.4f, 0.8f), new(0.92f, 0.88f, 0.78f)) with { Gravity = 0.4f, Noise = (1.6f, 0.8f), Spin = 260 },
        Burst("hit_chain", "Links", "sparks", 16, (0.3f, 0.7f), (5, 13), (0.15f, 0.3f), hot) with { Gravity = 1, Stretch = (0.04f, 1.6f) },

        new("hit_skull", "Spirits", "smoke", 7, (1.6f, 3), (1, 3), (0.7f, 1.2f), new(0.45f, 0.25f, 0.6f, 0.75f)) { Shape = EmitterShape.Sphere, Radius = 0.8f, Grows = (0.5f, 1.7f), Gravity = -0.2f, Turns = (white, new(0.5f, 1.6f, 0.9f)) },
        Burst("hit_skull", "Wisps", "sparks", 22, (1, 2.2f), (1, 4), (0.3f, 0.55f), ghost) with { Gravity = -0.25f, Noise = (1.8f, 0.6f), Turns = (white, new(0.3f, 1, 0.5f)) },
        Flash("hit_skull", ghost, 3),

        Flash("hit_flare", violet, 3.6f),
        Stars("Stars0", new(1, 0.4f, 0.95f)),
        Stars("Stars1", new(0.45f, 1, 0.6f)),
        Stars("Stars2", new(1, 0.9f, 0.4f)),
        new("hit_flare", "Smoke", "smoke", 5, (1.6f, 3), (0.5f, 2), (0.7f, 1.2f), new(0.85f, 0.7f, 0.9f, 0.6f)) { Shape = EmitterShape.Sphere, Radius = 0.8f, Grows = (0.6f, 1.8f), Gravity = -0.1f },

        Burst("hit_grape", "Pellets", "sparks", 30, (0.2f, 0.5f), (5, 15), (0.12f, 0.22f), hot) with { Gravity = 1, Stretch = (0.03f, 1.4f) },
        new("hit_grape", "Puffs", "smoke", 6, (0.6f, 1.3f), (0.5f, 2), (0.3f, 0.6f), dust) { Shape = EmitterShape.Sphere, Radius = 1.4f, Grows = (0.6f, 1.6f) },

        new("hit_stone", "Dust", "smoke", 7, (1.6f, 3), (1, 3), (0.7f, 1.2f), dust) { Shape = EmitterShape.Cone, Angle = 50, Radius = 0.5f, Grows = (0.5f, 1.9f), Drag = 0.15f },
        Burst("hit_stone", "Chips", "debris", 14, (0.8f, 1.5f), (4, 10), (0.3f, 0.55f), new(0.7f, 0.66f, 0.58f)) with { Gravity = 1.6f, Spin = 360 },

        new("hit_heated", "FireBloom", "fire", 8, (0.3f, 0.6f), (1, 4), (0.7f, 1.3f), fire) { Shape = EmitterShape.Sphere, Radius = 0.5f, Grows = (0.6f, 1.5f), Turns = (hot, new(1, 0.3f, 0.08f)) },
        new("hit_heated", "Tongues", "fire", 12, (0.7f, 1.9f), (0.3f, 1.2f), (0.5f, 1), fire) { Shape = EmitterShape.Sphere, Radius = 1, Gravity = -0.15f, Grows = (1, 0.4f), Turns = (hot, new(1, 0.3f, 0.08f)), Peak = 0.1f },
        Burst("hit_heated", "Embers", "sparks", 16, (0.8f, 1.9f), (2, 7), (0.15f, 0.3f), fire) with { Gravity = 0.1f, Noise = (1.3f, 0.8f) },

        new("hit_hollow", "ShockRing", "sparks", 30, (0.25f, 0.45f), (9, 11), (0.2f, 0.35f), hot) { Shape = EmitterShape.Circle, Radius = 0.4f, Drag = 0.12f, Stretch = (0.03f, 1.5f) },
        Flash("hit_hollow", hot, 2.6f),

        Burst("hit_shrapnel", "Shards", "sparks", 40, (0.25f, 0.6f), (8, 18), (0.12f, 0.25f), steel) with { Gravity = 0.9f, Stretch = (0.05f, 1.8f) },
        new("hit_shrapnel", "Glints", "flash", 5, (0.06f, 0.2f), 0, (0.5f, 1), steel) { Rides = true, Shape = EmitterShape.Sphere, Radius = 1.6f, Peak = 0.02f },

        new("hit_confetti", "Puff", "smoke", 5, (0.6f, 1.3f), (1, 4), (0.6f, 1), new(0.95f, 0.9f, 0.95f, 0.6f)) { Shape = EmitterShape.Sphere, Radius = 0.6f, Grows = (0.6f, 1.7f), Drag = 0.2f },
        Confetti("Confetti0", new(1, 0.25f, 0.35f)),
        Confetti("Confetti1", new(1, 0.85f, 0.2f)),
        Confetti("Confetti2", new(0.3f, 0.75f, 1)),
        Confetti("Confetti3", new(0.4f, 1, 0.45f)),
        Confetti("Confetti4", new(1, 0.45f, 0.95f)),
        Flash("hit_confetti", violet, 2.4f),

        Burst("hit_splinter", "Splinters", "debris", 26, (0.9f, 1.8f), (6, 14), (0.35f, 0.8f), oak) with { Gravity = 1.4f, Spin = 420 },
        Burst("hit_splinter", "PaleWood", "debris", 12, (0.9f, 1.8f), (5, 12), (0.3f, 0.65f), pine) with { Gravity = 1.4f, Spin = 420 },

        new("hit_explosive", "Column", "smoke", 9, (2.8f, 5), (1.5f, 5), (0.9f, 1.5f), soot) { Shape = EmitterShape.Cone, Angle = 18, Radius = 0.6f, Grows = (0.6f, 2), Wind = new(0.8f, 2.6f, 0.3f), Drag = 0.2f, Spin = 20 },
        Burst("hit_explosive", "Debris", "debris", 20, (1.1f, 2.1f), (6, 16), (0.35f, 0.8f), new(0.25f, 0.16f, 0.09f)) with { Gravity = 1.5f, Spin = 420 },

        Burst("hit_burning_ice", "IceShards", "debris", 14, (0.8f, 1.5f), (4, 10), (0.35f, 0.7f), frost) with { Gravity = 1.3f, Spin = 300 },
        new("hit_burning_ice", "ColdFlames", "fire", 14, (0.6f, 1.6f), (0.4f, 1.6f), (0.6f, 1.1f), cold) { Shape = EmitterShape.Sphere, Radius = 0.9f, Gravity = -0.15f, Grows = (1, 0.4f), Turns = (new(0.7f, 0.95f, 1), cold), Peak = 0.08f },
        new("hit_burning_ice", "Frost", "smoke", 5, (1.6f, 2.8f), (0.5f, 2), (0.7f, 1.2f), frost with { A = 0.55f }) { Shape = EmitterShape.Sphere, Radius = 0.8f, Grows = (0.6f, 1.7f) },

        new("water_ice", "Rime", "foam", 4, (1.8f, 2.8f), (0.5f, 1.5f), (1, 1.8f), new(0.85f, 0.97f, 1, 0.8f)) { Shape = EmitterShape.Sphere, Radius = 0.8f, IsFlat = true, Grows = (0.5f, 1.6f) },
        new("water_ice", "Mist", "smoke", 4, (1, 2), (0.5f, 1.5f), (0.6f, 1), new(0.85f, 0.96f, 1, 0.45f)) { Shape = EmitterShape.Sphere, Radius = 0.8f },
        new("water_skull", "Glow", "sparks", 20, (0.9f, 1.9f), (0.5f, 2.5f), (0.35f, 0.6f), new(0.5f, 0.9f, 0.55f)) { Shape = EmitterShape.Sphere, Radius = 1, Gravity = -0.15f, Turns = (white, ghost) },
        new("water_heated", "Steam", "smoke", 7, (1.1f, 2.2f), (1.5f, 4), (0.6f, 1.1f), new(0.96f, 0.97f, 0.98f, 0.6f)) { Shape = EmitterShape.Cone, Angle = 20, Radius = 0.5f, Grows = (0.5f, 2), Drag = 0.1f },
        new("water_explosive", "Column", "spray", 12, (0.9f, 1.5f), (4, 9), (1, 1.8f), new(0.97f, 0.99f, 1)) { Shape = EmitterShape.Cone, Angle = 8, Radius = 0.6f, Gravity = 1.1f, Grows = (0.6f, 1.5f) },

        new("muzzle_gold", "GoldSparks", "sparks", 14, (0.4f, 0.9f), (5, 14), (0.15f, 0.3f), gold) { Shape = EmitterShape.Cone, Angle = 22, Radius = 0.2f, Gravity = 0.8f, Peak = 0.02f },
        new("muzzle_firestorm", "Firestorm", "fire", 9, (0.25f, 0.55f), (3, 13), (0.8f, 1.4f), new(1, 0.4f, 0.12f)) { Shape = EmitterShape.Cone, Angle = 16, Radius = 0.2f, Grows = (0.6f, 1.5f), Drag = 0.2f, Peak = 0.02f },
        new("muzzle_doomhammer", "ShockSmoke", "smoke", 7, (1.3f, 2.7f), (3, 12), (0.6f, 1), new(0.4f, 0.37f, 0.35f, 0.8f)) { Shape = EmitterShape.Cone, Angle = 40, Radius = 0.3f, Grows = (0.5f, 1.9f), Drag = 0.2f },
        new("muzzle_doomhammer", "HeavySparks", "sparks", 14, (0.4f, 0.9f), (8, 18), (0.15f, 0.35f), fire) { Shape = EmitterShape.Cone, Angle = 25, Radius = 0.2f, Gravity = 1.2f, Stretch = (0.04f, 1.8f), Peak = 0.02f },
        new("muzzle_thunderbolt", "Lightning", "sparks", 22, (0.1f, 0.3f), (10, 24), (0.15f, 0.3f), new(0.55f, 0.8f, 1)) { Shape = EmitterShape.Cone, Angle = 30, Radius = 0.2f, Noise = (6, 2), Stretch = (0.06f, 1.5f), Peak = 0.02f },
        new("muzzle_thunderbolt", "BlueFlash", "flash", 1, (0.08f, 0.14f), 0, (2, 3), new(0.5f, 0.78f, 1)) { Rides = true, Peak = 0.02f },
    ];

    /// Thrown to all sides from the hull.
    static FxLayer Burst(
        string effect,
        string name,
        string material,
        int count,
        Between life,
        Between speed,
        Between size,
        Colour colour
    ) =>
        new(effect, name, material, count, life, speed, size, colour)
        {
            Shape = EmitterShape.Cone,
            Angle = 65,
            Radius = 0.4f,
            Peak = 0.02f,
        };

    /// <summary>
    /// One still picture that lights up and is gone within 0.2 seconds: the count is 1 and the
    /// speed 0, so nothing flies apart. `size` is the upper limit and the lower one follows at 0.8
    /// of it, so the skull's 3 gives 2.4 to 3 and the hollow shot's 2.6 gives 2.08 to 2.6. That
    /// keeps repeated hits from looking alike without changing their weight. The thunderbolt's
    /// BlueFlash is written out in its own row because it is shorter, at most 0.14 seconds, and
    /// varies more, from 2 to 3.
    /// </summary>
    static FxLayer Flash(string effect, Colour colour, float size) =>
        new(effect, "Flash", "flash", 1, (0.12f, 0.2f), 0, (0.8f * size, size), colour) { Rides = true, Peak = 0.02f };

    /// <summary>
    /// A share of the flare's star burst in one colour. The effect name is fixed, so this serves
    /// "hit_flare" alone. The three calls in All differ only in name and colour and each throw 18
    /// sparks, 54 together, which spread through one another as a single ball of mixed colours. A
    /// change of speed, life or drag here moves all three alike; set on just one of them, it would
    /// pull that colour out of the ball. The sphere sends them to all sides, where Burst uses a
    /// cone.
    /// </summary>
    static FxLayer Stars(string name, Colour colour) =>
        new("hit_flare", name, "sparks", 18, (1, 2.2f), (5, 13), (0.22f, 0.4f), colour)
        {
            Shape = EmitterShape.Sphere,
            Radius = 0.4f,
            Gravity = 0.25f,
            Drag = 0.1f,
            Stretch = (0.04f, 1.3f),
            Peak = 0.02f,
        };

    /// <summary>
    /// Paper scraps in one colour, for "hit_confetti" alone. Five calls with 12 scraps each make
    /// 60, so raising the count by one adds five particles to a hit. They use the same "debris"
    /// material as splinters and ice shards, and only the motion makes them read as paper: gravity
    /// is 0.3 where the wood has 1.4, drag slows the throw, noise makes them flutter, and a spin of
    /// 540 is the highest in the table. They live up to 3.2 seconds, long enough to drift down
    /// after the puff has gone.
    /// </summary>
    static FxLayer Confetti(string name, Colour colour) =>
        new("hit_confetti", name, "debris", 12, (1.8f, 3.2f), (4, 9), (0.3f, 0.5f), colour)
        {
            Shape = EmitterShape.Sphere,
            Radius = 0.5f,
            Gravity = 0.3f,
            Drag = 0.1f,
            Spin = 540,
            Noise = (1.2f, 1.2f),
            Peak = 0.02f,
        };

    /// <summary>
    /// Gives the two layers of a captain's new level, so All must splice the result in with `..`
    /// where the other helpers fill a single row. `count` sets the sparks only, 80 for a common
    /// level and 120 for an elite one; the rings stay at 2. The rings take the colour doubled, with
    /// an alpha of 0.7 in place of its own: gold (1, 0.82, 0.35) becomes (2, 1.64, 0.7, 0.7).
    /// Channels above 1 are intended as extra brightness, so do not clamp them. The rings have no
    /// speed and spread by growing, from 0.3 of their size to the whole.
    /// </summary>
    static FxLayer[] Rise(string effect, int count, Colour colour) =>
        [
            new(effect, "Rise", "sparks", count, (1.2f, 2.4f), (0.2f, 1.5f), (0.35f, 0.65f), colour)
            {
                // The sparks begin about the ship on a circle of radius 6 instead of at one point,
                // which leaves the middle clearer when seen from above. Their starting speed is
                // low, 0.2 to 1.5, so it is the negative gravity that carries them upwards; with a
                // positive value they would sink. The noise bends their paths so that they do not
                // climb as a stiff column.
                Shape = EmitterShape.Circle,
                Radius = 6,
                Gravity = -0.35f,
                Noise = (0.8f, 0.8f),
                Peak = 0.05f,
            },
            new(effect, "Ring", "ripple", 2, (0.7f, 1.1f), 0, (16, 20), new Colour(colour.R * 2, colour.G * 2, colour.B * 2, 0.7f))
            {
                Rides = true,
                IsFlat = true,
                Grows = (0.3f, 1),
                Peak = 0.1f,
            },
        ];
}
