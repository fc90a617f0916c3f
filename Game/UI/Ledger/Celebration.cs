/*
 * Animates the object it sits on from its age alone, in unscaled time, and destroys it after 3.6
 * seconds.
 */
namespace Harrowdeep.UI.Ledger;

/// Pops up, shines and fades. It gives way at once when the ship goes down.
sealed class Celebration : Component
{
    const float Life = 3.6f,
        FadesFrom = 3,
        Scale = 0.86f;

    CanvasGroup group = null!;
    float age;

    public static bool IsShown => !Live.All<Celebration>().IsEmpty;

    public Rect? Rays { get; set; }

    /// <summary>
    /// Places it before the first update, or it would be seen at full size for a moment.
    /// </summary>
    protected override void OnCreate() => Place();

    protected override void OnUpdate()
    {
        age += Clock.UnscaledDelta;
        if (age >= Life)
        {
            Object.Destroy();
            return;
        }
        // Jumps ahead to the fade, which leaves 0.6 seconds. The check for FadesFrom keeps a fade
        // under way from starting over.
        if (age < FadesFrom && CaptainsLedgerWindow.OwnShipSunk())
            age = FadesFrom;
        Place();
    }

    void Place()
    {
        group = Object.GetOrAdd<CanvasGroup>();
        group.CatchesPointer = false;
        // Grows from 0.4 to 1.12 in 0.35 seconds, then settles at 1 by 0.55.
        var popped =
            age < 0.35f ? 0.4f + 0.72f * age / 0.35f
            : age < 0.55f ? 1.12f - 0.12f * (age - 0.35f) / 0.2f
            : 1;
        Object.Rect!.Scale = new(Scale * popped);
        group.Alpha =
            age < 0.2f ? age / 0.2f
            : age > FadesFrom ? (Life - age) / (Life - FadesFrom)
            : 1;
        if (Rays)
            Rays.Scale = new(1 + 0.08f * MathF.Sin(6 * age));
    }
}
