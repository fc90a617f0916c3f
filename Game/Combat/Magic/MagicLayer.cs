using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Magic;

/// Where a layer's particles are born and how they lie.
enum Spread
{
    /// In one point.
    Point,

    /// In a ball, leaving it.
    Ball,

    /// In a disc on the water, rising.
    Disc,

    /// Flat on the water.
    Flat,

    /// A column thrown up.
    Column,
}

/// One layer of an item's effect, as a row of a table. Bursts have a count; lasting ones a rate a second.
sealed record MagicLayer(string Effect, string Key, string Picture, Colour Colour, Between Life, Between Size)
{
    const float Brilliance = 2; // of glowing layers: below that, light is only paint
    const float NoLimit = 50;

    public bool Plain { get; init; } // covers instead of glowing
    public int Count { get; init; }
    public float Rate { get; init; }
    public Between Speed { get; init; } = 0;
    public Spread Spread { get; init; }
    public float Radius { get; init; } = 1;
    public (float From, float To) Grows { get; init; } = (1, 1);
    public float Gravity { get; init; }
    public float Spin { get; init; } // degrees a second
    public float Up { get; init; } // metres above the effect's place
    public Vector3 Drift { get; init; }
    public float Whirls { get; init; } // radians a second round the effect
    public float Peak { get; init; } = 0.15f;
    public bool Stays { get; init; } // left behind by a moving ship

    public ParticleSystem Build(SceneObject parent)
    {
        var layer = FxBuilder.Make(parent, Key, ItemFx.Mat(Picture, !Plain), inWorld: Stays);
        layer.Object.LocalPosition = Vector3.UnitY * Up;
        var colour = Plain ? Colour : new Colour(Colour.R * Brilliance, Colour.G * Brilliance, Colour.B * Brilliance, Colour.A);
        FxBuilder.Burst(layer, Count, Life, Speed, Size, colour);
        if (Rate > 0)
        {
            (layer.IsLooping, layer.Duration, layer.Rate) = (true, 1000, Rate);
            if (Count == 0)
                layer.Bursts = [];
        }
        if (Spread == Spread.Flat)
            FxBuilder.Horizontal(layer);
        FxBuilder.Shape(
            layer,
            Spread switch
            {
                Spread.Ball => EmitterShape.Sphere,
                Spread.Disc => EmitterShape.Circle,
                Spread.Column => EmitterShape.Cone,
                _ => EmitterShape.Point,
            },
            12,
            Radius
        );
        if (Spread is Spread.Disc or Spread.Column)
            layer.Emitter.Turn = Turn.Euler(-90, 0);
        if (Spread == Spread.Flat && Spin == 0)
            layer.StartTurn = 0;
        FxBuilder.SizeOverLife(layer, Grows.From, Grows.To);
        FxBuilder.FadeOut(layer, Colour.White, Colour.White, Peak);
        FxBuilder.Gravity(layer, Gravity);
        if (Spin != 0)
            layer.Spin = Spin * MathF.PI / 180;
        layer.Drift = Drift;
        layer.Orbit = new Vector3(0, Whirls, 0);
        layer.LargestOnScreen = NoLimit;
        return layer;
    }
}
