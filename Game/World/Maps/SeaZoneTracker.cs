namespace Harrowdeep.World.Maps;

/// Follows which region of the joined sea the player is in: colours and light change with it.
public sealed partial class SeaZoneTracker : Component
{
    /// A ship must be this far from its region's centre before the next region takes over.
    const float LeaveAt = 612;
    const float BlendPerSecond = 0.25f;

    SeaWorld.Region? shown;
    MapDefinition? from,
        to;
    float blend = 1;
    bool wasBonus;

    public static SeaWorld.Region? Current { get; private set; }
    public static event Action<SeaWorld.Region>? Changed;

    /// Colours and light are still on their way from the last region's to this one's.
    public static bool IsChanging { get; private set; }

    protected override void OnCreate() => baseline ??= Lighting.Now();

    protected override void OnDestroy()
    {
        if (Current != shown)
            return;
        Current = null;
        MapIsolation.HideBounds();
    }

    protected override void OnUpdate()
    {
        if (MapRuntime.LocalShip().OrNull() is not { } ship || SeaWorld.ZoneAt(ship.Position) is not { } region)
            return;
        if (region != shown && !IsStillIn(shown, ship.Position))
            Enter(region);
        IsChanging = blend < 1;
        if (blend >= 1 || from == null || to == null)
            return;
        blend = Math.Min(1, blend + BlendPerSecond * Clock.Delta);
        Blend(from, to, blend);
    }

    static bool IsStillIn(SeaWorld.Region? region, Vector3 at) =>
        region != null && Math.Max(MathF.Abs(at.X - region.offset.X), MathF.Abs(at.Z - region.offset.Z)) < LeaveAt;

    void Enter(SeaWorld.Region region)
    {
        var isFirst = shown == null;
        (from, to) = (shown?.def ?? region.def, region.def);
        (shown, Current) = (region, region);
        SeaFloor.Show(region.def, region.offset);
        MapAmbientFxEmitter.SwitchTo(region.def.ambientFx);
        Guard.Raise(Changed, region);
        Log.Info($"Entered {region.Label} (seamless){(region.pve ? " PvE" : "")}");
        blend = isFirst ? 1 : 0;
        if (isFirst)
        {
            if (region.def.overrideWater)
                MapRuntime.ApplyWater(region.def);
            if (region.def.overrideLighting)
                MapRuntime.ApplyLighting(region.def);
        }
        // An arena is another place, not the next water: no slow change.
        else if (region.bonus || wasBonus)
            Blend(from, to, blend = 1);
        wasBonus = region.bonus;
    }

    static void Blend(MapDefinition from, MapDefinition to, float share)
    {
        MapRuntime.PaintWater(
            Colour.Lerp(from.deepColor, to.deepColor, share),
            Colour.Lerp(from.shallowColor, to.shallowColor, share),
            Colour.Lerp(from.horizonColor, to.horizonColor, share),
            Colour.Lerp(from.sandColor, to.sandColor, share)
        );
        Lighting.Mix(Lighting.Of(from), Lighting.Of(to), share).Apply();
    }
}
