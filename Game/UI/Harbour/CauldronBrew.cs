/*
 * Draws a living cauldron from plain images: a glow, the kettle, bubbles, puffs and sparks. The
 * constructor makes them once, and Step sets their look anew on each call from the clock, the
 * image's index and the surge. Life turns clock and index into an age and a chance, so no particle
 * keeps state of its own. Surge starts a boil, which Step lets die down.
 */
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Harbour;

/// The cauldron in its window: it breathes, bubbles and steams, and boils up when it has answered.
sealed class CauldronBrew
{
    const float Size = 430,
        SurgeSeconds = 1.2f;
    const int Puffs = 9,
        Bubbles = 11,
        Sparks = 26;

    /// The mouth in the picture, from its middle.
    static readonly Vector2 mouth = new(0, 79),
        mouthHalf = new(140, 30);
    static readonly Colour glowInk = new(0.3f, 1, 0.45f),
        steam = new(0.45f, 0.95f, 0.62f),
        spark = new(0.5f, 1, 0.6f);

    readonly Image glow,
        kettle;
    readonly Image[] puffs,
        bubbles,
        sparks;
    /// <summary>
    /// Seconds left of the boil and its strength in one: at 1.2 it adds 0.54 to the glow's alpha
    /// and 0.3 to its scale, at 0 nothing.
    /// </summary>
    float surge;

    public CauldronBrew(SceneObject parent, Vector2 at)
    {
        var light = LoginChrome.Sprite("T_LoginGlow");
        glow = Image.Make("Glow", parent, light, glowInk, new(760, 700), at);
        kettle = UiKit.Picture(parent, "Cauldron", HudArt.Get("cauldron_aruba"), new(Size));
        kettle.Rect.Position = at;
        var steamOver = Rect.Make("Steam", parent, new(Size), at).Object;
        bubbles = Many(Bubbles, "Bubble", steamOver, null);
        puffs = Many(Puffs, "Puff", steamOver, light);
        sparks = Many(Sparks, "Spark", steamOver, LoginChrome.Sprite("T_LoginSpark"));
        foreach (var puff in puffs)
            puff.Rect.Size = new(235); // one that grew would be drawn anew at every size
        foreach (var spark in sparks)
            spark.Rect.Size = new(26);
        foreach (var bubble in bubbles)
            (bubble.Radius, bubble.Border) = (RoundedBar.Pill, 2.5f);
    }

    static Image[] Many(int count, string name, SceneObject parent, Sprite? sprite) =>
        [.. Enumerable.Range(0, count).Select(_ => Image.Make(name, parent, sprite, Colour.Clear, new(10)))];

    public void Surge() => surge = SurgeSeconds;

    public void Step()
    {
        surge = Math.Max(0, surge - Clock.UnscaledDelta);
        var t = Clock.Unscaled;
        var breath = 0.5f + 0.5f * (float)Math.Sin(2.2 * t);
        glow.Colour = glowInk with { A = 0.55f + 0.16f * breath + 0.45f * surge };
        glow.Rect.Scale = new(1 + 0.04f * breath + 0.25f * surge);
        kettle.Rect.Scale = new(1 + 0.015f * (float)Math.Sin(3.1 * t) + 0.06f * surge);
        for (var i = 0; i < Bubbles; i++)
            Bubble(bubbles[i], i, t);
        for (var i = 0; i < Puffs; i++)
            Puff(puffs[i], i, t);
        for (var i = 0; i < Sparks; i++)
            Spark(sparks[i], i, t);
    }

    /// How far each is in its life, 0 to 1, and a number that is another one in every life.
    static (float Age, float Chance) Life(int i, double t, double seconds)
    {
        // A life lasts 0.8 to 1.2 times the given seconds, by index (i = 1 gives 1.15), and the
        // offset keeps the images out of step with each other.
        var lives = t / (seconds * (0.8 + 0.05 * (i * 7 % 9))) + i * 0.377;
        var life = Math.Floor(lives);
        // A hash by sine: only the life's whole number and the index go in, so the chance holds
        // for one life and jumps at the next. Taking off the floor brings negative values into 0
        // to 1 as well.
        var chance = Math.Sin(life * 12.9898 + i * 78.233) * 43758.5453;
        return ((float)(lives - life), (float)(chance - Math.Floor(chance)));
    }

    /// Swells on the brew and bursts.
    void Bubble(Image bubble, int i, double t)
    {
        // A boil shortens the life from 1.9 to 0.7 seconds. SurgeSeconds has to stay below 1.9, or
        // this divisor reaches zero.
        var (age, chance) = Life(i, t, 1.9 - surge);
        var (sin, cos) = MathF.SinCos(i * 2.4f + chance * 3);
        var across = (14 + 30 * chance) * MathF.Sqrt(age) * (1 + 0.5f * surge);
        bubble.Rect.Position = mouth + new Vector2(cos, sin) * mouthHalf * (0.25f + 0.7f * chance) + new Vector2(0, across / 2);
        bubble.Rect.Size = new(across);
        var seen = age < 0.9f ? 1 : (1 - age) * 10;
        (bubble.Colour, bubble.BorderColour) = (glowInk with { A = 0.5f * seen }, steam with { A = 0.9f * seen });
    }

    /// Rises, spreads and runs over the rim on both sides.
    void Puff(Image puff, int i, double t)
    {
        var (age, chance) = Life(i, t, 4.5);
        var side = i % 3 - 1;
        // The middle third climbs by 150; the side ones lift a little first and then sink, down to
        // -130.
        var fall = side == 0 ? 150 * age : 30 * MathF.Sin(MathF.PI * age) - 130 * age * age;
        puff.Rect.Position = mouth + new Vector2(side * (70 + 165 * MathF.Sqrt(age)) + 60 * (chance - 0.5f), fall);
        // The sine is zero at both ends of a life, which hides the jump back to the mouth.
        puff.Colour = steam with { A = (0.62f + 0.3f * surge) * MathF.Sin(MathF.PI * age) };
    }

    void Spark(Image spark, int i, double t)
    {
        // Most of them only fly when it boils.
        var (age, chance) = Life(i, t, 1.8);
        // Seven sparks fly at any time; the others are at full strength until the surge falls
        // below 0.67, and then fade with it.
        var strength = i < 7 ? 1 : Math.Min(1, surge * 1.5f);
        spark.Rect.Position = mouth + new Vector2(220 * (chance - 0.5f) + 14 * (float)Math.Sin(3 * t + i), 20 + 190 * age);
        spark.Colour = CauldronBrew.spark with { A = strength * (1 - age) };
    }
}
