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

    public GameBalanceSettings? settings;

    /// The water's material; without one, only the waves' formula learns the values.
    public Material? oceanMaterial;

    protected override void OnCreate()
    {
        Instance = this;
        settings ??= Load();
        ApplyOcean();
    }

    protected override void OnDestroy() { if (Instance == this) Instance = null; }

    public void ApplyAll() => ApplyOcean();

    public void ApplyOcean()
    {
        var values = settings ?? Settings;
        (OceanWaves.Height, OceanWaves.Frequency, OceanWaves.Speed, OceanWaves.Steepness) =
            (values.waveHeight, values.waveFrequency, values.waveSpeed, values.waveSteepness);
        if (!oceanMaterial) return;
        foreach (var (property, value) in ((string, float)[])
        [
            ("_WaveHeight", values.waveHeight), ("_WaveFrequency", values.waveFrequency), ("_WaveSpeed", values.waveSpeed),
            ("_WaveSteepness", values.waveSteepness), ("_BumpScale", values.bumpScale), ("_FoamAmount", values.foamAmount),
            ("_FoamScale", values.foamScale), ("_GlintStrength", values.glintStrength), ("_Smoothness", values.smoothness),
            ("_RefractionStrength", values.refraction), ("_Opacity", values.opacity),
        ])
            oceanMaterial.Set(property, value);
        foreach (var (property, value) in ((string, float)[])[("_PaintBand", values.paintBand), ("_BumpWorldScale", 0.012f), ("_FresnelPower", 2.6f)])
            if (oceanMaterial.Has(property)) oceanMaterial.Set(property, value);
        oceanMaterial.Set("_DeepColor", values.deepColor);
        oceanMaterial.Set("_ShallowColor", values.shallowColor);
        oceanMaterial.Set("_HorizonColor", values.horizonColor);
        oceanMaterial.Set("_BumpSpeed", values.bumpScroll);
    }

    static GameBalanceSettings Load() => Json.Read<GameBalanceSettings>(GameRes.Load<TextAsset>(Resource)?.Text) ?? new GameBalanceSettings();
}
