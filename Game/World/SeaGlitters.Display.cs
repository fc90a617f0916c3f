/*
 * Gives the spots in `Live` their look and plays the effect when one is taken. `shown` holds one
 * Sparkle for each spot on display: Show builds those that come near, moves and colours them, and
 * destroys them once they are taken, too far, out of sight or on another map. PickupFx works from
 * the spot alone and keeps one particle system, `burst`, for all pickups. Display builds the same
 * look outside `shown`, so its caller owns the object.
 */
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// The sparkle of those near the player's ship, and the burst of one that is taken.
public sealed partial class SeaGlitters
{
    const int NewPerFrame = 3,
        Hues = 64;
    /// <summary>
    /// Two limits keep a spot at the edge from flickering: at 440 metres one on display stays,
    /// while a new one isn't built before it is nearer than 420. Slack does the same for the fog's
    /// range.
    /// </summary>
    const float ShownFrom = 420,
        ShownTo = 460,
        Slack = 12;
    const float HeartSize = 3.2f,
        Above = 2.2f,
        AboveLid = 5,
        ChestDepth = 0.35f;

    /// <summary>
    /// Star is null for a chest, and for a spot built without the effects library.
    /// </summary>
    sealed record Sparkle(SceneObject Object, ParticleSystem? Star);

    static readonly Colour foam = Colour.Hex(0xdbf2f7);
    static readonly Gradient rainbow = new([.. Enumerable.Range(0, 7).Select(static i => (i / 6f, Hue(i / 6f, 0.6f, 1)))]);
    static readonly Gradient glimmer = Gradient.Of(
        [(0, Colour.White), (0.5f, new(0.75f, 0.9f, 1)), (1, new(1, 0.8f, 0.95f))],
        [(0, 0), (0.15f, 1), (0.7f, 1), (1, 0)]
    );
    /// <summary>
    /// Made once, so that Show picks a ready gradient for each spot and frame.
    /// </summary>
    static readonly Gradient[] stars = [.. Enumerable.Range(0, Hues).Select(static i => (Gradient)Hue(i / (float)Hues, 0.65f, 0.85f))];

    readonly Dictionary<int, Sparkle> shown = [];
    ParticleSystem? burst;

    // csharpier-ignore
    public static Colour KindColor(GlitterKind kind) => kind switch
    {
        GlitterKind.Gold   => new(1, 0.82f, 0.3f),
        GlitterKind.Xp     => new(0.75f, 0.5f, 1),
        GlitterKind.Pearls => new(0.85f, 0.95f, 1),
        GlitterKind.Hull   => new(0.45f, 1, 0.5f),
        GlitterKind.LionChest => new(1, 0.72f, 0.18f),
        _                  => new(1, 0.55f, 0.25f),
    };

    /// Through all colours, each spot at its own pace.
    public static Colour Cycle(int id, float alpha) => Hue(HueOf(id), 0.65f, alpha);

    /// <summary>
    /// One round takes about 4.5 seconds for every spot; the id only shifts the start, so id 3 is
    /// 0.411 ahead of id 0.
    /// </summary>
    static float HueOf(int id) => (float)((id * 0.137 + Clock.Time * 0.22) % 1);

    /// As far as the look-outs see.
    public static bool InSight(in GlitterSpot spot, float slack)
    {
        if (!FogOfWar.Instance || FogOfWar.Suspended)
            return true;
        // With fog on and no ship, nothing is in sight.
        return MapRuntime.LocalShip().OrNull() is { } ship
            && spot.FarSquared(ship.Position) <= (FogOfWar.Range + slack) * (FogOfWar.Range + slack);
    }

    /// <summary>
    /// Each channel is a clamped triangle wave, shifted by a third of the circle. At hue 0 and
    /// saturation 0.65, red gets 1 and the others 0.35.
    /// </summary>
    static Colour Hue(float hue, float saturation, float alpha)
    {
        return new(Part(0), Part(2 / 3f), Part(1 / 3f), alpha);

        float Part(float shift)
        {
            var away = MathF.Abs((hue + shift) % 1 * 6 - 3) - 1;
            return 1 - saturation + saturation * Math.Clamp(away, 0, 1);
        }
    }

