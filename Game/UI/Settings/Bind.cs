namespace Harrowdeep.UI.Settings;

/// What the player can do with a key. The names are stored in settings.
// csharpier-ignore-start
public enum Bind
{
    PanUp, PanDown, PanLeft, PanRight, ToTheShip, CycleTarget, StopShip, Fire, Attack, CancelAttack, Board, AmmoMenu, HarpoonMenu, ItemMenu,
    BonusMapMenu, BuffMenu, MaterialMenu, Repair, Captain, Shipyard, Foundry, SeaChart, Talk, Settings, Crew, Rank, Guild, Logbook, Quests, Equipment,
}
// csharpier-ignore-end
