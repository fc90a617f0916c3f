namespace Harrowdeep.UI;

/// What lies over what on the screen, from the sea upwards.
public static class Layers
{
    // Drawn where things of the sea are.
    // csharpier-ignore-start
    public const int Lightning     = 1;
    public const int QuestSigns    = 4;
    public const int Plates        = 5;     // names of ships, gates and houses
    public const int AdmiralPlate  = 6;     // and what is said at a berth
    public const int Teleport      = 7;
    public const int HitArcs       = 40;
    public const int LeaveButtons  = 60;
    public const int DamageNumbers = 90;

    // What stands at the screen's edges.
    public const int Chat          = 98;
    public const int QuestTracker  = 99;    // the command bar's menus and hints open over these two
    public const int Events        = 99;
    public const int Hud           = 100;
    public const int BonusMap      = 108;
    public const int RegionCard    = 109;

    // Windows: the later one opened closes what would cover it.
    public const int SeaChart      = 110;
    public const int TouchMenu     = 118;
    public const int CaptainStrip  = 119;
    public const int Ledger        = 120;
    public const int Window        = 121;
    public const int Book          = 122;   // quests, logbook, guild
    public const int LedgerEffects = 125;
    public const int Sunk          = 125;
    public const int Poster        = 130;
    public const int Tavern        = 130;
    public const int Cauldron      = 140;

    // Whatever comes between the captain and the sea.
    public const int Crossing      = 200;
    public const int Reconnect     = 210;
    public const int PhoneUpdate   = 300;
    public const int Content       = 400;
    public const int Settings      = 900;
    public const int BonusCrossing = 900;
    public const int Intro         = 1500;
    public const int Updater       = 2000;

    // The front end has no sea below it.
    public const int FrontEnd      = 40;
    public const int Login         = 50;
    // csharpier-ignore-end
}
