namespace Harrowdeep.Combat.Fx;

/// What a gun throws out and what a ball breaks, a row for each layer. Sizes are for ships of nineteen metres, before the factor of all shots:
/// ten guns fire within a second, and neither ship may vanish behind them.
static class NavalLayers
{
    public const string Muzzle = "Muzzle",
        HullImpact = "HullImpact";

    // csharpier-ignore
    public static readonly FxMoment[] Moments =
    [
        new(Muzzle,     5,    new(1, 0.74f, 0.42f), 13, 5, 0.11f, Spill: 0.03f),
        new(HullImpact, 4,    new(1, 0.6f, 0.3f),   12, 3, 0.14f, Spill: 0.06f),
    ];

    // csharpier-ignore
    public static readonly FxLayer[] All =
    [
        new(Muzzle, "Flash", "flash", 1, (0.08f, 0.12f), 0, (2.4f, 3.2f), new(1, 0.86f, 0.6f)) { Rides = true, Peak = 0.01f },
        new(Muzzle, "Flame", "fire", 8, (0.22f, 0.5f), (1, 12), (0.9f, 1.5f), new(1, 0.66f, 0.26f))
            { Shape = EmitterShape.Cone, Angle = 8, Radius = 0.1f, Grows = (1, 0.5f), Turns = (new(1, 0.92f, 0.7f), new(1, 0.45f, 0.12f)), Peak = 0.02f, Drag = 0.25f, Nearer = 3 },
        new(Muzzle, "Sparks", "sparks", 6, (0.15f, 0.4f), (6, 15), (0.14f, 0.26f), new(1, 0.72f, 0.3f))
            { Shape = EmitterShape.Cone, Angle = 16, Radius = 0.1f, Gravity = 1.2f, Turns = (new(1, 0.9f, 0.6f), new(1, 0.5f, 0.15f)), Peak = 0.02f },
        // Thick at the port, wide and thin within seconds: those that fly farthest spread most, and the wind carries the bank off as one.
        new(Muzzle, "Smoke", "smoke", 8, (2.8f, 4.4f), (1, 13), (1.1f, 1.9f), new(1, 0.99f, 0.96f, 0.95f))
            { Shape = EmitterShape.Cone, Angle = 13, Radius = 0.2f, Grows = (0.55f, 2.8f), Turns = (new(1, 0.98f, 0.94f), new(0.84f, 0.92f, 0.96f)), Peak = 0.08f, Half = 0.36f,
              Drag = 0.12f, Wind = new(4.5f, 1.2f, 2), Noise = (0.7f, 0.25f), Spin = 14, Shade = 0.2f },

        new(HullImpact, "Splinters", "debris", 14, (0.8f, 1.5f), (4, 11), (0.3f, 0.65f), new(0.32f, 0.2f, 0.1f))
            { Shape = EmitterShape.Cone, Angle = 55, Radius = 0.3f, Gravity = 1.4f, Spin = 400, Peak = 0.01f },
        new(HullImpact, "Embers", "sparks", 10, (0.6f, 1.6f), (2, 7), (0.12f, 0.24f), new(1, 0.6f, 0.2f))
            { Shape = EmitterShape.Sphere, Radius = 0.5f, Gravity = -0.08f, Noise = (1.4f, 0.8f), Turns = (new(1, 0.85f, 0.4f), new(1, 0.3f, 0.05f)), Peak = 0.02f },
        new(HullImpact, "Smoke", "smoke", 5, (1.8f, 3.6f), (0.8f, 3), (0.6f, 1), new(0.5f, 0.46f, 0.43f, 0.7f))
            { Shape = EmitterShape.Sphere, Radius = 0.4f, Grows = (0.6f, 3), Turns = (new(0.6f, 0.56f, 0.52f), new(1, 1, 1.02f)), Peak = 0.06f, Half = 0.35f,
              Wind = new(2.2f, 2.4f, 1), Drag = 0.14f, Spin = 14 },
    ];
}
