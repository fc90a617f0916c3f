/*
 * Looks four times a second at which buffs run on a ship and sums them up as one flag for each
 * family. OnUpdate clears the flags, Look sets them item by item and casts a greeting when a buff
 * begins, and Show then starts or stops the family's aura. Show has to wait until the whole item
 * loop is done, because several items share a family.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat.Magic;

/// Shows on a ship which kinds of buff run on her, and greets each new one.
public sealed class ItemAuras : Component
{
    const double LookEvery = 0.25,
        Quiet = 3; // what ran before the captain came was greeted long ago

    readonly Dictionary<ItemFamily, ParticleSystem> auras = [];
    readonly bool[] ran = new bool[LoadoutCatalog.All.Length];
    readonly bool[] active = new bool[Enum.GetValues<ItemFamily>().Length];
    ShipLoadout loadout = null!;
    ShipHullHealth? hull;
    double nextLook,
        since;

    protected override void OnStart()
    {
        if (!ItemFx.Available || Get<ShipLoadout>() is not { } own)
        {
            Enabled = false;
            return;
        }
        (loadout, hull, since) = (own, Get<ShipHullHealth>(), Clock.Time);
    }

    protected override void OnUpdate()
    {
        if (Clock.Time < nextLook)
            return;
        nextLook = Clock.Time + LookEvery;
        Array.Clear(active);
        for (var i = 0; i < ran.Length; i++)
        {
            if (ItemFamilies.Of(i) is not ItemFamily.None and var family)
                Look(i, family);
        }
        // Leans on the enum's order from Damage to Banner. Time is passed over because no
        // aura_Time row exists, and First in Show would throw on the empty result.
        for (var family = ItemFamily.Damage; family <= ItemFamily.Banner; family++)
            if (family != ItemFamily.Time)
                Show(family, active[(int)family]);
    }

    void Look(int item, ItemFamily family)
    {
        // A sunk ship counts as running nothing, so her auras stop; a ship without a hull
        // component counts as afloat.
        var runs = hull is not { IsSunk: true } && loadout.BuffActive(item);
        if (runs && !ran[item] && Clock.Time > since + Quiet)
            ItemFx.Ensure().Cast(Object, item);
        // Stored even when the greeting was held back, so a buff that already ran in the first 3
        // seconds is not greeted late.
        ran[item] = runs;
        active[(int)family] |= runs;
    }

    void Show(ItemFamily family, bool on)
    {
        if (!auras.TryGetValue(family, out var aura))
        {
            if (!on)
                return;
            auras[family] = aura = MagicLayers.Of("aura_" + family).First().Build(Object);
        }
        if (on && !aura.IsPlaying)
            aura.Play();
        else if (!on && aura.IsPlaying)
            aura.Stop();
    }
}
