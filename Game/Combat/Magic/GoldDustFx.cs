/*
 * Hangs three layers of gold dust and a lamp on a ship: Build makes them through Layer and Lamp
 * and keeps the light, whose brightness Glow then sets, so Build has to run before Glow.
 */
namespace Harrowdeep.Combat.Magic;

/// The Golden Galley: dust that circles her, sudden twinkles, and a trail of it on the water behind her.
public sealed class GoldDustFx : ShipAura
{
    static readonly Colour gold = new(1, 0.8f, 0.32f),
        dust = new(2.2f, 1.7f, 0.65f);

    Light light = null!;

    protected override void Build()
    {
        var star = ItemFx.Mat("star", glow: true);
        var cloud = Layer("Dust", star, new(0, 5, 0), new(16, 12, 26), (2.5f, 4.5f), (0.6f, 1.2f), dust, 40);
        (cloud.IsInWorld, cloud.Orbit, cloud.Drift) = (false, new Vector3(0, 0.25f, 0), new Vector3(0, 0.35f, 0));
        var twinkles = Layer("Twinkles", star, new(0, 6, 0), new(14, 14, 26), (0.5f, 0.9f), (2, 3), dust, 6);
        twinkles.IsInWorld = false;
        // RatePerMetre ties this layer to distance sailed: 2 metres bring about 10 specks. The
        // slightly negative gravity lets them float up.
        var wake = Layer("WakeDust", star, new(0, 1.5f, -10), new(8, 2, 4), (2, 3.5f), (0.7f, 1.3f), dust, 0);
        (wake.RatePerMetre, wake.Gravity) = (5, -0.02f);
        light = Lamp("GoldLight", new(0, 6, 0), gold, 34);
    }

    /// <summary>
    /// The sine swings the lamp between 1.8 and 3; a ship not afloat gets 0, which darkens it
    /// without switching it off.
    /// </summary>
    protected override void Glow(bool isAfloat) => light.Intensity = isAfloat ? 2.4f + 0.6f * MathF.Sin(1.3f * Time) : 0;
}
