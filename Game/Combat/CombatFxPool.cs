using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat;

/// Whatever wants a number, a word or a spark over a ship asks here; what it means for this player is settled here.
public sealed class CombatFxPool : Component
{
    const float OwnBlowWithin = 30; // metres between a shot's source and the captain's ship

    static readonly Colour glow = new(2.6f, 1.9f, 0.7f);
    static CombatFxPool? instance;

    ParticleSystem? sparks;

    /// The screen writes it over the ship.
    public static event Action<SeenBlow>? BlowSeen;
    public static event Action<Vector3, string, Colour, SceneObject?>? WordSaid;

    public static CombatFxPool Ensure()
    {
        if (instance)
            return instance;
        var place = new SceneObject("CombatFxPool");
        instance = place.Add<CombatFxPool>();
        instance.Warm();
        return instance;
    }

    void Warm()
    {
        if (FxLibrary.Load() is not { } library)
            return;
        sparks = FxBuilder.Make(Object, "Sparks", library.ember, inWorld: true);
        sparks.StartSpeed = 0;
        sparks.StartColour = glow;
        FxBuilder.FadeOut(sparks, Colour.White, Colour.White, 0.05f);
    }

    /// The small glow of a plain hit.
    public void SpawnSpark(Vector3 at, float scale, float life)
    {
        if (!sparks)
            return;
        sparks.Object.Position = at;
        sparks.StartSize = scale;
        sparks.Life = life;
        sparks.Emit(1);
    }

    /// `source` is where the hit came from, when anybody knows.
    public void SpawnDamageText(Vector3 at, float dealt, float life, SceneObject? follow, Vector3? source = null)
    {
        var isTaken = IsLocalPlayer(follow);
        var isOwnBlow =
            !isTaken && source is { } from && ShipLoadout.Local && Vector3.Distance(from, ShipLoadout.Local.Position) < OwnBlowWithin;
        var item = isTaken || isOwnBlow ? ShipLoadout.Local.OrNull()?.ActiveCombatItem(isOwnBlow) ?? -1 : -1;
        BlowSeen?.Invoke(new SeenBlow(at, dealt, follow, isTaken, item < 0 ? null : LoadoutCatalog.All[item].Icon, source));
    }

    public void SpawnLabel(Vector3 at, string text, Colour colour, float life, SceneObject? follow) =>
        WordSaid?.Invoke(at, text, colour, follow);

    static bool IsLocalPlayer(SceneObject? ship) => ship && ship.GetAbove<NetObject>() is { IsLocalPlayer: true };
}
