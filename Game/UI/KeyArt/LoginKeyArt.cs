/*
 * Builds and moves the scene behind the login screen. Make puts up the object and a camera; Build
 * then lights it, tries for the lagoon, falls back on the ocean, adds the ships and places the
 * camera. Rehearse can do this early and keep the result in a static field for Create to take;
 * otherwise Create builds at once. After that OnLateUpdate moves ships and camera, and whether
 * there is a lagoon decides whose waves, sway and positions they get.
 */
using Harrowdeep.Ships;
using Harrowdeep.UI.Login;
using Harrowdeep.World;

namespace Harrowdeep.UI.KeyArt;

/// The living picture behind the login screen: a lagoon with a ship at anchor, two more on the horizon, a view that drifts.
/// Without the lagoon's art it is the open sea at sunset.
[Order(500)]
public sealed class LoginKeyArt : Component
{
    /// <summary>
    /// Find swaps the first prefix for the second: KeyArt/KA_Visual_Sloop is sought as
    /// Designs/Visual_Sloop, then under its own name.
    /// </summary>
    const string ArtShip = "KeyArt/KA_Visual_",
        DesignShip = "Designs/Visual_";

    /// <summary>
    /// Filled by Rehearse and emptied by Create; while it is filled, another Rehearse returns at
    /// once.
    /// </summary>
    static LoginKeyArt? rehearsed;

    readonly List<Sailer> sailers = [];
    Light? sun;
    LoginLagoon? lagoon;
    Vector3 cameraBase = new(0, 7.5f, -42),
        lookBase = new(-4, 5, 120);
    /// <summary>
    /// Seconds summed frame by frame from 0, so each Swing starts at 0 and the drift begins from
    /// its middle.
    /// </summary>
    double shownFor;

    public Camera Camera { get; private set; } = null!;

    /// How far ship and view drift: less in the lagoon, where the login panel stands close beside her.
    public float Sway => lagoon ? 0.35f : 1;

    /// From the scene towards the sun.
    public Vector3 SunDirection => sun ? -sun.Object.Forward : Vector3.UnitZ;

    /// Takes over what was rehearsed.
    public static LoginKeyArt Create(LoginArtConfig? config)
    {
        // A rehearsed picture comes as it was built, with its own camera; config and Camera.Main
        // count only when there is none.
        if (rehearsed.OrNull() is not { } art)
            return Make(config, Camera.Main);
        rehearsed = null;
        art.Object.MoveToCurrentScene();
        art.Object.Active = true;
        return art;
    }

    /// Builds the picture out of sight and draws it once, very small: the graphics device has shaders, meshes and textures then,
    /// and the front end opens without a wait.
    public static void Rehearse(LoginArtConfig? config)
    {
        if (rehearsed)
            return;
        // Without a view to use, Make hangs a camera under the picture's own object, so the two
        // travel together.
        rehearsed = Make(config, null);
        var (stage, view) = (rehearsed.Object, rehearsed.Camera);
        stage.KeepAcrossScenes();
        view.Target = new RenderTarget("Rehearsal", 64, 36);
        view.Draw();
        view.Target.Destroy();
        // Create later hands out this same camera, which must not keep a destroyed target.
        view.Target = null;
        stage.Active = false;
    }

    static LoginKeyArt Make(LoginArtConfig? config, Camera? view)
    {
        var art = new SceneObject("LoginKeyArt").Add<LoginKeyArt>();
        // Build and Drift both use Camera, so it is set before Build runs.
        art.Camera = view.OrNull() ?? new SceneObject("LoginCamera", art.Object).Add<Camera>();
        art.Build(config);
        return art;
    }

    /// Clears the view for the front end's panels.
    public void HideHero()
    {
        foreach (var sailer in sailers)
            if (sailer.Anchor != null)
                sailer.Ship.Active = false;
    }

    public float WaveY(float x, float z, double time) => lagoon ? LagoonWaves.Height(x, z, time) : OceanWaves.SampleHeight(x, z, time);

    public Vector3 WaveN(float x, float z, double time) => lagoon ? LagoonWaves.Normal(x, z, time) : OceanWaves.SampleNormal(x, z, time, 3);

    protected override void OnLateUpdate()
    {
        shownFor += Clock.Delta;
        foreach (var sailer in sailers)
            sailer.Move(this, Clock.Time, Clock.Delta);
        if (Camera)
            Drift();
    }

    void Drift()
    {
        // Paces are radians a second: 0.045 takes about 140 seconds to come round. Sideways that
        // is 9 metres each way, or 3.15 with the lagoon's Sway of 0.35.
        var drift = new Vector3(9 * Swing(0.045), 0.5f * Swing(0.11), 4 * Swing(0.03));
        var at = cameraBase + Sway * drift;
        // In the lagoon the view leans after the pointer; at sea it rides 35% of the swell, read
        // at the place it has already drifted to.
        if (lagoon)
            at += new Vector3(3.2f * lagoon.Parallax.X, 1.6f * lagoon.Parallax.Y, 0);
        else
            at.Y += 0.35f * OceanWaves.SampleHeight(at.X, at.Z, Clock.Time);
        Camera.Position = at;
        Camera.LookAt(lookBase + Sway * new Vector3(6 * Swing(0.06), 0, 0));
        // LookAt sets the rotation anew, so the roll of up to 0.6 degrees has to follow it.
        Camera.Rotation *= Turn.Euler(0, 0, 0.6f * Swing(0.37));
    }

