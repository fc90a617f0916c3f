/*
 * Takes a captain's press from the client to the server and carries it out there. Use finds the
 * target or asks the sea chart for a region, Send calls the server or runs ServerUse directly, and
 * ServerUse picks the handler by the kind of entry. Consumables end in UseUp, which checks, acts,
 * spends and starts the cooldown in that order. Tell sends short labels back through FxClientRpc
 * for clients to draw.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The owner's wish to use a thing, and the server's answer. A refused use takes nothing and starts no cooldown.
public sealed partial class ShipLoadout
{
    /// <summary>
    /// UseUp lets this much of a cooldown go: with 0.03 s left the use passes, with 0.06 s it is
    /// refused.
    /// </summary>
    const float ReadyWithin = 0.05f; // seconds

    static readonly (float R, float G, float B)[] labelColours = [(0.55f, 1, 0.55f), (0.5f, 0.85f, 1), (1, 0.85f, 0.45f)];
    static readonly Colour frozen = new(0.6f, 0.92f, 1),
        work = new(0.75f, 1, 0.7f);

    /// What a label over a ship tells of.
    enum Told
    {
        /// <summary>
        /// These numbers travel as int in FxClientRpc. 0 to 2 are indexes into labelColours, so the
        /// two must keep the same order; Work lies just past its end and so gets the work colour.
        /// </summary>
        Gain = 0,
        Spirit = 1,
        Name = 2,
        Work = 3,
        Frozen = 20,
    }

    /// The sea chart answers with a region's number, or -1.
    public static event Action<Action<int>>? DestinationWanted;

    public void Use(int i)
    {
        if (i < 0 || i >= catalog.Length)
            return;
        // Without an active SeaWorld there is no region to ask for, and a compass is sent like
        // anything else.
        if (catalog[i].TeleportDelay > 0 && SeaWorld.Active)
            AskWhereTo(i);
        else
            Send(i, catalog[i].Target == ActionTarget.Ally ? FriendId : TargetId);
    }

    /// The sea chart asks, but only for a compass that turns. To learn that it doesn't is no use of it, and the server hears nothing.
    void AskWhereTo(int compass)
    {
        var name = catalog[compass].Name;
        if (CooldownLeft(compass) is > 0 and var left)
            Toast($"{name}: ready in {Math.Ceiling(left):0} s", false);
        else if (!Has(compass))
            Toast($"No {name} left", false);
        else
            DestinationWanted?.Invoke(region =>
            {
                // The answer may come long after the question, when this ship is already gone.
                if (region >= 0 && this)
                    UseTeleport(region);
            });
    }

    /// To a region by its number.
    public void UseTeleport(int region) => Send(LoadoutCatalog.TeleportCompass, (ulong)Math.Max(0, region));

    /// <summary>
    /// A client's spawned ship has to ask the server. The server itself, or a ship that isn't
    /// spawned, needs no call and goes straight on.
    /// </summary>
    void Send(int i, ulong target)
    {
        if (IsSpawned && !IsServer)
            UseServerRpc(i, target);
        else
            ServerUse(i, target);
    }

    ulong TargetId
    {
        get
        {
            if (Get<ShipTargeting>() is not { } targeting)
                return ShipHullHealth.Nobody;
            targeting.Refresh();
            return IdOf(targeting.Current);
        }
    }

    ulong FriendId => IdOf(Get<ShipTargeting>()?.Friend);

    /// <summary>
    /// A ship that isn't spawned is treated like no ship at all.
    /// </summary>
    static ulong IdOf(ShipHullHealth? ship) => ship && ship.IsSpawned ? ship.Net.Id : ShipHullHealth.Nobody;

    [ServerCall("use", 12, 24)]
    public partial void UseServerRpc(int i, ulong target);

    /// <summary>
    /// The index comes from a client, and ServerUse reads the catalog with it unchecked, so it has
    /// to pass IsEntry first.
    /// </summary>
    void OnUseServerRpc(in Caller caller, int i, ulong target)
    {
        if (!IsEntry(caller, "use", i))
            return;
        captain.OrNull()?.ServerActionCancelsLeave("used an item");
        ServerUse(i, target);
    }

    /// <summary>
    /// The first case that fits wins, so the order matters: locked ammunition must meet Locked
    /// before Ammo, or it would be loaded. For a sunk ship the last two cases do nothing and say
    /// nothing.
    /// </summary>
    void ServerUse(int i, ulong target)
    {
        var entry = catalog[i];
        // csharpier-ignore
        switch (entry)
        {
            case { Locked: true }:                          ServerNotice($"{entry.Name}: coming soon", false); break;
            case { Category: LoadoutCategory.Ammo }:        ServerSelectAmmo(i); break;
            case { Category: LoadoutCategory.Harpoon }:     ServerLoadHarpoon(i); break;
            case { Category: LoadoutCategory.Material }:    ServerNotice($"{entry.Name}: {Count(i)} in the hold", true); break;
            case { Category: LoadoutCategory.BonusMap }:    ServerBonusEnter(i); break;
            case { LionChest: true }:                       ServerOpenLionChest(i); break;
            case { Toggle: true }:                          if (hull is { IsSunk: false }) Switch(i, entry); break;
            default:                                        if (hull is { IsSunk: false }) UseUp(i, entry, target); break;
        }
    }

    /// On and off; its charges go with volleys and hits.
    void Switch(int i, LoadoutEntry entry)
    {
        if (ToggleOn(i))
        {
            // An end of 0 is past, so BuffActive turns false at once; nothing is taken from the
            // count here or when switching on.
            BuffEnd[i] = 0;
            ServerNotice($"{entry.Name} off", true);
        }
        else if (Has(i))
        {
            BuffEnd[i] = Now + Switched;
            Tell(hull!, Told.Name, $"{entry.Name} on");
        }
        else
            ServerNotice($"No {entry.Name} left", false);
    }

    /// <summary>
    /// Null from the chain below means that the thing has worked. An empty refusal stops the use
    /// just as a text does, but shows no notice, because the captain has been told elsewhere.
    /// </summary>
    void UseUp(int i, LoadoutEntry entry, ulong target)
    {
        // Act comes last because it does the deed itself: it must not run when the hold is empty
        // or the cooldown still runs.
        var refusal =
            !Has(i) ? $"No {entry.Name} left"
            : CooldownLeft(i) is > ReadyWithin and var left ? $"{entry.Name} ready in {left:0}s"
            : Act(i, entry, target);
        if (refusal != null)
        {
            if (refusal.Length > 0)
                ServerNotice(refusal, false);
            return;
        }
        // Reached only after Act has agreed, so nothing is spent, logged or cooled down for a
        // refused use.
        Spend(i);
        ItemCastClientRpc(i, target);
        captain.OrNull()?.ServerLog("used", $"-1x {entry.Name} was removed. Reason: Used.");
        StartCooldown(i, entry);
    }

    /// Things of one group rest together, each for as long as it needs.
    void StartCooldown(int i, LoadoutEntry entry)
    {
        CooldownEnd[i] = Now + entry.Cooldown;
        // An empty group means no group. Without this return, all entries without one would match
        // each other and rest together.
        if (entry.Group.Length == 0)
            return;
        // The others wait for the longer of the two cooldowns. After a thing of 10 s, one of 30 s
        // rests for 30 s and one of 5 s rests for 10 s.
        for (var j = 0; j < CooldownEnd.Count; j++)
            if (j != i && catalog[j].Group == entry.Group)
                CooldownEnd[j] = Now + Math.Max(entry.Cooldown, catalog[j].Cooldown);
    }

    /// A short word over a ship, for everyone who sees this one.
    void Tell(ShipHullHealth ship, Told what, string label) => FxClientRpc(ship.Net.Id, (int)what, label);

    [ClientCall]
    public partial void FxClientRpc(ulong ship, int kind, string? label);

    void OnFxClientRpc(ulong ship, int kind, string? label)
    {
        // The ship may be unknown to this client by the time the call arrives; then there is
        // nowhere to put a label.
        if (App.Headless || NetObject.Find(ship).OrNull() is not { } at)
            return;
        // Frozen is asked for first because 20 lies outside the array. Any other number outside
        // it, negative ones too, falls back to the work colour.
        var colour =
            kind == (int)Told.Frozen ? frozen
            : kind >= 0 && kind < labelColours.Length ? new Colour(labelColours[kind].R, labelColours[kind].G, labelColours[kind].B)
            : work;
        CombatFxPool.Ensure().SpawnLabel(at.Position + new Vector3(0, 9, 0), label ?? "", colour, 1.2f, at.Object);
    }
}
