using Harrowdeep.Combat.Fx;
using Harrowdeep.Npc;

namespace Harrowdeep.Combat.Wounds;

/// A hull as the eye has it. The sea server's figures are ahead of the balls in the air: what these did is seen when they land, and so are
/// rockets, mines and harpoons. All else is seen at once.
[Order(110)]
public sealed class SeenHull : Component
{
    readonly List<float> awaited = []; // what rockets, mines and harpoons on their way have done
    ShipHullHealth hull = null!;
    bool hasToBeHeard;

    public float Hp { get; private set; }
    public float Vp { get; private set; }
    public float Normalized => hull.MaxHp <= 0.01f ? 0 : Math.Clamp(Hp / hull.MaxHp, 0, 1);
    public bool IsSunk { get; private set; }

    /// Null for what has no hull, as ships in pictures.
    public static SeenHull? On(SceneObject ship) => ship.GetAbove<ShipHullHealth>() is { } hull ? Of(hull) : null;

    public static SeenHull Of(ShipHullHealth hull) => hull.Object.GetOrAdd<SeenHull>();

    protected override void OnCreate()
    {
        hull = Get<ShipHullHealth>()!;
        (Hp, Vp, IsSunk) = (hull.Hp, hull.Vp, hull.IsSunk);
    }

    protected override void OnLateUpdate()
    {
        var isBehind = Hp > hull.Hp || Vp > hull.Vp || hull.IsSunk && !IsSunk;
        var due = isBehind ? NavalFx.DueOn(Object) + awaited.Sum() : 0;
        Hp = Math.Clamp(Hp, hull.Hp, hull.Hp + due);
        Vp = Math.Clamp(Vp, hull.Vp, hull.Vp + due);
        IsSunk = hull.IsSunk && (IsSunk || due <= 0);
        if (!hasToBeHeard || !IsSunk)
            return;
        hasToBeHeard = false;
        // A tower comes down where it stood, and sounds like it: see `TowerFall`.
        if (!Object.IsHidden && Get<NpcIdentity>()?.Type is not { structure: true })
            CombatAudio.Ensure().PlaySink(Position);
    }

    /// Something other than a ball is on its way to her, and has done that damage.
    public void Await(float dealt) => awaited.Add(dealt);

    /// It has hit.
    public void Take(float dealt) => awaited.Remove(dealt);

    /// She goes down with a sound, as soon as she is seen to.
    public void HearSinking() => hasToBeHeard = true;
}
