/*
 * Fills the air round the camera with the particles of a map's weather. SwitchTo is the way from
 * one weather to the next: it tells the current emitter to fade, picks a material and lets Create
 * set up a new one from the table. Each emitter moves with the camera after the frame's updates,
 * while its particles stay in the world once born. For a time two emitters exist side by side, but
 * Current names only the newer one.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.World.Maps;

/// What drifts through a map's air. It is born in a box that travels with the camera, so the weather is always round the view.
[Order(250)]
public sealed class MapAmbientFxEmitter : Component
{
    /// Slow and Fast bound the speed of each particle, axis by axis.
    sealed record Weather(
        Between Life,
        Between Size,
        Colour From,
        Colour To,
        float Rate,
        Vector3 Box,
        Vector3 Centre,
        Vector3 Slow,
        Vector3 Fast,
        float Stir,
        float StirScale,
        int Most = 1500
    );

    const float Ahead = 20,
        FadeSeconds = 10;

    // csharpier-ignore
    static readonly Dictionary<MapAmbientFx, Weather> kinds = new()
    {
        //                                 life, size            colour from                      to                              rate  box               centre            slow                    fast                   stir
        [MapAmbientFx.Snow]         = new(9,    (0.18f, 0.42f), new(1, 1, 1, 0.9f),              new(1, 1, 1, 0.9f),              140,  new(160, 1, 160), new(0, 40, 30),   new(-0.8f, -4.5f, -0.8f), new(0.8f, -2.5f, 0.8f), 0.6f, 0.25f),
        [MapAmbientFx.Embers]       = new(7,    (0.12f, 0.32f), new(1, 0.55f, 0.2f),             new(1, 0.82f, 0.35f),            70,   new(160, 1, 160), new(0, 0, 30),    new(-0.6f, 1.5f, -0.6f),  new(0.6f, 3.5f, 0.6f),  1.2f, 0.4f),
        [MapAmbientFx.LanternMotes] = new(9,    (0.6f, 1.2f),   new(1, 0.78f, 0.35f),            new(1, 0.92f, 0.6f),             26,   new(150, 6, 150), new(0, 3, 25),    new(-0.4f, 0.25f, -0.4f), new(0.4f, 0.8f, 0.4f),  1.6f, 0.18f),
        [MapAmbientFx.Petals]       = new(10,   (0.45f, 0.8f),  new(1, 0.9f, 0.92f, 0.85f),      new(1, 1, 0.96f, 0.85f),         14,   new(160, 1, 160), new(-20, 28, 30), new(1.2f, -1.6f, -0.5f),  new(2.6f, -0.8f, 0.5f), 1.1f, 0.3f),
        [MapAmbientFx.PowderHaze]   = new(16,   (22, 36),       new(0.76f, 0.74f, 0.71f, 0.14f), new(0.66f, 0.64f, 0.6f, 0.1f),   5,    new(170, 2, 170), new(0, 4, 35),    new(0.8f, 0.05f, -0.3f),  new(1.6f, 0.25f, 0.3f), 0.5f, 0.08f, 220),
        [MapAmbientFx.ShoalSpray]   = new(3.5f, (0.25f, 0.6f),  new(1, 1, 1, 0.75f),             new(0.8f, 0.96f, 1, 0.6f),       60,   new(160, 1, 160), new(0, 1.2f, 30), new(5, 0.3f, -1),         new(9, 1.2f, 1),        0.8f, 0.6f),
        [MapAmbientFx.Storm]        = new(1.1f, (0.05f, 0.09f), new(0.78f, 0.84f, 0.92f, 0.38f), new(0.7f, 0.76f, 0.86f, 0.22f),  3200, new(150, 1, 150), new(0, 50, 25),   new(-9, -58, -1.5f),      new(-6, -46, 1.5f),     0.15f, 0.4f, 5000),
    };

    readonly List<ParticleSystem> layers = [];

    public static MapAmbientFxEmitter? Current { get; private set; }

    public MapAmbientFx Kind { get; private set; }

    public static MapAmbientFxEmitter Create(MapAmbientFx kind, Material? material)
    {
        // Kind must be set before Build, which branches on it. Follow comes before Build so that
        // the first particles are born round the view and not where a new object happens to stand.
        var emitter = new SceneObject("MapAmbientFx_" + kind).Add<MapAmbientFxEmitter>();
        Current = emitter;
        emitter.Kind = kind;
        emitter.Follow();
        // A kind without a row in the table gets the numbers of Embers.
        emitter.Build(kinds.GetValueOrDefault(kind) ?? kinds[MapAmbientFx.Embers], material);
        return emitter;
    }

    /// The old air clears while the new one comes.
    public static void SwitchTo(MapAmbientFx kind)
    {
        // No emitter counts as None, so asking for None twice, or for the weather that already
        // reigns, does nothing.
        if (App.Headless || (Current.OrNull()?.Kind ?? MapAmbientFx.None) == kind)
            return;
        Current.OrNull()?.Clear();
        // Let go at once, although the old emitter lives on while it fades.
        Current = null;
        if (kind == MapAmbientFx.None)
            return;
        var library = FxLibrary.Load();
        Create(
            kind,
            kind switch
            {
                MapAmbientFx.Embers or MapAmbientFx.LanternMotes => library?.ember,
                MapAmbientFx.Petals => library?.petal,
                MapAmbientFx.PowderHaze => library?.mist,
                MapAmbientFx.Storm => library?.rain,
                _ => library?.flake,
            }
        );
    }

    protected override void OnLateUpdate()
    {
        Follow();
        foreach (var layer in layers)
            layer.Enabled = GameSettings.AmbientEffects;
    }

    protected override void OnDestroy()
    {
        // An old emitter ends after its successor has taken over, and must not wipe out that one's
        // entry.
        if (Current == this)
            Current = null;
    }

    void Clear()
    {
        foreach (var layer in layers)
            layer.Stop();
        // Lightning goes at once, so that no bolt strikes while the last rain thins out.
        if (Get<StormLightning>() is { } storm)
            Object.Destroy(storm);
        StartRoutine(Vanish());
    }

    IEnumerator<Wait> Vanish()
    {
        // The object has to outlive the stopped layers for a while, or the particles still in the
        // air would vanish with it.
        yield return Wait.For(FadeSeconds);
        Object.Destroy();
    }

    void Follow()
    {
        if (Camera.Main.OrNull() is not { } camera)
            return;
        var ahead = camera.Object.Forward with { Y = 0 };
        // When the camera looks straight down hardly anything is left of the flattened direction,
        // and normalising it would give a wild or invalid one. The box then stays under the
        // camera.
        if (ahead.LengthSquared() > 1e-4f)
            ahead = Vector3.Normalize(ahead) * Ahead;
        // Height is dropped, so the centres in the table count from zero height: snow is born at
        // 40 however high the camera is.
        Position = (camera.Position + ahead) with { Y = 0 };
    }

    void Build(Weather weather, Material? material)
    {
        // Most has to stay above rate times life, or births would stall: the storm needs 3200 *
        // 1.1 = 3520 of its 5000. Its drops fall from 50 at 46 to 58 a second and take up to 1.09
        // seconds, so a shorter life would end them in the air.
        var air = Layer("Air", material, weather.Life, weather.Size, weather.Rate, weather.Box, weather.Centre, weather.Most);
        (air.StartMotion, air.Turbulence, air.TurbulenceScale) = ((weather.Slow, weather.Fast), weather.Stir, weather.StirScale);
        air.StartColour = new Gradient((0, weather.From), (1, weather.To));
        // Fading at both ends hides birth and death. A snowflake of 9 seconds comes in over 1.35
        // and goes out over the last 2.25.
        air.ColourOverLife = Gradient.Of([(0, Colour.White)], [(0, 0), (0.15f, 1), (0.75f, 1), (1, 0)]);
        if (Kind is MapAmbientFx.Petals or MapAmbientFx.PowderHaze)
        {
            air.StartTurn = (0, MathF.Tau);
            FxBuilder.Sheet(air);
        }
        if (Kind == MapAmbientFx.Petals)
            air.Spin = (-2, 2);
        if (Kind == MapAmbientFx.Storm)
        {
            FxBuilder.Stretch(air, 0.035f, 1);
            AddSplashes();
            Object.Add<StormLightning>();
        }
        // Comes last, so that the layers start fully set up and the splashes, added just above,
        // start too.
        foreach (var layer in layers)
            layer.Play();
    }

    /// Where the drops meet the sea.
    void AddSplashes()
    {
        // Splashes are born at random on their own and are not tied to single drops. Their box is
        // smaller than the rain's, 110 against 150.
        var splash = Layer(
            "RainSplash",
            FxLibrary.Load()?.ripple,
            (0.18f, 0.32f),
            (0.35f, 0.8f),
            900,
            new(110, 0.1f, 110),
            new(0, 0.25f, 20),
            1200
        );
        splash.StartColour = new Colour(0.85f, 0.9f, 0.96f, 0.45f);
        splash.SizeOverLife = new Curve((0, 0.3f), (1, 1.2f));
        splash.ColourOverLife = Gradient.Of([(0, Colour.White)], [(0, 0.9f), (1, 0)]);
        FxBuilder.Horizontal(splash);
    }

    ParticleSystem Layer(string name, Material? material, Between life, Between size, float rate, Vector3 box, Vector3 centre, int most)
    {
        var layer = FxBuilder.Make(Object, name, material, inWorld: true);
        layer.IsLooping = true;
        layer.Life = life;
        // The shape gives no push of its own; the air gets its motion from Slow and Fast, and
        // splashes stay where they are born.
        layer.StartSpeed = 0;
        layer.StartSize = size;
        layer.Rate = rate;
        layer.Most = most;
        layer.Emitter = Emitter.Default with { Shape = EmitterShape.Box, Box = box, Offset = centre };
        // Being in this list is what lets a layer be started, switched by the settings and stopped
        // by Clear.
        layers.Add(layer);
        return layer;
    }
}