    float Swing(double pace) => (float)Math.Sin(pace * shownFor);

    void Build(LoginArtConfig? config)
    {
        SharedPictures.Show();
        Camera.Background = Background.Sky;
        Camera.FieldOfView = 48;
        Camera.Near = 0.3f;
        Camera.Far = 6500;
        sun = Light.Sun.OrNull() ?? new SceneObject("LoginSun", Object).Add<Light>();
        LightSunset(sun, config);
        // Settled before the fleet, because BuildFleet takes the hero's place, heading and scale
        // from the lagoon when there is one.
        lagoon = LoginLagoon.Create(Object, Camera, sun);
        if (lagoon)
            (cameraBase, lookBase) = (LoginLagoon.CamBase, LoginLagoon.LookBase);
        else if (config is { oceanMaterial.Length: > 0 })
            BuildOcean(config);
        if (config != null)
            BuildFleet(config);
        // Rehearse draws before any update has run, so the camera must be in place by now.
        Drift();
    }

    static void LightSunset(Light sun, LoginArtConfig? config)
    {
        (sun.IsSun, sun.Object.Rotation) = (true, Turn.Euler(7, 168));
        if (config != null)
            (sun.Colour, sun.Intensity) = (config.sunColor, config.sunIntensity);
        Ambient.Reset();
        if (config is { skyboxMaterial.Length: > 0 })
            Ambient.SkyMaterial = Model.MaterialOf(config.skyboxMaterial);
        (Ambient.Sky, Ambient.Equator, Ambient.Ground) = (new(0.62f, 0.48f, 0.52f), new(0.72f, 0.46f, 0.36f), new(0.05f, 0.16f, 0.2f));
        Ambient.FogMode = FogMode.Linear;
        Ambient.FogColour = config?.fogColor ?? new(0.86f, 0.52f, 0.4f);
        (Ambient.FogStart, Ambient.FogEnd) = (320, 2400);
        // Copies the fog's colour, so it has to come after that is chosen.
        Ambient.Horizon = Ambient.FogColour;
    }

    void BuildOcean(LoginArtConfig config)
    {
        var ocean = new SceneObject("LoginOcean", Object, new Vector3(0, 0, 400)).Add<OceanWaterSetup>();
        ocean.ConfigureMesh(180, 2000);
        ocean.WaterMaterial = Model.MaterialOf(config.oceanMaterial);
        (Property, Vector4)[] looks =
        [
            ("_HorizonColor", config.horizonTint.Vector),
            ("_DeepColor", new(0.02f, 0.13f, 0.2f, 0.97f)),
            ("_ShallowColor", new(0.07f, 0.27f, 0.33f, 0.9f)),
            ("_GlintStrength", new(1.6f)),
        ];
        foreach (var (property, value) in looks)
            if (ocean.WaterMaterial.Has(property))
                ocean.Block.Set(property, value);
    }

    void BuildFleet(LoginArtConfig config)
    {
        // Names without a model drop out and the rest close up, so the first model found becomes
        // the hero.
        var fleet = config.contentShips.Select(Find).OfType<Model>().ToArray();
        if (fleet.Length == 0)
            return;
        var hasLagoon = lagoon.OrNull() != null;
        var hero = AddSailer(fleet, 0, hasLagoon ? LoginLagoon.HeroPos : new(-4, 0, 12), 1, 0, 0);
        hero.Anchor = (hero.Ship.Position, hasLagoon ? LoginLagoon.HeroYaw : 222);
        // Replaces the 90 degrees that AddSailer gave her.
        hero.Ship.Rotation = Turn.Yaw(hero.Anchor.Value.Yaw);
        if (hasLagoon)
            hero.Ship.LocalScale *= LoginLagoon.HeroScale;
        AddSailer(fleet, 1, hasLagoon ? new(60, 0, 520) : new(-10, 0, 190), -1, 2.4f, 1.7f);
        AddSailer(fleet, 2, hasLagoon ? new(-150, 0, 680) : new(-150, 0, 330), 1, 3.2f, 3.1f);
    }

    /// A design's own model comes first.
    static Model? Find(string name) =>
        (name.StartsWith(ArtShip, StringComparison.Ordinal) ? GameContent.Load<Model>(DesignShip + name[ArtShip.Length..]) : null)
        ?? GameContent.Load<Model>(name);

    Sailer AddSailer(Model[] fleet, int index, Vector3 at, int direction, float speed, float phase)
    {
        // Too few models come round again: with two, ship 2 wears model 0.
        var model = fleet[index % fleet.Length];
        var ship = new SceneObject($"KeyArt_{index}", Object, at) { LocalRotation = Turn.Yaw(90 * direction) };
        ShipDesignVisual.Wear(ship, "Visual", model, ShipDesignVisual.SizeScale($"key art {index % fleet.Length}", model));
        var sailer = new Sailer(ship, at.Z, direction * speed, phase);
        sailers.Add(sailer);
        return sailer;
    }
}
