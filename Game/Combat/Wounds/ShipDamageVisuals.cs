using Harrowdeep.Combat.Fx;
using Harrowdeep.Npc;
using Harrowdeep.Ships;

namespace Harrowdeep.Combat.Wounds;

/// Makes a ship look as hurt as she is: torn and burning cloth, charred planks, fires, a broken hull, falling masts.
/// All of it follows from values that everybody has, so everybody sees the same.
[Order(120)]
public sealed class ShipDamageVisuals : Component
{
    const string Destroyed = "_destroyed";
    const float Worsening = 0.6f,
        Foundering = 0.22f; // tears a second
    const float Respawned = 0.25f; // so much more hull at once is another life
    const float SinkingSoot = 0.3f;
    const float BurnsOn = 0.5f; // seconds sunk; then she breaks, and her wreck burns instead
    const float FirstMast = 0.4f,
        MastsFall = 3.2f;
    const float Hit = 0.01f; // hull points
    const float UsualLength = 22,
        AboveDeck = 0.4f;

    /// Where her deck burns, as shares of its breadth and length from the middle; the first seats are lit first.
    static readonly (PackFire.Size Size, float Aside, float Ahead, float Scale)[] seats =
    [
        (PackFire.Size.Medium, -0.18f, 0.28f, 1.5f),
        (PackFire.Size.Big, 0.12f, -0.05f, 1.2f),
        (PackFire.Size.Medium, -0.08f, -0.32f, 1.4f),
    ];

    static readonly Property tears = "_Damage",
        burn = "_Burn",
        soot = "_Soot",
        topple = "_Topple";

    SeenHull hull = null!;
    FxLibrary library = null!;
    Renderer[] cloth = [],
        timber = [],
        rig = [];
    (SceneObject Whole, SceneObject Broken)[] pairs = [];
    ClothFire? fire;
    SceneObject[] fires = [];
    float lastHull = -1,
        lastHp = -1,
        sunkFor,
        fall;
    bool wasSunk;

    /// How torn she looks now; it follows her hull at a limited rate.
    public float Shown { get; private set; }

    /// Her hull is the broken one.
    public bool IsBroken { get; private set; }

    /// Some trace of wounds is on her cloth or planks.
    public bool IsMarked { get; private set; }

    protected override void OnStart()
    {
        if (App.Headless || FxLibrary.Load() is not { sailDamage: not null } found || Get<ShipHullHealth>() is not { } own)
        {
            Enabled = false;
            return;
        }
        (library, hull) = (found, SeenHull.Of(own));
        ShipDesignVisual.Changed += OnModelChanged;
        Collect();
    }

    protected override void OnDestroy() => ShipDesignVisual.Changed -= OnModelChanged;

    void OnModelChanged(ShipDesignVisual ship)
    {
        if (ship.Object == Object)
            Rebind();
    }

    /// She wears another model: all that was found on the old one is looked for anew.
    public void Rebind()
    {
        if (!hull)
            return;
        fire?.Place.Destroy();
        fire = null;
        foreach (var seat in fires)
            seat.Destroy();
        fires = [];
        IsBroken = IsMarked = false;
        Collect();
    }

    void Collect()
    {
        var parts = Object.AllBelow<MeshRenderer>(withInactive: true).ToArray();
        cloth = Those(burn);
        timber = [.. Those(soot).Except(cloth)];
        rig = Those(topple);
        pairs =
        [
            .. from broken in Object.Tree(withInactive: true)
            where broken.Name.EndsWith(Destroyed, StringComparison.Ordinal)
            let whole = broken.Parent!.Find(broken.Name[..^Destroyed.Length])
            where whole
            select (whole, broken),
        ];

        Renderer[] Those(Property that) => [.. parts.Where(part => part.Materials.Any(m => m && m.Has(that)))];
    }

    protected override void OnLateUpdate()
    {
        if (!IsShip(Object))
            return;
        TearWhenHit();
        var left = hull.Normalized;
        if (lastHull < 0)
            Shown = hull.IsSunk ? 1 : Harm.Tears(left);
        if (hull.IsSunk)
            sunkFor += Clock.Delta;
        else if (wasSunk || left > lastHull + Respawned && lastHull >= 0)
            Reset();
        wasSunk = hull.IsSunk;
        lastHull = left;

        var (wanted, rate) = hull.IsSunk ? (1, Foundering) : (Harm.Tears(left), Worsening);
        Shown += Math.Clamp(wanted - Shown, -rate * Clock.Delta, rate * Clock.Delta);
        if (hull.IsSunk || left < Harm.Broken)
            Break(true);
        else if (left >= Harm.Mended)
            Break(false);
        if (Shown > 0.005f || left < Harm.Torn || hull.IsSunk)
            Mark(left);
        else if (IsMarked)
            Unmark();
    }

