namespace Harrowdeep.Engine;

/// Moves something over time, as a step of a routine: `yield return Tween.Over(0.7f, t => panel.Alpha = t);`
public static class Tween
{
    /// Shows 0, then what lies between, and ends with 1. It runs on real time, and stays where it is when the player has had enough.
    public static Wait Over(float seconds, Action<float> show, Func<bool>? isEnough = null) => Wait.For(Run(seconds, show, isEnough));

    static IEnumerator<Wait> Run(float seconds, Action<float> show, Func<bool>? isEnough)
    {
        for (var t = 0f; t < 1; t += Clock.UnscaledDelta / seconds)
        {
            if (isEnough?.Invoke() == true)
                yield break;
            show(t);
            yield return Wait.NextFrame;
        }
        show(1);
    }

    /// Fast at first, then gently to its end.
    public static float EaseOut(float t) => 1 - MathF.Pow(1 - Math.Clamp(t, 0, 1), 3);

    /// A little too far, and back.
    public static float EaseOutBack(float t)
    {
        t = Math.Clamp(t, 0, 1) - 1;
        return 1 + 2.70158f * t * t * t + 1.70158f * t * t;
    }
}
