/*
 * Keeps a ship's canvas alight while she is seen afloat. Attach has Build measure the sails she
 * wears and make a ClothFire and a light to suit; OnLateUpdate then feeds both each frame until
 * SeenHull says she has sunk.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Wounds;

/// Some corsairs sail with their canvas ablaze and are none the worse for it. It goes out only when they sink.
[Order(120)]
public sealed class BurningSails : Component
{
    const float AboveSails = 2,
        NearestRange = 20,
        FarthestRange = 45;
    const float FlamesPerMetre = 9,
        EmbersPerMetre = 1.5f;

    SeenHull? hull;
    ClothFire? fire;
    Light? light;
    float flames,
        embers,
        phase;

    /// Sets fire to the sails that a ship wears now, instead of those she wore before.
    public static void Attach(SceneObject ship)
    {
        if (!App.Headless)
            ship.GetOrAdd<BurningSails>().Build();
    }

    void Build()
    {
        // Build can run again on the same component, so the old fire and light go first. With the
        // fields null, an early return below leaves OnLateUpdate nothing to do.
        fire?.Place.Destroy();
        if (light)
            light.Object.Destroy();
        (fire, light, hull) = (null, null, SeenHull.On(Object));
        if (FxLibrary.Load() is not { fire: not null } library)
            return;
        var sails = ShipHitLocator.Measure(Object, static part => part.Name.Contains("sail", StringComparison.OrdinalIgnoreCase));
        if (sails.IsNone)
            return;
        fire = new ClothFire(Object, library);
        phase = Random.Shared.NextSingle() * 10;
        var across = sails.Size.Length();
        // Sails 10 m across give 90 flames and 15 embers a second; past about 22 m the flames stay
        // at 200.
        flames = Math.Clamp(FlamesPerMetre * across, 40, 200);
        embers = Math.Clamp(EmbersPerMetre * across, 6, 40);
        light = new SceneObject("SailFireLight", Object, sails.Centre + Vector3.UnitY * AboveSails).Add<Light>();
        light.Colour = new Colour(1, 0.55f, 0.2f);
        light.Range = Math.Clamp(across, NearestRange, FarthestRange);
        light.CastsShadows = false;
    }

    protected override void OnLateUpdate()
    {
        if (fire == null || !light)
            return;
        // Without a hull she counts as afloat and burns on.
        var isAfloat = hull is not { IsSunk: true };
        light.Enabled = isAfloat;
        if (!isAfloat)
            return;
        fire.Burn(flames, embers, 1);
        // The remainder keeps the float precise in long sessions.
        var time = (float)(Clock.Time % 1000) + phase;
        light.Intensity = 1.3f + 0.45f * MathF.Sin(9.3f * time) + 0.3f * MathF.Sin(23.1f * time) + 0.1f * MathF.Sin(4.7f * time);
    }
}
