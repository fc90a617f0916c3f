using Harrowdeep.Combat.Fx;
using Harrowdeep.Ships;
using Harrowdeep.World;

namespace Harrowdeep.Combat.Wounds;

/// Breaks a sinking ship in two near amidships. Both halves are whole copies of her, each with the other part cut away; she herself is
/// not seen again until her next life.
[Order(130)]
public sealed class ShipWreckBreakup : Component
{
    const float BreakDelay = 0.4f,
        BreakSpread = 0.12f,
        BreakDepth = 0.3f;
    const float LeastHalfLength = 2;
    const float LongGone = -4; // deeper than this when first seen, she broke before anybody here looked

    static readonly string[] looks = ["Harrowdeep/Ship", "Harrowdeep/ShipSail", "Harrowdeep/Rope"];
    static readonly Property side = "_Side",
        tears = "_Damage",
        soot = "_Soot",
        jag = "_Jag";

    readonly List<MeshRenderer> hidden = [];
    SeenHull hull = null!;
    FxLibrary library = null!;
    WreckFounder? founder;
    bool isBroken;

    protected override void OnStart()
    {
        if (App.Headless || FxLibrary.Load() is not { shipWreck: not null } found || Get<ShipHullHealth>() is not { } own)
        {
            Enabled = false;
            return;
        }
        (library, hull) = (found, SeenHull.Of(own));
        ShipDesignVisual.Changed += OnModelChanged;
        if (!hull.IsSunk || Position.Y > LongGone)
            return;
        isBroken = true;
        Hide(Parts());
    }

    protected override void OnDestroy()
    {
        ShipDesignVisual.Changed -= OnModelChanged;
        StopRoutines();
    }

    /// A model that comes while she lies on the ground stays unseen as well.
    void OnModelChanged(ShipDesignVisual ship)
    {
        if (ship.Object == Object && hidden.Count > 0)
            Hide(Parts());
    }

    protected override void OnUpdate()
    {
        if (hull.IsSunk == isBroken)
            return;
        isBroken = hull.IsSunk;
        if (isBroken)
            StartRoutine(Break());
        else
            Restore();
    }

    /// She is back. What is left of her last life goes on sinking, on its own.
    void Restore()
    {
        StopRoutines();
        foreach (var part in hidden)
            if (part)
                part.IsForcedOff = false;
        hidden.Clear();
        ShipFade.Appear(Object);
        if (founder)
        {
            founder.Object.Hidden = founder.Object.IsHidden;
            founder.Object.BelongsTo = null;
        }
        founder = null;
    }

    IEnumerator<Wait> Break()
    {
        yield return Wait.For(BreakDelay);
        if (!hull.IsSunk || Parts() is not { Count: > 0 } parts)
            yield break;
        if (TowerFall.Begin(Object))
        {
            Hide(parts);
            yield break;
        }
        var ahead = new Vector3(Object.Forward.X, 0, Object.Forward.Z);
        ahead = ahead.LengthSquared() < 1e-4f ? Vector3.UnitZ : Vector3.Normalize(ahead);
        var box = Measure(parts);
        var (centre, halfLength) = (Object.ToWorld(box.Centre), Math.Max(LeastHalfLength, box.Size.Z / 2));
        var at = centre + ahead * (float.Lerp(-BreakSpread, BreakSpread, Random.Shared.NextSingle()) * halfLength);
        at.Y = OceanWaves.SampleHeight(at) - BreakDepth;
        var isTimber = ShipDamageVisuals.IsShip(Object);

        var wreck = new SceneObject("Wreck_" + Name.Replace("(Clone)", "", StringComparison.Ordinal).Trim()) { BelongsTo = Object };
        founder = wreck.Add<WreckFounder>();
        founder.Begin(library, Half("Wreck_Bow", 1), Half("Wreck_Stern", -1), halfLength, isTimber ? TimberOf(box) : null);
        Hide(parts);
        if (!Object.IsHidden)
            Burst(at, ahead, isTimber);

        (SceneObject, Material) Half(string name, int which)
        {
            var look = library.shipWreck!.Copy("M_" + name);
            look.Set(side, which);
            look.Set(jag, 0.9f);
            look.Set(tears, isTimber ? 0.85f : 0);
            look.Set(soot, isTimber ? 0.55f : 0);
            var half = new SceneObject(name, wreck) { Position = at, Rotation = Turn.Along(ahead) };
            foreach (var part in parts)
                Copy(part, half, look);
            return (half, look);
        }
    }

    static void Copy(MeshRenderer part, SceneObject half, Material look)
    {
        var copy = part.CopyTo(half);
        copy.Block = null;
        // Her ropes part at once.
        copy.Materials = [.. part.Materials.Select(m => m && m.Shader.Name == looks[^1] ? null : look)];
    }

    static void Burst(Vector3 at, Vector3 ahead, bool isTimber)
    {
        if (isTimber)
        {
            ExplosionFx.Play(ExplosionFx.Kind.Blast, at + Vector3.UnitY * 3, 2);
            ExplosionFx.Play(ExplosionFx.Kind.Burst, at + Vector3.UnitY * 2 + new Vector3(ahead.Z, 0, -ahead.X) * 1.5f, 2);
        }
        CameraShake.AddAt(at, 0.55f);
        Spouts.Throw(at, 2.4f);
        CombatAudio.Ensure().PlayImpact(0.55f, 1, at);
    }

    /// What is seen of her: hull, rig and sails, but neither wake nor smoke.
    List<MeshRenderer> Parts() =>
        [
            .. Object
                .AllBelow<MeshRenderer>()
                .Where(static part =>
                    part is { Enabled: true, Mesh: not null } && part.Materials.Any(static m => m && looks.Contains(m.Shader.Name))
                ),
        ];

    void Hide(List<MeshRenderer> parts)
    {
        foreach (var part in parts)
        {
            part.IsForcedOff = true;
            hidden.Add(part);
        }
    }

    /// Along the keel, in the ship's own space: on a diagonal course the world's box would be half as long again.
    Bounds Measure(List<MeshRenderer> parts)
    {
        Matrix4x4.Invert(Object.World, out var toShip);
        return parts.Aggregate(Bounds.None, (all, part) => all.With(part.Mesh!.Bounds.Transform(part.Object.World * toShip)));
    }

    /// Bulwarks and stern stand above her deck.
    WreckFounder.Timber TimberOf(Bounds whole)
    {
        if (!ShipHitLocator.TryGetDeckBounds(Object, out var deck))
            deck = whole with { Max = whole.Max with { Y = whole.Max.Y / 4 } };
        return new(deck.Min.Y + 0.75f * deck.Size.Y, 0.3f * deck.Size.X);
    }
}
