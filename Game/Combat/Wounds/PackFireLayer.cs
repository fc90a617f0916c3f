/*
 * Holds the recipe of a deck fire as a table and turns its rows into running particle systems.
 * PackFire.Spawn goes through PackFireLayers.All and calls Build on the rows of the wanted size,
 * each of which adds one looping layer to the fire. Key is more than a name: Build and Rides
 * decide by it, so a changed key also changes how the layer behaves.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Wounds;

/// What a fire on deck is made of, a row for each layer. Sizes are metres at scale 1, rates are a second.
sealed record PackFireLayer(
    PackFire.Size Size,
    string Key,
    string Material,
    float Rate,
    Between Life,
    Between Speed,
    Between Width,
    Colour Colour,
    float Radius,
    float Grows
)
{
    /// Flames stay on the deck while she sails on; sparks are left behind.
    bool Rides => Key is "Flames" or "Glow";

    public void Build(SceneObject fire, FxLibrary library)
    {
        var layer = FxBuilder.Looping(fire, Key, library.Named(Material), Life, Speed, Width, Colour);
        // About Rate times the mean life is alight at once: small flames 14 × 0.6, some 8, and big
        // ones 28 × 0.75, or 21.
        layer.Rate = Rate;
        layer.IsInWorld = !Rides;
        FxBuilder.Shape(layer, EmitterShape.Cone, 10, Radius);
        layer.Emitter.Turn = Turn.Euler(-90, 0);
        FxBuilder.SizeOverLife(layer, 1, Grows);
        if (Key != "Glow")
            FxBuilder.Sheet(layer);
        FxBuilder.FadeOut(layer, Colour.White, new Colour(0.9f, 0.3f, 0.09f), 0.12f);
        if (Key == "Flames")
        {
            // A random turn either way keeps the flames from looking alike.
            layer.StartTurn = (-0.25f, 0.25f);
            layer.Shape = new Vector2(0.75f, 1.3f);
        }
        if (Key == "Sparks")
            FxBuilder.Noise(layer, 1.2f, 0.8f);
    }
}

static class PackFireLayers
{
    /// <summary>
    /// Must stay above All: static fields are set in the order of the text, and rows made earlier
    /// would get empty colours.
    /// </summary>
    static readonly Colour flame = new(2.5f, 1.25f, 0.4f),
        glow = new(1.5f, 0.6f, 0.18f, 0.35f),
        spark = new(3.2f, 1.7f, 0.5f);

    // csharpier-ignore
    public static readonly PackFireLayer[] All =
    [
        new(PackFire.Size.Small,  "Flames", "fire",   14, (0.4f, 0.8f),  (0.6f, 1.6f), (0.5f, 0.9f), flame, 0.3f,  0.3f),
        new(PackFire.Size.Small,  "Glow",   "ember",  5,  (0.4f, 0.7f),  0.2f,         (1.8f, 2.4f), glow,  0.1f,  1),
        new(PackFire.Size.Small,  "Sparks", "sparks", 4,  (0.8f, 1.8f),  (1.5f, 3.5f), (0.15f, 0.3f), spark, 0.3f, 0.7f),
        new(PackFire.Size.Medium, "Flames", "fire",   20, (0.45f, 0.9f), (0.8f, 2.2f), (0.8f, 1.5f), flame, 0.55f, 0.3f),
        new(PackFire.Size.Medium, "Glow",   "ember",  6,  (0.4f, 0.7f),  0.2f,         (3, 4),       glow,  0.2f,  1),
        new(PackFire.Size.Medium, "Sparks", "sparks", 7,  (0.9f, 2),     (2, 4.5f),    (0.15f, 0.3f), spark, 0.5f, 0.7f),
        new(PackFire.Size.Big,    "Flames", "fire",   28, (0.5f, 1),     (1.2f, 3),    (1.1f, 2),    flame, 0.9f,  0.3f),
        new(PackFire.Size.Big,    "Glow",   "ember",  7,  (0.4f, 0.7f),  0.2f,         (4, 5.5f),    glow,  0.3f,  1),
        new(PackFire.Size.Big,    "Sparks", "sparks", 10, (1, 2.4f),     (2.5f, 5.5f), (0.15f, 0.35f), spark, 0.8f, 0.7f),
    ];
}
