/*
 * Turns two tables, keyed by ammunition id, into what a ball in flight needs. LookOf, Materials
 * and ProjectileMesh give its size, spin, streak, surfaces and shape; each builds its answer on
 * first request and keeps it in a static dictionary, so later calls share the same objects.
 * ConfigureInFlight reads the second table and sets up the particles shed on the way. An id
 * without a row falls back to round shot, but one without a wake sheds nothing.
 */
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat.Fx;

/// How each kind of ammunition looks in flight. What has no row looks like round shot.
public sealed partial class AmmoFx
{
    /// <summary>
    /// Multiplies the size in each row: round shot with 0.6 is drawn at 0.9.
    /// </summary>
    const float ProjectileSize = 1.5f;
    /// <summary>
    /// Scales the rates in the wake table: 90 for the flare becomes 10.8 particles a metre.
    /// </summary>
    const float PerMetre = 0.12f;

    /// One material: its colour, how metallic and smooth it is, and the light it gives.
    readonly record struct Finish(Colour Colour, float Metallic, float Smooth, Vector3 Light = default);

    /// Ball and trim, size, spin in degrees a second (0 flies with its nose ahead), and the streak behind it.
    sealed record Row(
        string Ammo,
        Finish Ball,
        Finish Trim,
        float Size,
        float Spin,
        Colour From,
        Colour To,
        float Strength,
        float Longer = 1
    );

    /// What a ball leaves behind itself for each metre.
    sealed record Wake(
        string Ammo,
        string Material,
        float Rate,
        Between Life,
        Between Size,
        Between Speed,
        Colour From,
        Colour To,
        float Gravity = 0,
        bool IsRainbow = false
    )
    {
        const float Brilliance = 2.2f;

        /// <summary>
        /// Opacity comes from From alone, and the alpha of To is never read. Stone starts at 0.45,
        /// has 0.36 at half its life and ends at 0.
        /// </summary>
        public readonly Gradient Fade = Gradient.Of([(0, From), (1, To)], [(0, From.A), (0.5f, 0.8f * From.A), (1, 0)]);
        /// <summary>
        /// The rainbow goes before the material: the flare sheds sparks, yet starts in all hues
        /// rather than in bright white. Both rainbow wakes fade from white to white, which leaves
        /// those hues as they are.
        /// </summary>
        public readonly Gradient Start =
            IsRainbow ? Rainbow()
            : Material is "fire" or "sparks" ? new Colour(Brilliance, Brilliance, Brilliance)
            : Colour.White;
    }

    /// A ball as it is launched.
    public sealed record Look(float Scale, float Spin, Gradient Trail, float TrailSeconds, Curve TrailWidth);

    /// <summary>
    /// Static fields are set in the order they are written, so these colours and the finishes below
    /// must stay above the rows that copy them; further down, the rows would get empty values.
    /// </summary>
    static readonly Colour pale = new(0.95f, 0.92f, 0.86f),
        grey = new(0.78f, 0.78f, 0.78f);
    static readonly Finish iron = new(new(0.09f, 0.085f, 0.08f), 0.45f, 0.5f),
        steel = new(new(0.35f, 0.35f, 0.37f), 0.8f, 0.55f);