    void Show()
    {
        // Without a camera, distances are measured from the origin.
        var eye = Camera.Main.OrNull()?.Position ?? default;
        var left = NewPerFrame;
        foreach (var (id, spot) in Live)
        {
            if (shown.ContainsKey(id) || spot.FarSquared(eye) >= ShownFrom * ShownFrom || !InSight(spot, 0) || !IsHere(spot))
                continue;
            shown[id] = Build(spot);
            // Building is the costly part, so at most three are made in one call; the rest follow
            // in the next ones.
            if (--left == 0)
                break;
        }
        foreach (var (id, sparkle) in shown)
        {
            if (!Live.TryGetValue(id, out var spot) || spot.FarSquared(eye) > ShownTo * ShownTo || !InSight(spot, Slack) || !IsHere(spot))
            {
                sparkle.Object.Destroy();
                // Removing the current key is allowed here: Dictionary.Remove doesn't invalidate a
                // running enumeration in modern .NET.
                shown.Remove(id);
                continue;
            }
            // A chest takes its whole pose from the waves; the others only bob between 0.35 and
            // 0.85 and never read the sea.
            if (spot.kind == GlitterKind.LionChest)
            {
                Float(sparkle.Object, spot);
                continue;
            }
            sparkle.Object.LocalPosition = new Vector3(spot.x, 0.6f + 0.25f * (float)Math.Sin(1.6 * Clock.Time + id), spot.z);
            // The hue may round up to 1 as a float, which would give index 64; the remainder
            // brings it back to 0.
            if (sparkle.Star)
                sparkle.Star.StartColour = stars[(int)(HueOf(id) * Hues) % Hues];
        }
    }

    static bool IsHere(in GlitterSpot spot) => MapIsolation.InCurrentMap(new Vector3(spot.x, 0, spot.z));

    Sparkle Build(in GlitterSpot spot) => Build(Object, new Vector3(spot.x, 0.6f, spot.z), $"Glitter_{spot.id}", spot.kind);

    /// For pictures.
    internal static SceneObject Display(SceneObject parent, Vector3 at, GlitterKind kind) => Build(parent, at, "Glitter", kind).Object;

    /// Motes that rise from the water, a star that is seen from far away; a heart tells the kind from near. The water round it ripples
    /// pale and one ring at a time: coloured rings inside each other would look like a mark to shoot at.
    static Sparkle Build(SceneObject parent, Vector3 at, string name, GlitterKind kind)
    {
        var place = new SceneObject(name, parent, at);
        if (kind == GlitterKind.LionChest)
            return new(BuildChest(place), null);
        // The bare object is still returned and entered in `shown`, so a missing library doesn't
        // cause a new build on each call.
        if (FxLibrary.Load() is not { } library)
            return new(place, null);
        var motes = FxBuilder.Looping(place, "Motes", library.sparks, (1.2f, 2.2f), (0.4f, 1.2f), (0.3f, 0.7f), Colour.White);
        (motes.StartColour, motes.ColourOverLife, motes.Rate) = (rainbow, glimmer, 10);
        motes.Object.LocalRotation = Turn.Along(Vector3.UnitY, Vector3.UnitZ);
        FxBuilder.Shape(motes, EmitterShape.Circle, 25, 2);
        FxBuilder.Gravity(motes, -0.12f);
        FxBuilder.Noise(motes, 0.6f, 0.8f);
        FxBuilder.Sheet(motes);
        var star = FxBuilder.Looping(place, "Star", library.flash, (0.7f, 1.1f), 0, (6, 9), KindColor(kind).Faded(0.85f));
        var heart = FxBuilder.Looping(
            place,
            "Heart",
            library.flash,
            1.2f,
            0,
            (HeartSize, HeartSize * 1.3f),
            (KindColor(kind) * 2) with
            {
                A = 1,
            }
        );
        heart.ColourOverLife = glimmer;
        // Star and heart live in the object's own space and move with it as it bobs.
        foreach (var (layer, rate) in (ReadOnlySpan<(ParticleSystem, float)>)[(star, 4.5f), (heart, 3)])
        {
            (layer.Rate, layer.IsInWorld, layer.Object.LocalPosition) = (rate, false, new Vector3(0, Above, 0));
            FxBuilder.Sheet(layer);
        }
        var ring = FxBuilder.Looping(place, "Ring", library.ripple, 2.4f, 0, 4, Colour.Lerp(KindColor(kind), foam, 0.8f).Faded(0.4f));
        (ring.Rate, ring.Sheet) = (0.4f, (1, 1));
        FxBuilder.Horizontal(ring);
        FxBuilder.SizeOverLife(ring, 0.4f, 3.5f);
        FxBuilder.FadeOut(ring, Colour.White, Colour.White, 0.15f);
        return new(place, star);
    }

