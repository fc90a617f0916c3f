namespace Harrowdeep.Combat.Fx;

/// What a gun throws out and what a ball breaks, a row for each layer. Sizes are for ships of nineteen metres, before the factor of all shots:
/// ten guns fire within a second, and neither ship may vanish behind them.
static class NavalLayers
{
    public const string Muzzle = "Muzzle", HullImpact = "HullImpact";

    public static readonly FxMoment[] Moments =
    [
        new(Muzzle,     6.6f, new(1, 0.74f, 0.42f), 17, 3.5f, 0.13f),
        new(HullImpact, 5.6f, new(1, 0.6f, 0.3f),  16, 2.5f, 0.16f),
    ];

    static readonly Colour white = Colour.White;

    public static readonly FxLayer[] All =
    [
        new(Muzzle, "Flash", "flash", 1, (0.08f, 0.12f), 0, (2.4f, 3.2f), new(1, 0.86f, 0.6f)) { Rides = true, Peak = 0.01f },
        new(Muzzle, "Flame", "fire", 8, (0.22f, 0.5f), (1, 12), (0.9f, 1.5f), new(1, 0.66f, 0.26f))
            { Shape = EmitterShape.Cone, Angle = 8, Radius = 0.1f, Grows = (1, 0.5f), Turns = (new(1, 0.92f, 0.7f), new(1, 0.45f, 0.12f)), Peak = 0.02f, Drag = 0.25f, Nearer = 3 },
        new(Muzzle, "Sparks", "sparks", 6, (0.15f, 0.4f), (6, 15), (0.14f, 0.26f), new(1, 0.72f, 0.3f))
            { Shape = EmitterShape.Cone, Angle = 16, Radius = 0.1f, Gravity = 1.2f, Turns = (new(1, 0.9f, 0.6f), new(1, 0.5f, 0.15f)), Peak = 0.02f },
        new(Muzzle, "Smoke", "smoke", 6, (3.5f, 6.5f), (1, 16), (0.7f, 1.6f), new(1, 0.99f, 0.96f, 0.72f))
            { Shape = EmitterShape.Cone, Angle = 14, Radius = 0.2f, Grows = (0.5f, 2), Turns = (new(1, 0.99f, 0.95f), new(0.88f, 0.89f, 0.91f)), Peak = 0.04f, Drag = 0.14f, Wind = new(3, 1.6f, 1.3f), Noise = (0.9f, 0.35f), Spin = 25 },

        new(HullImpact, "Splinters", "debris", 14, (0.8f, 1.5f), (4, 11), (0.3f, 0.65f), new(0.32f, 0.2f, 0.1f))
            { Shape = EmitterShape.Cone, Angle = 55, Radius = 0.3f, Gravity = 1.4f, Spin = 400, Peak = 0.01f },
        new(HullImpact, "Embers", "sparks", 10, (0.6f, 1.6f), (2, 7), (0.12f, 0.24f), new(1, 0.6f, 0.2f))
            { Shape = EmitterShape.Sphere, Radius = 0.5f, Gravity = -0.08f, Noise = (1.4f, 0.8f), Turns = (new(1, 0.85f, 0.4f), new(1, 0.3f, 0.05f)), Peak = 0.02f },
        new(HullImpact, "Smoke", "smoke", 5, (3, 5.5f), (0.8f, 3), (0.5f, 0.9f), new(0.36f, 0.34f, 0.33f, 0.85f))
            { Shape = EmitterShape.Sphere, Radius = 0.4f, Grows = (0.6f, 2.2f), Turns = (new(0.32f, 0.3f, 0.29f), new(0.58f, 0.58f, 0.58f)), Peak = 0.05f, Wind = new(0.8f, 2.2f, 0.4f), Drag = 0.2f, Spin = 20 },
    ];
}
