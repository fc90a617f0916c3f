namespace Harrowdeep.Combat.Fx;

/// One layer of a shot's effect, as a row of a table; the material is a field of the library. Forward is the way of the shot.
sealed record FxLayer(string Effect, string Key, string Material, int Count, Between Life, Between Speed, Between Size, Colour Colour)
{
    public EmitterShape Shape { get; init; }
    public float Angle { get; init; }
    public float Radius { get; init; }
    public (float From, float To) Grows { get; init; } = (1, 1);
    public (Colour From, Colour To) Turns { get; init; } = (Colour.White, Colour.White);
    public float Peak { get; init; } = 0.04f; // full at this share of its life
    public float Half { get; init; } = 0.7f; // what is left of it at half its life
    public float Gravity { get; init; }
    public float Drag { get; init; }
    public Vector3 Wind { get; init; }
    public (float Strength, float Frequency) Noise { get; init; }
    public float Spin { get; init; } // degrees a second
    public (float BySpeed, float Length) Stretch { get; init; }
    public float Nearer { get; init; } // metres by which it is drawn before its surroundings
    public float Shade { get; init; } // of the sun, on the water below
    public bool IsFlat { get; init; }
    public bool Rides { get; init; } // stays with the effect's place

    /// Tables name colours up to 1; light begins to glow well above that.
    float Brilliance =>
        Material switch
        {
            "fire" => 2.4f,
            "flash" => 2.8f,
            "sparks" or "ember" => 3,
            _ => 1,
        };

    /// All layers of an effect.
    public static IEnumerable<ParticleSystem> Build(FxLayer[] table, string effect, SceneObject root, FxLibrary library) =>
        from row in table
        where row.Effect == effect
        select row.Build(root, library);

    ParticleSystem Build(SceneObject parent, FxLibrary library)
    {
        var layer = FxBuilder.Make(parent, Key, library.Named(Material), inWorld: !Rides);
        FxBuilder.Burst(
            layer,
            Count,
            Life,
            Speed,
            Size,
            new Colour(Colour.R * Brilliance, Colour.G * Brilliance, Colour.B * Brilliance, Colour.A)
        );
        FxBuilder.Shape(layer, Shape, Angle, Radius);
        // A circle lies on the water.
        if (Shape == EmitterShape.Circle)
            layer.Emitter.Turn = Turn.Euler(-90, 0);
        FxBuilder.SizeOverLife(layer, Grows.From, Grows.To);
        FxBuilder.FadeOut(layer, Turns.From, Turns.To, Peak, Half);
        FxBuilder.Gravity(layer, Gravity);
        if (Drag > 0)
            FxBuilder.Drag(layer, Drag);
        FxBuilder.Wind(layer, Wind);
        FxBuilder.Noise(layer, Noise.Strength, Noise.Frequency);
        FxBuilder.Spin(layer, Spin);
        if (Material is not ("ember" or "ripple" or "flake"))
            FxBuilder.Sheet(layer);
        if (Stretch != default)
            FxBuilder.Stretch(layer, Stretch.BySpeed, Stretch.Length);
        (layer.SortingOffset, layer.Shade) = (Nearer, Shade);
        if (IsFlat)
            FxBuilder.Horizontal(layer);
        return layer;
    }
}
