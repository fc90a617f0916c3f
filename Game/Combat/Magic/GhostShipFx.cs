/*
 * Wraps a ship in mist, rising wisps and a wake, and makes her lanterns and hull pulse. Build
 * gathers the renderers that have the _Spirit property and scales the layers to half the hull's
 * length. Glow drives hull and lanterns from the time, and OnDestroy puts the hull's glow out
 * again.
 */
namespace Harrowdeep.Combat.Magic;

/// The Sovereign Wraith: mist round the hull, cold sparks that rise, a shining wake and three lanterns and a hull that breathe light.
public sealed class GhostShipFx : ShipAura
{
    const float LeastHalfLength = 8;

    static readonly Colour lamp = new(0.45f, 0.85f, 1);

    static readonly Property spirit = "_Spirit";

    Light[] lanterns = [];
    Renderer[] model = [];

    protected override void Build()
    {
        // Inactive parts are gathered too, so those switched on later also glow.
        model =
        [
            .. Object.AllBelow<MeshRenderer>(withInactive: true).Where(static part => part.Materials.Any(static m => m && m.Has(spirit))),
        ];
        // A deck 30 long gives 15, and one 12 long is raised from 6 to 8; without bounds it is 14.
        var half = ShipHitLocator.TryGetDeckBounds(Object, out var deck) ? Math.Max(LeastHalfLength, deck.Size.Z / 2) : 14;
        var mist = Layer(
            "WraithMist",
            ItemFx.Mat("fog", glow: false),
            new(0, 0.6f, 0),
            new(0.9f * half, 0.5f, 2 * half),
            (3, 5),
            (4, 7),
            new(0.82f, 0.95f, 1, 0.24f),
            8
        );
        mist.Spin = (-0.17f, 0.17f);
        var wisps = Layer(
            "WraithWisps",
            ItemFx.Mat("ember", glow: true),
            new(0, 4, 0),
            new(0.6f * half, 4, 1.6f * half),
            (2, 3.5f),
            (0.7f, 1.4f),
            new(0.9f, 2, 2.2f),
            10
        );
        (wisps.Gravity, wisps.Turbulence, wisps.TurbulenceScale) = (-0.06f, 0.6f, 0.4f);
        var wake = Layer(
            "WraithWake",
            ItemFx.Mat("ember", glow: true),
            new(0, 0.5f, -0.95f * half),
            new(5, 0.2f, 1),
            (2.5f, 4),
            (1.2f, 2.4f),
            new(0.5f, 1.4f, 1.7f, 0.6f),
            2
        );
        // Emits by distance sailed, so the trail does not thin out when she goes faster.
        wake.RatePerMetre = 1.5f;
        lanterns = [.. new[] { 0.75f, 0, -0.7f }.Select(share => Lamp("SoulLantern", new(0, 6, share * half), lamp, 22))];
    }

    protected override void Glow(bool isAfloat)
    {
        // Between 0.18 and 0.32 while afloat.
        Breathe(isAfloat ? 0.18f + 0.07f * (1 + MathF.Sin(1.3f * Time)) : 0);
        // The index shifts both sines, so the lanterns flicker out of step, each between 1.1 and
        // 2.9.
        for (var i = 0; i < lanterns.Length; i++)
            lanterns[i].Intensity = isAfloat ? 2 + 0.45f * (MathF.Sin(1.7f * Time + 3.1f * i) + MathF.Sin(4.3f * Time + 1.9f * i)) : 0;
    }

    void Breathe(float light)
    {
        foreach (var part in model)
            if (part)
                part.OwnBlock.Set(spirit, light);
    }

    protected override void OnDestroy()
    {
        // The value sits on the model's renderers, which can outlive this aura and would otherwise
        // keep their last glow.
        Breathe(0);
        base.OnDestroy();
    }
}