    void Mark(float left)
    {
        IsMarked = true;
        var fierce = hull.IsSunk ? 1 : Harm.Fire(left);
        var black = Harm.Share(Harm.Soot(left) + (hull.IsSunk ? SinkingSoot : 0));
        var flicker = 0.75f + 0.25f * MathF.Sin((float)(Clock.Time * 9 % Math.Tau));
        if (hull.IsSunk)
        {
            var share = Harm.Share((sunkFor - FirstMast) / MastsFall);
            fall = share * share * (3 - 2 * share);
        }
        Paint(Shown, fierce * flicker, Harm.Share(1.2f * Shown), black);
        Light(
            !hull.IsSunk ? Harm.Fires(fierce)
            : sunkFor < BurnsOn ? seats.Length
            : 0
        );
        if (fierce <= 0)
            return;
        fire ??= new ClothFire(Object, library);
        if (!hull.IsSunk)
            fire.Burn(22 + 48 * fierce, 4 + 14 * fierce, fierce * fierce);
        else if (sunkFor < BurnsOn)
            fire.Burn(90, 30, 1);
    }

    void Paint(float torn, float burning, float smoky, float black)
    {
        foreach (var part in cloth)
        {
            part.OwnBlock.Set(tears, torn);
            part.OwnBlock.Set(burn, burning);
            part.OwnBlock.Set(soot, smoky);
        }
        foreach (var part in timber)
            part.OwnBlock.Set(soot, black);
        foreach (var part in rig)
            part.OwnBlock.Set(topple, fall);
    }

    /// So many seats of fire burn on her deck.
    void Light(int count)
    {
        if (count > 0 && fires.Length == 0)
            fires = LaySeats();
        for (var i = 0; i < fires.Length; i++)
        {
            if (fires[i].Active == i < count)
                continue;
            fires[i].Active = i < count;
            // It begins small again, not with the flames of last time.
            foreach (var layer in fires[i].AllBelow<ParticleSystem>())
                layer.Clear();
        }
    }

    SceneObject[] LaySeats()
    {
        if (!ShipHitLocator.TryGetDeckBounds(Object, out var deck))
            return [];
        var size = Math.Clamp(deck.Size.Z / UsualLength, 0.8f, 1.7f);
        var laid = new List<SceneObject>();
        foreach (var seat in seats)
        {
            var at = new Vector3(
                deck.Centre.X + seat.Aside * deck.Size.X,
                deck.Max.Y + AboveDeck,
                deck.Centre.Z + seat.Ahead * deck.Size.Z
            );
            if (PackFire.Spawn(seat.Size, Object, at, seat.Scale * size) is not { } fire)
                continue;
            fire.Active = false;
            laid.Add(fire);
        }
        return [.. laid];
    }

    void Unmark()
    {
        Light(0);
        IsMarked = false;
        fall = 0;
        Paint(0, 0, 0, 0);
    }

    /// Another life, or so great a repair that nothing of the old wounds is left.
    void Reset()
    {
        Break(false);
        fire?.Clear();
        Shown = sunkFor = 0;
        Unmark();
    }

    void Break(bool on)
    {
        if (on == IsBroken)
            return;
        IsBroken = on;
        foreach (var (whole, broken) in pairs)
            (whole.Active, broken.Active) = (!on, on);
    }

    /// Every hit tears canvas off, however whole she is.
    void TearWhenHit()
    {
        if (lastHp >= 0 && hull.Hp < lastHp - Hit && !Object.IsHidden)
        {
            fire ??= new ClothFire(Object, library);
            fire.Tear(Random.Shared.Next(6, 13));
        }
        lastHp = hull.Hp;
    }

    /// Beasts and towers of stone neither tear nor burn.
    internal static bool IsShip(SceneObject one) => one.Get<NpcIdentity>()?.Type is not ({ creature: true } or { structure: true });
}
