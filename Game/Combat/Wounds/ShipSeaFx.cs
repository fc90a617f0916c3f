/*
 * Drives the spray at a ship's bow and the smoke, fire and embers on her deck. The bow's layers
 * are built in OnLateUpdate once FittingOut grants a turn, the deck's by Smoulder when she is
 * first hurt enough. Each frame the eased speed goes to Plough and what is left of her seen hull
 * to Smoulder, and a change between afloat and sunk is dealt with last. Measure finds the places
 * for both, and does so again when her model changes.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.UI.Settings;
using Harrowdeep.World;

namespace Harrowdeep.Combat.Wounds;

/// What a ship throws up and what rises from her: spray and mist at the bow, smoke and fire from a hurt deck.
/// Measured in her own space, so that it lies on her whatever her course.
[Order(120)]
public sealed class ShipSeaFx : Component
{
    /// <summary>
    /// Spray starts above a speed of 1.2 and is full at 11.2; 6.2 gives a share of one half.
    /// Teleport is metres within one frame.
    /// </summary>
    const float FromSpeed = 1.2f,
        SpeedRange = 10,
        SpeedEase = 4,
        Teleport = 25;
    /// <summary>
    /// A plunge needs the sea at the bow to rise faster than 0.55 m a second and a share above
    /// 0.35, which is a speed of 4.7; the next must wait 1.1 seconds.
    /// </summary>
    const float PlungeRise = 0.55f,
        PlungeSpeed = 0.35f,
        PlungeEvery = 1.1f;
    const float AboveWater = 0.15f;

    static readonly Colour water = new(0.96f, 0.99f, 1),
        greySmoke = new(0.42f, 0.43f, 0.44f, 0.36f),
        blackSmoke = new(0.16f, 0.14f, 0.13f, 0.8f);

    /// <summary>
    /// Null for a ship without a hull, who then counts as whole and afloat.
    /// </summary>
    SeenHull? hull;
    FxLibrary library = null!;
    SceneObject? bow;
    ParticleSystem port = null!,
        starboard = null!,
        mist = null!,
        foam = null!;
    /// <summary>
    /// LightDeck sets all three together, so a test of smoke answers for fire and embers too.
    /// </summary>
    ParticleSystem? smoke,
        fire,
        embers;
    /// <summary>
    /// The first two are in the ship's space, lastPlace is in the world's.
    /// </summary>
    Vector3 bowPlace,
        deckPlace,
        lastPlace;
    float halfLength = 9,
        speed,
        lastSea,
        rest;
    bool wasSunk;

    protected override void OnStart()
    {
        if (App.Headless || FxLibrary.Load() is not { } found)
        {
            Enabled = false;
            return;
        }
        (library, hull, lastPlace) = (found, SeenHull.On(Object), Position);
        // A ship that is already sunk when she starts must not throw up the spouts of a fresh
        // sinking.
        wasSunk = hull is { IsSunk: true };
        ShipDesignVisual.Changed += OnModelChanged;
    }

    /// <summary>
    /// The event is static and would otherwise hold on to the destroyed ship. Removing a handler
    /// that was never added does nothing.
    /// </summary>
    protected override void OnDestroy() => ShipDesignVisual.Changed -= OnModelChanged;

    void OnModelChanged(ShipDesignVisual ship)
    {
        // The event tells of other ships too. Before there is a bow nothing needs moving, as
        // FitOut measures for itself.
        if (ship.Object == Object && bow)
            Measure();
    }

    protected override void OnLateUpdate()
    {
        if (!bow)
        {
            // Until the turn comes nothing below runs, so Plough can count on the bow's layers.
            if (!FittingOut.TakeTurn())
                return;
            FitOut();
        }
        var isSunk = hull is { IsSunk: true };
        var way = Position - lastPlace;
        lastPlace = Position;
        // Keeps the divisions by time from failing when a frame takes none.
        var time = Math.Max(Clock.Delta, 1e-4f);
        // Only way made along her heading counts: drifting sideways or astern gives 0, and so does
        // a jump of more than 25 m.
        var measured = way.Length() > Teleport ? 0 : Math.Max(0, Vector3.Dot(way, ShipBuoyancy.Flat(Object.Forward)) / time);
        // Easing by the exponential comes out alike at any frame rate: a frame of 0.02 seconds
        // closes about 8 % of the gap.
        speed += (measured - speed) * Harm.Share(1 - MathF.Exp(-SpeedEase * time));
        Plough(isSunk || GameSettings.MinimalEffects ? 0 : Harm.Share((speed - FromSpeed) / SpeedRange), time);
        // A sunk ship is passed as whole, which stops her smoke and fire.
        Smoulder(isSunk || !hull ? 1 : hull.Normalized);
        if (isSunk == wasSunk)
            return;
        wasSunk = isSunk;
        if (isSunk && Get<NpcIdentity>()?.Type is not { structure: true })
            Plunge();
        // Afloat again, she must not trail the smoke of her last life.
        if (!isSunk && smoke)
            foreach (var layer in (ReadOnlySpan<ParticleSystem>)[smoke, fire!, embers!])
                layer.Clear();
    }

    void Measure()
    {
        var (centre, height) = (new Vector3(0, 2, 0), 3f);
        if (ShipHitLocator.TryGetDeckBounds(Object, out var deck))
        {
            centre = deck.Centre;
            halfLength = deck.Size.Z / 2;
            height = deck.Min.Y + 0.75f * deck.Size.Y;
        }
        // With a half length of 10 m the bow's place is 8.6 m ahead of the middle, and the deck's
        // 1 m behind it.
        bowPlace = centre + new Vector3(0, 0, 0.86f * halfLength);
        deckPlace = new Vector3(centre.X, height, centre.Z - 0.1f * halfLength);
        bow!.LocalPosition = bowPlace;
        // The parent is the object that LightDeck made, so fire and embers move along with the
        // smoke.
        if (smoke)
            smoke.Object.Parent!.LocalPosition = deckPlace;
    }

    void FitOut()
    {
        // Comes before Measure, which sets the bow's position.
        bow = new SceneObject("FxBow", Object);
        Measure();
        port = Spray("BowSprayL", -62);
        starboard = Spray("BowSprayR", 62);
        mist = FxBuilder.Looping(bow, "BowMist", library.spray, (0.7f, 1.2f), (2, 5), (1.2f, 2.2f), water with { A = 0.5f });
        FxBuilder.Shape(mist, EmitterShape.Cone, 45, 0.8f);
        mist.Emitter.Turn = Turn.Euler(-35, 0);
        FxBuilder.Gravity(mist, 0.5f);
        FxBuilder.SizeOverLife(mist, 0.6f, 1.6f);
        FxBuilder.FadeOut(mist, Colour.White, Colour.White, 0.1f);
        FxBuilder.Sheet(mist);
        foam = FxBuilder.Looping(bow, "BowWaveFoam", library.foam, (1.2f, 2), (0.5f, 1.5f), (1.4f, 2.4f), water with { A = 0.32f });
        FxBuilder.Horizontal(foam);
        FxBuilder.SizeOverLife(foam, 0.5f, 2);
        FxBuilder.FadeOut(foam, Colour.White, Colour.White, 0.08f);
        FxBuilder.Sheet(foam);
    }

    ParticleSystem Spray(string name, float aside)
    {
        var layer = FxBuilder.Looping(bow!, name, library.droplets, (0.5f, 1.1f), (4, 9), (0.4f, 0.9f), water with { A = 0.85f });
        FxBuilder.Shape(layer, EmitterShape.Cone, 20, 0.4f);
        layer.Emitter.Turn = Turn.Euler(-28, aside);
        FxBuilder.Gravity(layer, 1.3f);
        FxBuilder.Stretch(layer, 0.05f, 1.4f);
        FxBuilder.FadeOut(layer, Colour.White, Colour.White, 0.02f);
        FxBuilder.Sheet(layer);
        return layer;
    }

    /// Share is 1 at full speed.
    void Plough(float share, float time)
    {
        // Squared, so that slow ships throw little: half a share gives 17.5 drops a second, not
        // 35.
        port.Rate = starboard.Rate = 70 * share * share;
        mist.Rate = 14 * share;
        foam.Rate = 5 * share;
        // Counts down even while she lies still, hence before the return.
        rest -= time;
        if (share <= 0)
            return;
        var at = Object.ToWorld(bowPlace);
        var sea = OceanWaves.SampleHeight(at);
        // The height is taken from the waves each frame, not from the hull, so the spray stays on
        // the water as she pitches.
        bow!.Position = at with { Y = sea + AboveWater };
        var rise = (sea - lastSea) / time;
        lastSea = sea;
        if (rise <= PlungeRise || share <= PlungeSpeed || rest > 0)
            return;
        rest = PlungeEvery;
        port.Emit(18);
        starboard.Emit(18);
        mist.Emit(4);
    }

    /// By what is left of her hull.
    void Smoulder(float left)
    {
        // A tower burns where its walls are open: see its looks.
        if (left >= Harm.Torn || !ShipDamageVisuals.IsShip(Object))
        {
            // Only the rates go to zero; puffs already in the air live out their time.
            if (smoke)
                smoke.Rate = smoke.RatePerMetre = fire!.Rate = embers!.Rate = 0;
            return;
        }
        if (!smoke)
            LightDeck();
        // 0 at three quarters of her hull and 1 at a tenth: with 0.425 left it is 0.5, and the
        // smoke's rate 11.5.
        var thickness = Harm.Share((Harm.Torn - left) / 0.65f);
        smoke!.Rate = 8 + 7 * thickness;
        // By the way sailed as well, or the column would tear into single puffs.
        smoke.RatePerMetre = 0.5f + 0.7f * thickness;
        smoke.StartColour = left < Harm.Burning ? black : grey;
        // Fire begins at 6 a second just below half a hull and reaches 26 at 0.05; with 0.275 left
        // it is 16, and embers 12.8.
        fire!.Rate = left < Harm.Burning ? 6 + 20 * Harm.Share((Harm.Burning - left) / 0.45f) : 0;
        embers!.Rate = 0.8f * fire.Rate;
    }

    /// <summary>
    /// Made once rather than each frame, and below the colours they are made from, as static fields
    /// are set in the order of the text.
    /// </summary>
    static readonly Gradient grey = greySmoke,
        black = blackSmoke;

    void LightDeck()
    {
        var deck = new SceneObject("FxDeck", Object, deckPlace);
        smoke = Rising(deck, "DamageSmoke", library.smoke, (3.4f, 5.4f), (3, 4.2f), (1.3f, 2.2f), greySmoke, 7, 0.7f);
        FxBuilder.SizeOverLife(smoke, 0.5f, 4.2f);
        FxBuilder.FadeOut(smoke, Colour.White, new Colour(2.4f, 2.4f, 2.5f), 0.07f, 0.5f);
        FxBuilder.Wind(smoke, new Vector3(1.5f, 0.2f, 0.7f));
        FxBuilder.Spin(smoke, 12);
        smoke.Shade = 0.14f;
        fire = Rising(deck, "DamageFire", library.fire, (0.45f, 0.9f), (1.5f, 4), (1.4f, 2.8f), new Colour(2.4f, 1.2f, 0.4f), 15, 1.4f);
        // It stays on the deck while she sails on.
        fire.IsInWorld = false;
        fire.StartTurn = (-0.3f, 0.3f);
        FxBuilder.SizeOverLife(fire, 0.9f, 0.3f);
        FxBuilder.FadeOut(fire, Colour.White, new Colour(0.9f, 0.25f, 0.08f), 0.05f);
        embers = Rising(deck, "DamageEmbers", library.sparks, (1, 2.5f), (2, 6), (0.25f, 0.45f), new Colour(3, 1.6f, 0.5f), 25, 1.2f);
        FxBuilder.Noise(embers, 1.5f, 0.7f);
        FxBuilder.FadeOut(embers, Colour.White, new Colour(1, 0.35f, 0.1f), 0.02f);
    }

    static ParticleSystem Rising(
        SceneObject deck,
        string name,
        Material? material,
        Between life,
        Between speed,
        Between size,
        Colour colour,
        float angle,
        float radius
    )
    {
        var layer = FxBuilder.Looping(deck, name, material, life, speed, size, colour);
        FxBuilder.Shape(layer, EmitterShape.Cone, angle, radius);
        layer.Emitter.Turn = Turn.Euler(-90, 0);
        FxBuilder.Sheet(layer);
        return layer;
    }

    /// The sea closes over her bow and her stern.
    void Plunge()
    {
        if (Object.IsHidden)
            return;
        var ahead = ShipBuoyancy.Flat(Object.Forward);
        // Shares of the half length: at 10 m the spouts rise 3 m ahead of her position and 4 m
        // behind.
        Spouts.Throw(Position + ahead * (0.3f * halfLength), 2.4f);
        Spouts.Throw(Position - ahead * (0.4f * halfLength), 1.8f);
    }
}