    // csharpier-ignore
    static readonly Row[] rows =
    [
        new(Round,         iron, new(new(0.32f, 0.31f, 0.3f), 0.8f, 0.55f), 0.6f, 420, pale, grey, 0.85f),
        new("ice",         new(new(0.7f, 0.9f, 1), 0, 0.9f, new(0.35f, 0.9f, 1.6f)), steel, 0.62f, 420, new(0.75f, 0.95f, 1), new(0.85f, 0.95f, 1), 0.6f),
        new("skull",       new(new(0.2f, 0.05f, 0.3f), 0.45f, 0.5f, new(1.1f, 0.35f, 2.2f)), steel, 0.68f, 420, new(0.75f, 0.4f, 1), new(0.3f, 0.9f, 0.5f), 0.65f),
        new("flare",       new(new(0.35f, 0.2f, 0.12f), 0.7f, 0.6f), new(new(1, 0.7f, 0.95f), 0, 0.55f, new(4, 1.3f, 3.4f)), 0.62f, 0, new(1, 0.5f, 0.95f), new(0.45f, 1, 0.6f), 0.8f, 1.35f),
        new("grape",       new(new(0.12f, 0.12f, 0.13f), 0.45f, 0.5f), steel, 0.38f, 420, pale, grey, 0.85f),
        new("stone",       new(new(0.66f, 0.62f, 0.55f), 0, 0.1f), steel, 0.72f, 260, new(0.8f, 0.76f, 0.68f), new(0.7f, 0.68f, 0.62f), 0.45f),
        new("heated",      new(new(0.5f, 0.12f, 0.03f), 0.45f, 0.5f, new(2.6f, 0.75f, 0.15f)), new(new(1, 0.45f, 0.1f), 0, 0.55f, new(3.2f, 1.1f, 0.2f)), 0.6f, 420, new(1, 0.6f, 0.25f), new(0.55f, 0.5f, 0.48f), 0.75f, 1.35f),
        new("hollow",      new(new(0.22f, 0.16f, 0.09f), 0.7f, 0.6f), new(new(0.85f, 0.62f, 0.25f), 0.8f, 0.8f), 0.6f, 0, pale, grey, 0.55f, 0.45f),
        new("repair",      new(new(0.3f, 0.5f, 0.3f), 0, 0.6f, new(0.5f, 2.4f, 0.8f)), new(new(0.5f, 1, 0.6f), 0, 0.55f, new(0.6f, 3, 1)), 0.6f, 420, pale, grey, 0.85f, 1.35f),
        new("shrapnel",    new(new(0.45f, 0.46f, 0.5f), 0.9f, 0.75f), steel, 0.6f, 420, pale, grey, 0.85f),
        new("confetti",    new(new(0.16f, 0.1f, 0.22f), 0.6f, 0.7f), new(new(1, 0.5f, 0.8f), 0, 0.55f, new(2.2f, 0.7f, 1.6f)), 0.66f, 620, new(1, 0.55f, 0.85f), new(1, 0.9f, 0.35f), 0.7f),
        new("splinter",    new(new(0.33f, 0.21f, 0.11f), 0, 0.25f), new(new(0.62f, 0.64f, 0.68f), 0.8f, 0.75f), 0.7f, 420, pale, grey, 0.85f),
        new(Explosive,     new(new(0.07f, 0.065f, 0.06f), 0.55f, 0.55f), new(new(1, 0.75f, 0.3f), 0, 0.55f, new(4, 1.6f, 0.3f)), 0.85f, 180, new(1, 0.75f, 0.4f), new(0.35f, 0.33f, 0.32f), 0.65f),
        new("burning_ice", new(new(0.55f, 0.8f, 0.95f), 0, 0.95f, new(0.15f, 0.45f, 0.9f)), new(new(0.6f, 0.95f, 1), 0, 0.95f, new(0.5f, 1.8f, 3.4f)), 0.66f, 340, new(0.55f, 0.95f, 1), new(0.3f, 0.55f, 1), 0.75f, 1.35f),
    ];

    // csharpier-ignore
    static readonly Wake[] wakes =
    [
        new("flare",       "sparks", 90, (0.4f, 0.8f),   (0.18f, 0.4f),  (0, 0.6f),    Colour.White, Colour.White, IsRainbow: true),
        new("stone",       "smoke",  10, (0.5f, 0.9f),   (0.5f, 0.9f),   (0, 0.6f),    new(0.8f, 0.75f, 0.65f, 0.45f), new(0.7f, 0.68f, 0.62f)),
        new("heated",      "fire",   70, (0.2f, 0.35f),  (0.4f, 0.8f),   (0, 0.6f),    new(1, 0.75f, 0.3f), new(0.9f, 0.2f, 0.05f)),
        new("confetti",    "debris", 36, (0.9f, 1.5f),   (0.3f, 0.5f),   (1, 2.5f),    Colour.White, Colour.White, 0.35f, IsRainbow: true),
        new("splinter",    "sparks", 14, (0.15f, 0.3f),  (0.16f, 0.3f),  (0, 0.6f),    new(1, 0.85f, 0.6f), new(0.8f, 0.5f, 0.2f)),
        new(Explosive,     "sparks", 45, (0.2f, 0.4f),   (0.2f, 0.45f),  (1.5f, 3.5f), new(1, 0.9f, 0.5f), new(1, 0.35f, 0.05f)),
        new("burning_ice", "fire",   60, (0.2f, 0.4f),   (0.4f, 0.75f),   (0, 0.6f),    new(0.7f, 0.95f, 1), new(0.15f, 0.35f, 1)),
    ];

    /// <summary>
    /// These names must match the properties of the shaders, or the values set through them have no
    /// effect.
    /// </summary>
    static readonly Property baseColour = "_BaseColor",
        metallic = "_Metallic",
        smoothness = "_Smoothness",
        emission = "_EmissionColor",
        picture = "_MainTex";

    static readonly Dictionary<string, Mesh> meshes = [];
    /// <summary>
    /// Kept by ammunition and not by row, so an id without a row gets its own pair, made from the
    /// finishes of round shot.
    /// </summary>
    static readonly Dictionary<string, Material?[]> materials = [];
    static readonly Dictionary<string, Look> looks = [];
    static Material? trail;

    /// A soft streak.
    internal static Material TrailMaterial
    {
        get
        {
            if (trail)
                return trail;
            trail = new Material("Line", "M_ShotTrail");
            trail.Set(picture, GameRes.Load<Texture>("Fx/trail"));
            return trail;
        }
    }

    /// <summary>
    /// The first row is the fallback, so round shot has to stay at the top of the table.
    /// </summary>
    static Row RowOf(string ammo) => Array.Find(rows, row => row.Ammo == ammo) ?? rows[0];

