using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Magic;

/// A captain's gift to a friend: a fine thread of light spans from ship to ship, and stars run along it.
public sealed partial class ItemFx
{
    const int ThreadPoints = 24;
    const float ThreadWidth = 0.8f,
        ThreadLasts = 0.9f,
        ThreadArc = 8;
    const float StarsPerMetre = 1.1f,
        StarsFade = 1;

    static readonly Colour mending = new(0.6f, 1, 0.55f),
        golden = new(1, 0.85f, 0.45f);
    static Material? thread;

    /// Bright in the middle and gone at its edges: a plain band would look like a plank.
    static Material ThreadMaterial
    {
        get
        {
            if (thread)
                return thread;
            thread = new Material("Line", "M_Thread");
            thread.Set(picture, GameRes.Load<Texture>("Fx/glow"));
            return thread;
        }
    }

    /// The friend then shows what he was given.
    public void Thread(SceneObject from, SceneObject to, int item) => StartRoutine(Span(from, to, item));

    IEnumerator<Wait> Span(SceneObject from, SceneObject to, int item)
    {
        var colour = ItemFamilies.Of(item) == ItemFamily.Mending ? mending : golden;
        var root = new SceneObject("ItemFx_Thread", Object, Along(0)) { BelongsTo = from };
        var line = root.Add<Lines>();
        (line.Width, line.Colours, line.Material) = (ThreadWidth, colour, ThreadMaterial);
        var stars = Stars(root, colour);
        var points = new Vector3[ThreadPoints];
        for (var t = 0f; t < ThreadLasts && from && to; t += Clock.Delta)
        {
            for (var i = 0; i < points.Length; i++)
                points[i] = Along(i / (ThreadPoints - 1f));
            line.OwnBlock.Set(tint, Colour.White.Faded(MathF.Sin(MathF.PI * t / ThreadLasts)));
            line.Set(points);
            stars.Position = Along(t / ThreadLasts);
            yield return Wait.NextFrame;
        }
        line.Enabled = false;
        stars.Stop();
        // What runs on him for a while is greeted when it begins.
        if (to && LoadoutCatalog.All[item].Duration <= 0)
            Cast(to, item);
        yield return Wait.For(StarsFade);
        root.Destroy();

        Vector3 Along(float share) =>
            Vector3.Lerp(from.Position, to.Position, share) + Vector3.UnitY * (LaunchHeight + ThreadArc * MathF.Sin(MathF.PI * share));
    }

    static ParticleSystem Stars(SceneObject root, Colour colour)
    {
        var bright = new Colour(2.2f * colour.R, 2.2f * colour.G, 2.2f * colour.B);
        var stars = FxBuilder.Looping(root, "Stars", Mat("star", glow: true), (0.4f, StarsFade), (0.2f, 1.2f), (0.7f, 1.5f), bright);
        stars.RatePerMetre = StarsPerMetre;
        FxBuilder.Shape(stars, EmitterShape.Sphere, 0, 0.4f);
        FxBuilder.Gravity(stars, 0.12f);
        FxBuilder.SizeOverLife(stars, 1, 0.3f);
        FxBuilder.FadeOut(stars, Colour.White, Colour.White, 0.05f);
        return stars;
    }
}
