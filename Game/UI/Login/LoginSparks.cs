/*
 * Keeps a pool of spark images and moves them. Drift and Burst take a spark from Next and give it
 * a place, speed, lifetime and size; Step ages it, draws it and hides it when its time is up.
 * Hidden sparks stay in the list for reuse.
 */
namespace Harrowdeep.UI.Login;

/// Golden sparks that rise past the login screen, and burst from its button.
sealed class LoginSparks(Rect layer)
{
    const int Most = 90,
        MostIdle = 45;

    sealed class Spark
    {
        public Image Image = null!;
        public Vector2 Speed;
        public float Age,
            Lifetime,
            Size;
        /// <summary>
        /// A new spark has age and lifetime 0 and so counts as dead until its taker sets a
        /// lifetime.
        /// </summary>
        public bool IsAlive => Age < Lifetime;
    }

    readonly List<Spark> all = [];
    readonly Sprite? sprite = LoginChrome.Sprite("T_LoginSpark");
    readonly Dice dice = Dice.Shared;

    /// One more from below, while there are few.
    public void Drift()
    {
        // The count is tested first, because Next already switches an image on.
        if (all.Count(spark => spark.IsAlive) >= MostIdle || Next() is not { } spark)
            return;
        var half = layer.Extent / 2;
        spark.Image.Rect.Position = new Vector2(dice.Range(-half.X, half.X), -half.Y - 10);
        // Step slows it: 50 a second over 10 seconds rises about 140 units, not 500.
        spark.Speed = new Vector2(dice.Range(-14f, 14f), dice.Range(28f, 70f));
        spark.Lifetime = dice.Range(7f, 13f);
        spark.Size = dice.Range(6f, 15f);
    }

    public void Burst(Rect from, int count)
    {
        var centre = layer.FromScreen(from.ToScreen(Vector2.Zero));
        for (var i = 0; i < count && Next() is { } spark; i++)
        {
            var (angle, speed) = (dice.Range(0f, MathF.Tau), dice.Range(180f, 520f));
            spark.Image.Rect.Position = centre;
            // The upward share runs from -0.2 to 1: at speed 300 a spark climbs at up to 300 but
            // falls at 60 at most.
            spark.Speed = speed * new Vector2(MathF.Cos(angle), 0.6f * MathF.Sin(angle) + 0.4f);
            (spark.Lifetime, spark.Size) = (dice.Range(0.6f, 1.2f), dice.Range(14f, 30f));
        }
    }

    Spark? Next()
    {
        var spark = all.Find(static spark => !spark.IsAlive);
        if (spark == null)
        {
            if (!sprite || all.Count >= Most)
                return null;
            spark = new Spark { Image = Image.Make("Spark", layer.Object, sprite, Colour.White) };
            all.Add(spark);
        }
        spark.Age = 0;
        spark.Image.Object.Active = true;
        return spark;
    }

    public void Step()
    {
        var time = Clock.UnscaledDelta;
        foreach (var spark in all)
        {
            if (!spark.IsAlive)
                continue;
            spark.Age += time;
            if (!spark.IsAlive)
            {
                spark.Image.Object.Active = false;
                continue;
            }
            // Size shifts the phase, so sparks of one age do not sway together.
            var sway = new Vector2(8 * MathF.Sin(1.3f * (spark.Age + spark.Size)), 0);
            spark.Image.Rect.Position += (spark.Speed + sway) * time;
            spark.Speed *= 1 - 0.35f * time;
            var flicker = 0.75f + 0.25f * MathF.Sin(9 * spark.Age + spark.Size);
            // Half a sine wave over the lifetime: dark at birth and death, brightest near the
            // middle.
            var glow = MathF.Sin(MathF.PI * spark.Age / spark.Lifetime) * flicker * 0.9f;
            spark.Image.Colour = new Colour(1, 0.85f + 0.1f * flicker, 0.55f, glow);
            spark.Image.Rect.Size = new Vector2(spark.Size * (0.7f + 0.3f * flicker));
        }
    }
}
