/*
 * Gives places in the world their smoke, fire, mist and glow. Kindle reads the kind from an
 * object's name and adds a Hearth that carries it. OnStart then makes the light and a particle
 * system for each layer whose picture the library has, and leaves them switched off. OnUpdate
 * measures the distance to the main camera, calls Wake when the limit is crossed, and keeps the
 * light flickering while the camera is near.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.World;

/// What burns, smokes or boils at a place ashore or in a tower: "Hearth_…" in a model names its kind. It rests while nobody is near.
public sealed class Hearth : Component
{
    const string Prefix = "Hearth_";
    const float SeenWithin = 420;
    const float FlickersPerSecond = 7;

    /// Picture is a material of the effects' library. Particles leave within Angle of straight up, from a disc of that radius.
    /// Half is what is left of them at half their life. Smoke pales by then as well: its last billows would stand there as dark discs.
    sealed record Layer(
        string Picture,
        Between Life,
        Between Speed,
        Between Size,
        Colour Colour,
        float Rate,
        float Radius,
        float Angle = 12,
        float Growth = 1,
        float Gravity = 0,
        Vector3 Wind = default,
        float Stir = 0,
        bool FromRim = false,
        bool IsSheet = true,
        float Half = 0.7f,
        float Pales = 1
    );

    /// Flicker is the share of the light that comes and goes.
    sealed record Kind(Colour Light, float Strength, float Range, float Flicker, Layer[] Layers);

    static readonly Vector3 breeze = new(0.9f, 0, 0.5f);
    static readonly Colour amber = new(1, 0.62f, 0.22f),
        venom = new(0.25f, 1, 0.45f);

    // csharpier-ignore
    static readonly Dictionary<string, Kind> kinds = new()
    {
        ["chimney"] = new(amber, 0, 0, 0,
        [
            new("smoke",  (5, 8),        (1.6f, 2.4f), (1.5f, 2.3f), new(0.74f, 0.7f, 0.66f, 0.6f), 5,  0.5f, 8, Growth: 3.2f, Wind: breeze, Stir: 0.3f),
        ]),
        ["door"]    = new(amber, 1.6f, 13, 0.12f, []),
        ["lantern"] = new(amber, 2.2f, 30, 0.18f,
        [
            new("ember",  (1.4f, 2.2f),  0,            (13, 16),     new(1, 0.5f, 0.14f, 0.16f),    4,  0.2f, IsSheet: false),
            new("ember",  (1.6f, 3),     (1, 2.4f),    (0.2f, 0.4f), new(2.6f, 1.3f, 0.4f),         5,  1.6f, 30, Wind: breeze, Stir: 1.2f, IsSheet: false),
        ]),
        ["smoulder"] = new(amber, 0, 0, 0,
        [
            new("smoke",  (3.4f, 5.2f),  (2, 2.8f),    (1.5f, 2.3f), new(0.34f, 0.32f, 0.31f, 0.6f), 7,  0.8f, 7, Growth: 3.6f, Wind: breeze, Stir: 0.2f, Half: 0.4f, Pales: 1.7f),
        ]),
        ["fire"] = new(amber, 1.4f, 16, 0.3f,
        [
            new("smoke",  (3.6f, 5.4f),  (2.8f, 3.8f), (1.9f, 2.8f), new(0.13f, 0.12f, 0.12f, 0.9f), 9, 0.9f, 7, Growth: 3.6f, Wind: breeze * 1.3f, Stir: 0.2f, Half: 0.56f, Pales: 2.3f),
            new("fire",   (0.5f, 1),     (1.6f, 3.6f), (1.4f, 2.6f), new(2.5f, 1.15f, 0.34f),       16, 1.3f, 10, Growth: 0.3f),
        ]),
        ["blaze"] = new(amber, 2, 22, 0.3f,
        [
            new("smoke",  (4, 6.2f),     (3.8f, 5),    (2.7f, 4),    new(0.1f, 0.09f, 0.09f, 0.95f), 12, 1.7f, 7, Growth: 3.5f, Wind: breeze * 1.6f, Stir: 0.2f, Half: 0.58f, Pales: 2.6f),
            new("fire",   (0.6f, 1.2f),  (2.4f, 5),    (2, 3.6f),    new(2.6f, 1.15f, 0.32f),       24, 2.9f, 10, Growth: 0.3f),
            new("ember",  (1.6f, 3),     (2.5f, 6),    (0.2f, 0.45f), new(2.8f, 1.3f, 0.4f),        8,  2,    24, Wind: breeze, Stir: 1.2f, IsSheet: false),
        ]),
        ["cauldron"] = new(venom, 1.7f, 36, 0.25f,
        [
            new("mist",   (3, 5),        (0.8f, 1.8f), (3, 4.6f),    new(0.5f, 0.95f, 0.62f, 0.5f), 9,  3.4f, 16, Growth: 2.4f, Wind: breeze * 0.6f, Stir: 0.5f),
            new("mist",   (2.6f, 4),     (1.4f, 2.2f), (1.8f, 2.8f), new(0.62f, 1, 0.7f, 0.45f),    12, 4.6f, 80, Growth: 2.2f, Gravity: 0.16f, Stir: 0.3f, FromRim: true),
            new("ember",  (1.4f, 2.2f),  0,            (18, 23),     new(0.2f, 1, 0.42f, 0.1f),     4,  0.5f, IsSheet: false),
            new("ember",  (1.2f, 2.4f),  (1.5f, 4),    (0.35f, 0.8f), new(0.7f, 2.4f, 0.9f),        11, 3.6f, 20, Stir: 1, IsSheet: false),
        ]),
    };

    readonly List<ParticleSystem> layers = [];
    /// <summary>
    /// Set by Kindle before the component is added, because OnStart already reads it.
    /// </summary>
    Kind kind = null!;
    Light? light;
    bool isNear;

    /// Makes the place one where its name says so.
    public static void Kindle(SceneObject place)
    {
        // The rest of the name must match a key of the table exactly, case included: "Hearth_fire"
        // burns, "Hearth_Fire" is left alone without a word.
        if (
            App.Headless
            || !place.Name.StartsWith(Prefix, StringComparison.Ordinal)
            || !kinds.TryGetValue(place.Name[Prefix.Length..], out var kind)
        )
            return;
        place.Add(new Hearth { kind = kind });
    }

    protected override void OnStart()
    {
        // A strength of 0, as for chimney and smoulder, means no light at all, so later code has
        // to check for one.
        if (kind.Strength > 0)
        {
            light = new SceneObject("Glow", Object).Add<Light>();
            (light.Colour, light.Range, light.CastsShadows) = (kind.Light, kind.Range, false);
        }
        // A missing library or picture costs only that layer; the light and the other layers still
        // work.
        foreach (var row in kind.Layers)
            if (FxLibrary.Load()?.Named(row.Picture) is { } picture)
                layers.Add(Make(row, picture));
        // OnUpdate calls Wake only on a change and isNear starts out false, so what was just made
        // must be put to sleep here or it would run far from any camera.
        Wake(false);
    }

    ParticleSystem Make(Layer row, Material picture)
    {
        var layer = FxBuilder.Looping(Object, row.Picture, picture, row.Life, row.Speed, row.Size, row.Colour);
        (layer.Rate, layer.Gravity, layer.Force) = (row.Rate, row.Gravity, row.Wind);
        // The cone is turned by -90 degrees about x so that it opens upwards.
        layer.Emitter = Emitter.Default with
        {
            Shape = EmitterShape.Cone,
            Angle = row.Angle,
            Radius = row.Radius,
            Thickness = row.FromRim ? 0.1f : 1,
            Turn = Engine.Turn.Euler(-90, 0),
        };
        FxBuilder.SizeOverLife(layer, 1, row.Growth);
        FxBuilder.FadeOut(layer, Colour.White, new Colour(row.Pales, row.Pales, row.Pales), 0.2f, row.Half);
        if (row.Stir > 0)
            FxBuilder.Noise(layer, row.Stir, 0.3f);
        if (row.IsSheet)
            FxBuilder.Sheet(layer);
        return layer;
    }

    protected override void OnUpdate()
    {
        // Distance alone decides, not where the camera looks. Without a camera the place counts as
        // unseen. Comparing squares saves a root per hearth and frame.
        var isSeen = Camera.Main.OrNull() is { } camera && Vector3.DistanceSquared(camera.Position, Position) < SeenWithin * SeenWithin;
        if (isSeen != isNear)
            Wake(isSeen);
        if (!isNear)
            return;
        // Read every frame while near, so that a changed setting shows at once. The light does not
        // depend on it.
        foreach (var layer in layers)
            layer.Enabled = GameSettings.AmbientEffects;
        if (!light)
            return;
        var t = Clock.Time * FlickersPerSecond;
        // The two sines with their 0.5 stay between 0 and 1, so the light moves between Strength *
        // (1 - Flicker) and Strength: for "fire" between 1.4 * 0.7 = 0.98 and 1.4. The slower wave
        // advances 7 radians a second, about 0.9 seconds a turn, and the faster one at 2.7 times
        // that hides its regular beat.
        light.Intensity = kind.Strength * (1 - kind.Flicker * (float)(0.5 + 0.3 * Math.Sin(t) + 0.2 * Math.Sin(2.7 * t)));
    }

    /// It has burned all the time, as far as anybody can tell.
    void Wake(bool isSeen)
    {
        isNear = isSeen;
        if (light)
            light.Enabled = isSeen;
        foreach (var layer in layers)
        {
            layer.Object.Active = isSeen;
            // Running a layer ahead by its longest life, 8 seconds for chimney smoke, fills the
            // column before it is first seen. Without this it would visibly start from nothing
            // whenever somebody came near.
            if (isSeen)
                layer.Simulate(layer.Life.Max);
        }
    }
}
