using Harrowdeep.Combat;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Guilds;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Logbook;
using Harrowdeep.UI.Quests;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// All that the screen shows over the sea: made when a map stands, gone with it.
static class SeaHud
{
    /// In the order in which they are made. A part that has nothing to show on this map answers null.
    static readonly Func<Component?>[] parts =
    [
        SeaCommandPanel.Create,
        CombatHud.Create,
        ShipNameplates.Create,
        AdmiralFrame.Create,
        ChatHud.Create,
        QuestUi.Create,
        TavernUi.Create,
        CauldronWindow.Ensure,
        GuildWindow.Ensure,
        GuildIslandLabels.Create,
        BorderLabels.Create,
        SeaChart.Create,
        LogbookWindow.Ensure,
        BonusMapHud.Create,
        EventHud.Create,
        AdminPanel.Create,
        AdminButton.Create,
    ];

    /// Before the first scene, which may be the sea already.
    [StartUp(LoadType.BeforeFirstScene)]
    static void Listen()
    {
        if (App.Headless)
            return;
        MapRuntime.Stands += static map => Make(map.Object);
        MapRuntime.Stands += ZoneBanner.Arrive;
        SeaZoneTracker.Changed += ZoneBanner.Enter;
        CombatFxPool.BlowSeen += HitIndicator.Report;
        CombatFxPool.BlowSeen += static blow => FloatingCombatText.Ensure().ShowDamage(blow);
        CombatFxPool.WordSaid += static (at, text, colour, ship) => FloatingCombatText.Ensure().ShowLabel(at, text, colour, ship);
        ShipLoadout.DestinationWanted += SeaChart.PickDestination;
    }

    public static void Make(SceneObject sea)
    {
        foreach (var part in parts)
            part()?.Object.SetParent(sea);
    }
}
