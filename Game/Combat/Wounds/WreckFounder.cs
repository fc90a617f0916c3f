/*
 * Sinks the two halves of a broken ship, with the fire, smoke and spray about them.
 * ShipWreckBreakup builds the halves and calls Begin, which must come before the first update, for
 * without halves the wreck destroys itself. From then on OnUpdate advances one clock and Settle
 * sets both poses and materials from it; Burn tends the fires of a timber ship, and Boil throws
 * water where the wreck is seen. The wreck owns the halves and their materials, and OnDestroy
 * frees them.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.World;

namespace Harrowdeep.Combat.Wounds;

/// A ship's two halves on their way down: they rear up over the break, settle ever faster in boiling water, and are gone.
/// It needs the ship no more.
public sealed class WreckFounder : Component
{
    /// <summary>
    /// Seconds since Begin. Lasts must be the longest, as the whole wreck goes with it.
    /// </summary>
    const float Lasts = 12,
        Drifts = 7,
        Glows = 7,
        Boils = 9,
        LastGasp = 8.2f;
    const float MastsFall = 3.6f;
    const float UsualHalfLength = 9;

    const int Brands = 26;
    const float FlamesPerBrand = 4.5f,
        Smoke = 11;
    const int SteamPerBrand = 4;

    /// As the ships' shaders have it: every corner names its mast and that one's foot, and each mast leans further than the one before.
    const float PerMast = 32,
        FirstLeans = 24 * MathF.PI / 180,
        NextLeans = 5 * MathF.PI / 180;
    const int Looks = 30;
    const float OffTheBreak = 0.6f;

    /// <summary>
    /// Set on both halves' materials in each Settle; the names must match those in the shader.
    /// </summary>
    static readonly Property toHalf = "_WorldToHalf",
        glow = "_Glow",
        topple = "_Topple";

    /// How high a ship's deck is above the water, and how far from her middle there is still some.
    public readonly record struct Timber(float Deck, float Aside);

    /// One half, and how it goes down.
    struct Half
    {
        /// <summary>
        /// Start is where the half stood at the break. Pitch and Roll are the degrees it ends at,
        /// Sinks is its share of the common depth, Drift its speed along the keel, Bob and Topples
        /// are signs.
        /// </summary>
        public SceneObject Object;
        public Material Look;
        public Vector3 Start;
        public float Pitch,
            Roll,
            Sinks,
            Drift,
            Bob,
            Topples;
    }

    /// A place that burns until the sea reaches it, in the space of the part that it belongs to. What hangs on a mast leans as far as
    /// the mast does when it has fallen, in radians, about its foot.
    struct Brand
    {
        /// <summary>
        /// Place and Foot are in the space of Part. Owed gathers fractions of a flame from frame to
        /// frame.
        /// </summary>
        public SceneObject Part;
        public Vector3 Place;
        public float Foot,
            Leans,
            Owed;
        public bool IsOut;
    }

    readonly Brand[] brands = new Brand[Brands];
    Half bow,
        stern;
    Vector3 breakPoint,
        ahead,
        right;
    Quaternion heading;
    float halfLength,
        size = 1,
        time,
        nextBoil;
    bool isTimber,
        hasGasped;
    SceneObject fx = null!;
    ParticleSystem smoke = null!,
        fire = null!,
        steam = null!;
    Light light = null!;

    /// Takes over both halves, which stand where the ship broke, and their materials.
    public void Begin(
        FxLibrary library,
        (SceneObject Object, Material Look) fore,
        (SceneObject Object, Material Look) aft,
        float halfLength,
        Timber? timber
    )
    {
        (this.halfLength, isTimber) = (halfLength, timber != null);
        (breakPoint, heading) = (fore.Object.Position, fore.Object.Rotation);
        (ahead, right) = (fore.Object.Forward, fore.Object.Right);
        // Bigger ships sink faster, within bounds: a half length of 9 gives 1, the least one of 2
        // gives 0.7 instead of 0.22.
        size = Math.Clamp(halfLength / UsualHalfLength, 0.7f, 1.3f);
        // Either -1 or 1, and the same for both halves. Burn reads the bow's for all brands, so
        // the two must not differ.
        var side = Random.Shared.Next(2) * 2 - 1;
        // The bow points along the half's Z and the stern against it, so pitches of opposite sign
        // lift both far ends while the break goes under.
        bow = new Half
        {
            Object = fore.Object,
            Look = fore.Look,
            Start = breakPoint,
            Drift = 0.6f,
            Bob = 1,
            Pitch = -Any(34, 46),
            Roll = Any(-10, 10),
            Sinks = Any(0.9f, 1.05f),
            Topples = side,
        };
        stern = new Half
        {
            Object = aft.Object,
            Look = aft.Look,
            Start = breakPoint,
            Drift = -0.45f,
            Bob = -1,
            Pitch = Any(26, 36),
            Roll = Any(-10, 10),
            Sinks = Any(1.1f, 1.25f),
            Topples = side,
        };
        // Must exist before MakeFx, which hangs its layers and light on it, and before Settle,
        // which moves it.
        fx = new SceneObject("BreakFx", Object) { Position = breakPoint, Rotation = heading };
        MakeFx(library);
        if (timber is { } burns)
            LayBrands(burns);
        // Poses the halves and fills their materials at time 0, so that they are right before the
        // first update.
        Settle();
    }

    static float Any(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());

    /// Half of them on her deck, the others in her sails.
    void LayBrands(Timber timber)
    {
        for (var i = 0; i < brands.Length; i++)
        {
            // Bow and stern take turns, and so do pairs of deck and sail: 0 and 1 lie on deck, 2
            // and 3 in the sails. Of 26 brands 14 are meant for the deck.
            var (half, side) = i % 2 == 0 ? (bow.Object, 1) : (stern.Object, -1);
            var onDeck = new Vector3(Any(-timber.Aside, timber.Aside), timber.Deck, side * Any(0.05f, 0.85f) * halfLength);
            // Where Cloth finds nothing, as on a ship without masts, the brand falls back to the
            // deck. Its Foot and Leans are then 0, so that Fallen leaves it in place.
            brands[i] = (i % 4 < 2 ? null : Cloth(half, side)) ?? new Brand { Part = half, Place = onDeck };
            // A random start keeps the brands from flaming all in the same frame.
            brands[i].Owed = Any(0, 1);
        }
    }

    /// Some place on what hangs on the masts of a half; null where a few looks find nothing.
    static Brand? Cloth(SceneObject half, int side)
    {
        MeshRenderer[] parts = [.. half.AllBelow<MeshRenderer>().Where(static part => part.Mesh is { Vertices.Length: > 0 })];
        for (var look = 0; look < Looks && parts.Length > 0; look++)
        {
            var part = Random.Shared.GetItems(parts, 1)[0];
            ref readonly var corner = ref part.Mesh!.Vertices[Random.Shared.Next(part.Mesh.Vertices.Length)];
            // A corner's Uv2.Y holds mast times 32 plus the height of the foot: 70 is mast 2 with
            // its foot at 6, which leans 24 + 5 = 29 degrees. Below 32 there is no mast.
            var mast = MathF.Floor(corner.Uv2.Y / PerMast);
            // Both halves carry the whole ship's mesh, so a corner may lie in the part that is cut
            // away. Times side, Z counts outwards from the break; less than OffTheBreak is
            // refused.
            if (mast < 1 || half.ToLocal(part.Object.ToWorld(corner.Position)).Z * side < OffTheBreak)
                continue;
            return new Brand
            {
                Part = part.Object,
                Place = corner.Position,
                Foot = corner.Uv2.Y - mast * PerMast,
                Leans = FirstLeans + NextLeans * (mast - 1),
            };
        }
        return null;
    }

    void MakeFx(FxLibrary library)
    {
        smoke = Layer(
            "BreakSmoke",
            library.smoke,
            (3, 5),
            (3.4f, 5),
            (2.2f, 3.2f),
            new Colour(0.16f, 0.14f, 0.13f, 0.95f),
            new(2, 1, 0.3f * halfLength)
        );
        FxBuilder.SizeOverLife(smoke, 0.6f, 3);
        FxBuilder.FadeOut(smoke, Colour.White, new Colour(2.4f, 2.4f, 2.5f), 0.07f, 0.5f);
        FxBuilder.Wind(smoke, new Vector3(1.5f, 0.2f, 0.7f));
        FxBuilder.Spin(smoke, 12);
        smoke.Shade = 0.12f;
        fire = Layer(
            "BreakFire",
            library.fire,
            (0.45f, 0.95f),
            (1.5f, 4),
            (1.7f, 3.2f),
            new Colour(2.5f, 1.2f, 0.38f),
            new(0.8f, 0.8f, 0.4f)
        );
        fire.StartTurn = (-0.3f, 0.3f);
        FxBuilder.SizeOverLife(fire, 1, 0.3f);
        FxBuilder.FadeOut(fire, Colour.White, new Colour(0.9f, 0.25f, 0.08f), 0.1f);
        steam = Layer(
            "BreakSteam",
            library.smoke,
            (1.4f, 2.8f),
            (2.5f, 5),
            (1.5f, 2.4f),
            new Colour(0.95f, 0.97f, 0.98f, 0.75f),
            new(1.5f, 1.5f, 0.2f)
        );
        FxBuilder.SizeOverLife(steam, 0.5f, 2.8f);
        FxBuilder.FadeOut(steam, Colour.White, new Colour(0.9f, 0.93f, 0.96f), 0.08f, 0.4f);
        FxBuilder.Wind(steam, new Vector3(1.5f, 0.2f, 0.7f));
        light = new SceneObject("BreakLight", fx, Vector3.UnitY * 2).Add<Light>();
        light.Colour = new Colour(1, 0.55f, 0.2f);
        light.Range = 26;
        // Burn alone raises it, so a ship that is not of timber gives no light.
        light.Intensity = 0;
        light.CastsShadows = false;
    }

    ParticleSystem Layer(string name, Material? material, Between life, Between speed, Between size, Colour colour, Vector3 box)
    {
        var layer = FxBuilder.Looping(fx, name, material, life, speed, size, colour);
        // The box comes as width, height and length along the keel. Turned by -90 degrees to throw
        // upwards, the emitter has its Y and Z exchanged, so they are swapped here to match.
        layer.Emitter = Emitter.Default with
        {
            Shape = EmitterShape.Box,
            Box = box with { Y = box.Z, Z = box.Y },
            Turn = Turn.Euler(-90, 0),
        };
        FxBuilder.Sheet(layer);
        return layer;
    }

    protected override void OnUpdate()
    {
        // The halves are tested first, because Settle and Burn use them without asking.
        if (!bow.Object || !stern.Object || time >= Lasts)
        {
            Object.Destroy();
            return;
        }
        time += Clock.Delta;
        Settle();
        if (isTimber)
            Burn();
        // Unseen halves must go on sinking, to be in the right place when they come into sight;
        // the spouts can be spared.
        if (!Object.IsHidden)
            Boil();
    }

    protected override void OnDestroy()
    {
        foreach (var half in (ReadOnlySpan<Half>)[bow, stern])
        {
            if (half.Object)
                half.Object.Destroy();
            // These materials were copied for this wreck, and destroying the halves does not free
            // them.
            if (half.Look)
                half.Look.Destroy();
        }
    }

    void Settle()
    {
        // Faster with time: for a size of 1 it is 2.6 at 4 s and nearly 20 at 12 s.
        var depth = size * 0.2f * MathF.Pow(time, 1.85f);
        Settle(bow, depth);
        Settle(stern, depth);
        var middle = (bow.Object.Position + stern.Object.Position) / 2;
        // Fire and smoke start 1.2 above the middle of the halves. The lift stays until the depth
        // is 1.2, is 0.6 at 1.8, and is gone from 2.4 on.
        fx.Position = middle + Vector3.UnitY * Math.Max(0, 1.2f - Math.Max(0, depth - 1.2f));
    }

    /// The sea puts her out from below, place by place, each with a hiss of steam. Smoke and light follow what still burns.
    void Burn()
    {
        // One height serves all brands, as sampling the waves for each would cost more.
        var sea = OceanWaves.SampleHeight(breakPoint);
        var burning = 0;
        for (var i = 0; i < brands.Length; i++)
        {
            ref var brand = ref brands[i];
            if (brand.IsOut)
                continue;
            var at = brand.Part.ToWorld(Fallen(brand, bow.Topples * MastsFallen));
            // A brand that is out is skipped from then on, so it does not flare up again when the
            // half bobs or a wave falls.
            brand.IsOut = at.Y < sea;
            if (brand.IsOut)
            {
                steam.Position = at with { Y = sea };
                steam.Emit(SteamPerBrand);
                continue;
            }
            burning++;
            brand.Owed += FlamesPerBrand * Clock.Delta;
            if (brand.Owed < 1)
                continue;
            // One flame a frame at most; the rest is kept. At 60 frames a second 0.075 is added
            // each time, which makes a flame about every 13 frames.
            brand.Owed--;
            fire.Position = at;
            fire.Emit(1);
        }
        // With 13 of 26 burning, smoke comes at 5.5 and the light stands at 1.75.
        var share = burning / (float)Brands;
        smoke.Rate = Smoke * share;
        light.Intensity = 3.5f * share;
    }

    float MastsFallen
    {
        get
        {
            var share = Harm.Share(time / MastsFall);
            // Slow at both ends: a share of 0.25 gives 0.16, and 0.5 gives 0.5. The materials and
            // the brands both use it, which keeps the flames on the falling sails.
            return share * share * (3 - 2 * share);
        }
    }

    /// What burns in her sails comes down with them.
    static Vector3 Fallen(in Brand brand, float share)
    {
        // Turns the place about the ship's long axis at the height of the foot. The share carries
        // the side as its sign: at 1, a place 10 above the foot on a mast leaning 24 degrees goes
        // to X -4.1 and 9.1 above the foot.
        var (sin, cos) = MathF.SinCos(brand.Leans * share);
        var (x, up) = (brand.Place.X, brand.Place.Y - brand.Foot);
        return new Vector3(x * cos - up * sin, x * sin + up * cos + brand.Foot, brand.Place.Z);
    }

    void Settle(in Half half, float depth)
    {
        // Quick at first, then ever slower: 0.45 of the full tilt after 1 s, 0.91 after 4 s.
        var tilt = 1 - MathF.Exp(-0.6f * time);
        var bob = 0.25f * MathF.Sin(1.7f * time) * Harm.Share(1 - time / 5) * half.Bob;
        // The halves part by 1.05 a second for 7 s, 7.35 in all, and then go straight down. Like
        // the turn, the place is reckoned from the start, not from the last frame.
        half.Object.Position = half.Start + ahead * (half.Drift * Math.Min(time, Drifts)) - Vector3.UnitY * (depth * half.Sinks - bob);
        half.Object.Rotation = heading * Turn.Euler(half.Pitch * tilt, 0, half.Roll * tilt);
        // Taken after the move, or the material would work with the pose of the frame before.
        Matrix4x4.Invert(half.Object.World, out var inverse);
        half.Look.Set(toHalf, inverse);
        half.Look.Set(glow, isTimber ? Harm.Share(1 - time / Glows) : 0);
        half.Look.Set(topple, half.Topples * MastsFallen);
    }

    void Boil()
    {
        // A spout every 0.16 to 0.32 s, anywhere along the ship's old length.
        if (time < Boils && time > nextBoil)
        {
            nextBoil = time + Any(0.16f, 0.32f);
            Spouts.Throw(breakPoint + ahead * Any(-halfLength, halfLength) + right * Any(-3, 3), Any(0.6f, 1.3f));
        }
        if (hasGasped || time <= LastGasp)
            return;
        hasGasped = true;
        // Thrown at the sea's surface above the sunken bow. At 2.2 it is over the limit in Spouts
        // and shows with minimal effects too; the second, at 1.6, and the boiling do not.
        Spouts.Throw(bow.Object.Position, 2.2f);
        Spouts.Throw(bow.Object.Position + ahead * 3, 1.6f);
    }
}
