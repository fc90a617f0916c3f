/*
 * Surrounds a ship with three particle layers and a teal lamp. Build makes them all but keeps only
 * the lamp, which Glow needs to be there already. Glow then sets its strength from the time while
 * the ship is afloat.
 */
namespace Harrowdeep.Combat.Magic;

/// Frostbyte sails in cold light: haze on the water, a teal halo, drifting gold.
public sealed class FrostAuraFx : ShipAura
{
    static readonly Colour teal = new(0.35f, 1, 0.95f);

    Light light = null!;

    protected override void Build()
    {
        Layer(
            "Halo",
            ItemFx.Mat("ember", glow: true),
            new(0, 3, 0),
            new(6, 3, 20),
            (1.2f, 1.8f),
            (6, 9),
            teal with
            {
                A = 0.14f,
            },
            14
        ).IsInWorld = false;
        var haze = Layer(
            "FrostHaze",
            ItemFx.Mat("fog", glow: false),
            new(0, 0.5f, 0),
            new(9, 0.4f, 24),
            (2.5f, 4),
            (4, 7),
            new(0.85f, 1, 1, 0.2f),
            7
        );
        // The haze moves along with the ship instead of staying where it was emitted.
        haze.IsInWorld = false;
        var gold = Layer(
            "GoldSparkles",
            ItemFx.Mat("star", glow: true),
            new(0, 4, 0),
            new(10, 6, 24),
            (1.5f, 2.6f),
            (0.7f, 1.3f),
            new(2.2f, 1.8f, 0.8f),
            9
        );
        // Negative gravity lets the gold drift upwards.
        gold.Gravity = -0.05f;
        light = Lamp("AuraLight", new(0, 5, 0), teal, 34);
    }

    /// <summary>
    /// Swings between 1.8 and 3.4, and goes dark when not afloat.
    /// </summary>
    protected override void Glow(bool isAfloat) => light.Intensity = isAfloat ? 2.6f + 0.8f * MathF.Sin(1.6f * Time) : 0;
}