    /// <summary>
    /// Round shot gets a scale of 0.9 and a streak that lasts 0.2 seconds and narrows from 0.72
    /// over 0.495 to 0.135. The width follows the scale, while Longer stretches only the time:
    /// hollow shot with 0.45 trails for 0.09 seconds.
    /// </summary>
    public static Look LookOf(string ammo)
    {
        if (looks.TryGetValue(ammo, out var known))
            return known;
        var row = RowOf(ammo);
        var scale = ProjectileSize * row.Size;
        return looks[ammo] = new Look(
            scale,
            row.Spin,
            Gradient.Of([(0, row.From), (1, row.To)], [(0, row.Strength), (0.4f, 0.55f * row.Strength), (1, 0)]),
            0.2f * row.Longer,
            new Curve((0, 0.8f * scale), (0.3f, 0.55f * scale), (1, 0.15f * scale))
        );
    }

    /// Of the ball and of what is mounted on it.
    public static Material?[] Materials(string ammo)
    {
        if (materials.TryGetValue(ammo, out var known))
            return known;
        var row = RowOf(ammo);
        // The order counts: first the ball, then its trim. All balls of this kind share the two,
        // so a change to one material shows on each of them.
        return materials[ammo] = [Make("M_Ball_" + ammo, row.Ball), Make("M_Accent_" + ammo, row.Trim)];
    }

    static Material Make(string name, in Finish finish)
    {
        var made = new Material("Harrowdeep/Shot", name);
        made.Set(baseColour, finish.Colour);
        made.Set(metallic, finish.Metallic);
        made.Set(smoothness, finish.Smooth);
        // Passed as a plain vector, since the light may go far above 1, as the flare's 4 does. A
        // finish without Light gives zeros and doesn't glow.
        made.Set(emission, new Vector4(finish.Light, 1));
        return made;
    }

    /// Null only when the content has none at all.
    public static Mesh? ProjectileMesh(string ammo)
    {
        const string Prefix = "projectile_";
        // The first call loads all shapes at once and files them by what follows the prefix, so
        // "projectile_ice" is found as "ice". While nothing has been found the dictionary stays
        // empty, and each call tries again.
        if (meshes.Count == 0)
            foreach (var mesh in GameRes.LoadAll<Mesh>("Fx/Projectiles/projectiles"))
                if (mesh.Name.StartsWith(Prefix, StringComparison.Ordinal))
                    meshes[mesh.Name[Prefix.Length..]] = mesh;
        return meshes.GetValueOrDefault(ammo) ?? meshes.GetValueOrDefault(Round);
    }

    /// Sets up what a ball sheds, and starts it.
    internal static void ConfigureInFlight(ParticleSystem layer, string ammo)
    {
        // The settings are read at each call, so a change to them shows from the next ball that is
        // set up.
        var wake = GameSettings.AttackEffects && !GameSettings.MinimalEffects ? Array.Find(wakes, row => row.Ammo == ammo) : null;
        layer.RatePerMetre = (wake?.Rate ?? 0) * PerMetre;
        if (wake == null || FxLibrary.Load() is not { } library)
        {
            // The layer may still hold particles from an earlier flight; stopping ends the
            // shedding, and clearing removes what is left.
            layer.Stop();
            layer.Clear();
            return;
        }
        // The layer may have served other ammunition before, so all that differs between wakes is
        // written again, even where it is 0.
        layer.Material = library.Named(wake.Material);
        (layer.Life, layer.StartSize, layer.StartSpeed) = (wake.Life, wake.Size, wake.Speed);
        layer.Gravity = wake.Gravity;
        layer.StartColour = wake.Start;
        layer.ColourOverLife = wake.Fade;
        // Each particle starts at some angle of the full circle, so that they don't all look
        // alike.
        layer.StartTurn = (0, MathF.Tau);
        FxBuilder.Sheet(layer);
        layer.Play();
    }

    /// All hues, none of them too deep.
    public static Gradient Rainbow() => new([.. Enumerable.Range(0, 7).Select(static i => (i / 6f, Hue(i / 6f)))]);

    static Colour Hue(float hue)
    {
        const float Paleness = 0.35f;
        // One channel of the colour wheel, lifted so that it runs from 0.35 to 1 instead of from
        // 0. The three offsets set red, green and blue a third of the wheel apart: hue 0 gives (1,
        // 0.35, 0.35), a soft red, and hue 0.5 gives (0.35, 1, 1). Hue 1 comes back to the red of
        // 0, so the rainbow ends as it began.
        float Part(float at) =>
            Math.Max(Paleness, 1 - 0.65f * Math.Clamp(1 - (Math.Clamp(MathF.Abs((hue + at) % 1 * 6 - 3) - 1, 0, 1)), 0, 1));
        return new Colour(Part(1), Part(2 / 3f), Part(1 / 3f));
    }
}
