/*
 * Shows brief explosions with particle objects that are pooled by kind. Play finds or makes the
 * one instance, and Begin takes an idle object, or has Make build one from the rows of layers,
 * then places, scales and restarts it. OnUpdate hands it back once its time is up, so that an
 * object is either in idle or in playing.
 */
using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat.Wounds;

/// Plays explosions at a point. Each is over within a moment and is used again; all go with their scene.
public sealed class ExplosionFx : Component
{
    public enum Kind
    {
        Burst,
        Blast,
    }

    /// <summary>
    /// Lasts must exceed the longest life in layers, now 1.12 seconds, or particles would vanish in
    /// mid-air when their object is switched off.
    /// </summary>
    const float Lasts = 1.15f,
        Smallest = 0.05f;
    const float TowardsCamera = 1.2f,
        MostTowardsCamera = 2.5f;

    /// What an explosion is made of. Sizes are metres at scale 1.
    readonly record struct Layer(
        Kind Kind,
        string Key,
        string Material,
        int Count,
        Between Life,
        Between Speed,
        Between Size,
        Colour Colour,
        float Grows,
        float Falls = 0,
        float Stretch = 0
    );

    /// <summary>
    /// These colours must stand above layers: static fields are set in the order of the text, and
    /// the rows read them.
    /// </summary>
    static readonly Colour white = new(4, 3.2f, 2.1f),
        fire = new(2.6f, 1.25f, 0.4f),
        spark = new(3.4f, 1.9f, 0.7f);
    static readonly Colour soot = new(0.13f, 0.12f, 0.12f, 0.85f),
        ash = new(0.34f, 0.31f, 0.29f, 0.75f);

    // csharpier-ignore
    static readonly Layer[] layers =
    [
        new(Kind.Burst, "Flash",  "flash",  1,  0.12f,          0,         3.4f,         white, 1.3f),
        new(Kind.Burst, "Fire",   "fire",   9,  (0.22f, 0.45f), (2, 6),    (0.9f, 1.7f), fire,  1.6f),
        new(Kind.Burst, "Sparks", "sparks", 14, (0.35f, 0.8f),  (6, 15),   (0.3f, 0.6f), spark, 0.6f, 0.9f, 0.05f),
        new(Kind.Burst, "Smoke",  "smoke",  6,  (0.7f, 1.1f),   (1, 3),    (0.9f, 1.6f), soot,  2.1f, -0.12f),
        new(Kind.Blast, "Flash",  "flash",  2,  0.16f,          0,         (4.5f, 6),    white, 1.5f),
        new(Kind.Blast, "Fire",   "fire",   18, (0.3f, 0.65f),  (3, 9),    (1.3f, 2.5f), fire,  1.8f, -0.2f),
        new(Kind.Blast, "Sparks", "sparks", 26, (0.4f, 1),      (9, 21),   (0.35f, 0.7f), spark, 0.6f, 1, 0.05f),
        new(Kind.Blast, "Smoke",  "smoke",  10, (0.8f, 1.12f),  (2, 5),    (1.5f, 2.4f), ash,   2.2f, -0.15f),
    ];

    static ExplosionFx? instance;

    /// <summary>
    /// Indexed by the number of the Kind, so a new kind needs a queue of its own here.
    /// </summary>
    readonly Queue<SceneObject>[] idle = [new(), new()];
    readonly List<(SceneObject One, Kind Kind, double Until)> playing = [];

    public static ExplosionFx Ensure() => instance ? instance : instance = new SceneObject("ExplosionFx").Add<ExplosionFx>();

    public static void Play(Kind kind, Vector3 at, float scale)
    {
        if (App.Headless || GameSettings.MinimalEffects || FxLibrary.Load() is not { } library)
            return;
        Ensure().Begin(kind, at, scale, library);
    }

    void Begin(Kind kind, Vector3 at, float scale, FxLibrary library)
    {
        // Only an empty queue leads to building, so the pool grows to the most explosions of a
        // kind that were ever playing at once.
        if (!idle[(int)kind].TryDequeue(out var one))
            one = Make(kind, library);
        // Before the timber that it tears, not inside.
        if (Camera.Main is { } camera && camera.Position - at is var way && way.Length() is > 1 and var far)
            at += way / far * Math.Min(TowardsCamera * scale, MostTowardsCamera);
        // By now the point has moved 1.2 m towards the camera for each unit of scale, 2.5 m at
        // most: scale 1 moves it 1.2 m, scale 3 the full 2.5 m. Without a camera, or within a
        // metre of it, the point stays.
        one.Position = at;
        // A scale of zero or less still gives a small, upright explosion.
        one.LocalScale = new Vector3(Math.Max(scale, Smallest));
        one.Active = true;
        for (var i = 0; i < one.Children.Count; i++)
            if (one.Children[i].Get<ParticleSystem>() is { } layer)
            {
                // A used layer has already run its burst; it is emptied and started anew.
                layer.Clear();
                layer.Play();
            }
        playing.Add((one, kind, Clock.Time + Lasts));
    }

    SceneObject Make(Kind kind, FxLibrary library)
    {
        var one = new SceneObject("Explosion_" + kind, Object);
        foreach (var row in layers)
        {
            if (row.Kind != kind)
                continue;
            var layer = FxBuilder.Make(one, row.Key, library.Named(row.Material), inWorld: true);
            FxBuilder.Burst(layer, row.Count, row.Life, row.Speed, row.Size, row.Colour);
            FxBuilder.Shape(layer, EmitterShape.Sphere, 0, 0.4f);
            FxBuilder.SizeOverLife(layer, 0.6f, row.Grows);
            FxBuilder.FadeOut(layer, Colour.White, Colour.White, 0.02f);
            FxBuilder.Gravity(layer, row.Falls);
            FxBuilder.Sheet(layer);
            if (row.Stretch > 0)
                FxBuilder.Stretch(layer, row.Stretch, 1);
        }
        return one;
    }

    protected override void OnUpdate()
    {
        // Backwards, since RemoveAt shifts only the later entries, and those have been looked at.
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var (one, kind, until) = playing[i];
            if (Clock.Time < until)
                continue;
            playing.RemoveAt(i);
            one.Active = false;
            idle[(int)kind].Enqueue(one);
        }
    }
}