    /// From far above a chest is no larger than a plank: what is seen of it first is the sun on its gold.
    static SceneObject BuildChest(SceneObject place)
    {
        GameRes.Load<Model>("Fx/LionChest")?.Place("Lion chest", place, default);
        if (FxLibrary.Load() is not { } library)
            return place;
        var gold = KindColor(GlitterKind.LionChest);
        var glint = FxBuilder.Looping(place, "Glint", library.sparks, (0.8f, 1.6f), (0.3f, 0.9f), (0.25f, 0.5f), gold);
        glint.Rate = 5;
        FxBuilder.Shape(glint, EmitterShape.Circle, 25, 2.5f);
        FxBuilder.Gravity(glint, -0.1f);
        FxBuilder.Sheet(glint);
        // The doubled gold goes beyond 1, its green from 0.72 to 1.44, and alpha is set to 1 apart
        // from that.
        var gleam = FxBuilder.Looping(place, "Gleam", library.glint, (0.5f, 0.9f), 0, (7, 11), (gold * 2) with { A = 1 });
        (gleam.Rate, gleam.IsInWorld, gleam.StartTurn) = (1.6f, false, (-0.2f, 0.2f));
        gleam.ColourOverLife = glimmer;
        glint.Object.LocalPosition = new Vector3(0, 1.5f, 0);
        gleam.Object.LocalPosition = new Vector3(0, AboveLid, 0);
        return place;
    }

    /// It bobs on the waves and turns.
    static void Float(SceneObject chest, in GlitterSpot spot)
    {
        var (t, id) = (Clock.Time, spot.id);
        // Sunk by ChestDepth, so that the chest lies in the water and not on it.
        var height = OceanWaves.SampleHeight(new Vector3(spot.x, 0, spot.z)) - ChestDepth;
        chest.LocalPosition = new Vector3(spot.x, height, spot.z);
        // The first and third angle rock by 4 and 5 degrees at different speeds, and the id sets
        // chests out of step. The middle one turns 9 degrees a second, a round in 40 seconds, and
        // is wrapped as a double before the cast, which keeps it exact at large times.
        chest.LocalRotation = Turn.Euler(
            4 * (float)Math.Sin(1.1 * t + id),
            (float)((9 * t + 37.0 * id) % 360),
            5 * (float)Math.Sin(0.9 * t + id)
        );
    }

    /// <summary>
    /// The colour comes from the spot's kind; an empty label shows no text, but the sound is played
    /// all the same.
    /// </summary>
    void PickupFx(in GlitterSpot spot, string label)
    {
        // Built at the first pickup and kept; while the library is missing, each pickup tries
        // again.
        if (!burst && FxLibrary.Load() is { } library)
        {
            burst = FxBuilder.Make(Object, "Burst", library.sparks, inWorld: true);
            FxBuilder.Burst(burst, 0, (0.5f, 1.1f), (3, 8), (0.2f, 0.45f), Colour.White);
            // No timed bursts: particles come only from Emit, at the place and in the colour set
            // just before it.
            burst.Bursts = [];
            FxBuilder.Shape(burst, EmitterShape.Sphere, 25, 1);
            FxBuilder.Gravity(burst, -0.2f);
        }
        if (burst)
        {
            burst.Object.Position = new Vector3(spot.x, 1, spot.z);
            burst.StartColour = KindColor(spot.kind);
            burst.Emit(24);
        }
        if (label.Length > 0)
            CombatFxPool.Ensure().SpawnLabel(new Vector3(spot.x, 7, spot.z), label, KindColor(spot.kind), 1.3f, null);
        CombatAudio.Ensure().PlayImpact(2.8f, 0.12f, new Vector3(spot.x, 0, spot.z));
    }
}
