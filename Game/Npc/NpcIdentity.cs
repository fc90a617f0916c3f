using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Events;
using Harrowdeep.Ships;

namespace Harrowdeep.Npc;

/// Which kind a ship of the sea's own is. Her name tells it to every peer, and each dresses her accordingly.
public sealed partial class NpcIdentity : NetComponent
{
    const string EventPrefix = "event_";

    // A wreck is full of water and hangs by what is left of her.
    const float WreckDepth = -1.1f,
        WreckTrim = -6,
        WreckList = 13;

    string applied = "";

    [NetValue(MaxBytes = 61)]
    public partial string ServerName { get; private set; } = "";

    /// Harpoons hurt her, and guns don't. A creature that sails in an event's fleet is fought like its ships.
    [NetValue]
    public partial bool IsMonster { get; private set; }

    /// On the server what the spawner gave, which may be tuned; elsewhere the catalog's. None for ships of single maps.
    public NpcType? Type { get; private set; }

    protected override void OnSpawn()
    {
        Apply(ServerName);
        if (Type is not { structure: true })
            ShipFade.Appear(Object);
    }

    /// A sunk one has gone to pieces before.
    protected override void OnDespawn()
    {
        if (Type is not { structure: true } && Get<ShipHullHealth>() is { IsSunk: false })
            ShipFade.Vanish(Object);
    }

    void OnServerNameChanged(string old, string now) => Apply(now);

    public void ServerSetup(NpcType kind, string objectName)
    {
        Type = kind;
        IsMonster = kind.creature;
        Object.Name = objectName;
        ServerName = objectName;
    }

    /// Other numbers for the same kind, from the next use on.
    public void ServerRetune(NpcType kind)
    {
        Type = kind;
        IsMonster = kind.creature;
    }

    void Apply(string objectName)
    {
        if (objectName.Length == 0 || objectName == applied)
            return;
        applied = Object.Name = objectName;
        if (!IsServer || Type == null)
            Type = NpcCatalog.FromName(objectName);
        if (Type is not { visual.Length: > 0 } kind)
            return;
        if (kind.structure)
        {
            foreach (var buoyancy in Object.AllBelow<ShipBuoyancy>(true))
                buoyancy.Enabled = false;
        }
        if (kind.wreck && Get<ShipBuoyancy>() is { } wreck)
            (wreck.waterlineOffset, wreck.trim, wreck.list) = (WreckDepth, WreckTrim, WreckList);
        if (!App.Headless)
            Object.GetOrAdd<ShipWakeMeshes>().SetCreature(kind is { creature: true, wreck: false });
        if (ModelOf(kind) is not { } model)
            return;
        foreach (var child in Object.Children)
            if (child.Name.StartsWith("Visual", StringComparison.Ordinal))
                child.Active = false;
        var scale = kind.Design is { } design ? ShipDesignVisual.SizeScale(design, model) : 1;
        var visual = "Visual_Npc_" + kind.visual.Replace(':', '_');
        ShipDesignVisual.Wear(Object, visual, model, scale);
        if (App.Headless || Object.FindBelow(visual) is not { } look)
            return;
        if (kind.creature)
            look.GetOrAdd<CreatureMotion>();
        else if (kind.structure)
            look.GetOrAdd<TowerDamageVisual>();
        else if (kind.visual.StartsWith(EventPrefix, StringComparison.Ordinal))
            look.GetOrAdd<EventShipMotion>();
        Get<ShipDamageVisuals>()?.Rebind();
        if (kind.burningSails)
            BurningSails.Attach(Object);
    }

    static Model? ModelOf(NpcType kind) =>
        kind.Design is { } design ? ShipDesignVisual.ModelOf(design) : GameContent.Load<Model>("Npc/Visual_" + kind.visual);
}
