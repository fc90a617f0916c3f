/*
 * Widens its object from about 60 towards 340 and fades it from 0.8 to 0 within half a second,
 * then destroys it.
 */
namespace Harrowdeep.UI.Ledger;

/// A ring of light that widens and fades.
sealed class RingGrowth : Component
{
    const float Life = 0.5f;

    float age;

    protected override void OnUpdate()
    {
        age += Clock.UnscaledDelta;
        if (age >= Life)
        {
            Object.Destroy();
            return;
        }
        Object.Rect!.Size = new(60 + 280 * age / Life);
        Get<Graphic>()!.Alpha = 0.8f * (1 - age / Life);
    }
}
