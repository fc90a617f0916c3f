/*
 * Gives the rest of the game one shared set of balance values and copies the ocean's share of them
 * into the wave model, the water material and the water mesh. Readers go through the static
 * Settings, which takes the values of the living Instance or, without one, a copy loaded once for
 * the process. While enabled, the component listens to ServerTunables.Changed, so a tuned number
 * reaches the water without a restart.
 */
using Harrowdeep.World;

namespace Harrowdeep.Balance;

/// Holds the balance values in force, and puts those of the ocean into the water.
public sealed class GameBalanceManager : Component
{
    const string Resource = "GameBalance";

    static GameBalanceSettings? fallback;

    public static GameBalanceManager? Instance { get; private set; }

    /// Ask at every use and keep no copy: live tuning changes the values in place.
    public static GameBalanceSettings Settings => Instance.OrNull()?.settings ?? (fallback ??= Load());

    /// The process's own unless set: changes that came before this scene stay.
    public GameBalanceSettings? settings;

    /// The scene's water unless set.
    public Material? oceanMaterial;

    protected override void OnCreate()
    {
        Instance = this;
        // Instance is already this object, whose settings are still null, so Settings falls
        // through to the process's fallback. Both then point to one object, and tuning done before
        // the scene stays in force.
        settings ??= Settings;
        ApplyOcean();
    }

    protected override void OnEnable() => ServerTunables.Changed += ApplyOcean;

    protected override void OnDisable() => ServerTunables.Changed -= ApplyOcean;

    protected override void OnDestroy()
    {
        // A newer manager may have taken the place in its OnCreate; that one must not be cleared.
        if (Instance == this)
            Instance = null;
    }

    public void ApplyAll() => ApplyOcean();

    public void ApplyOcean()
    {
        var values = settings ?? Settings;
        OceanWaves.Height = values.waveHeight;
        OceanWaves.Frequency = values.waveFrequency;
        OceanWaves.Speed = values.waveSpeed;
        OceanWaves.Steepness = values.waveSteepness;
        // The wave numbers above are set on a headless server too; material and mesh are for
        // processes that draw.
        if (App.Headless)
            return;
        var water = OceanWaterSetup.Current.OrNull();
        var material = oceanMaterial.OrNull() ?? water?.WaterMaterial;
        if (material)
            Paint(material, values);
        water?.ConfigureMesh(values.oceanMeshSegments, newSize: -1);
    }

    static void Paint(Material water, GameBalanceSettings values)
    {
        // A float property that the material's shader lacks is passed over; the colours below are
        // set without asking.
        foreach (
            var (property, value) in ((string, float)[])
                [
                    ("_BumpScale", values.bumpScale),
                    ("_FoamAmount", values.foamAmount),
                    ("_FoamScale", values.foamScale),
                    ("_GlintStrength", values.glintStrength),
                    ("_Smoothness", values.smoothness),
                    ("_RefractionStrength", values.refraction),
                    ("_Opacity", values.opacity),
                    ("_PaintBand", values.paintBand),
                ]
        )
            if (water.Has(property))
                water.Set(property, value);
        water.Set("_DeepColor", values.deepColor);
        water.Set("_ShallowColor", values.shallowColor);
        water.Set("_HorizonColor", values.horizonColor);
        water.Set("_BumpSpeed", ShaderTime.Closed(values.bumpScroll));
    }

    /// <summary>
    /// When the resource yields no settings, the initial values in GameBalanceSettings apply.
    /// </summary>
    static GameBalanceSettings Load() =>
        Json.Read<GameBalanceSettings>(GameRes.Load<TextAsset>(Resource)?.Text) ?? new GameBalanceSettings();
}
