namespace Harrowdeep.Content;

/// The signs that sails and flags bear: first those named like their icons, then the patterns that cover a whole sail.
// csharpier-ignore-start
enum Emblem
{
    None,
    Anchor, CurledTentacle, SkullCrossedBones, ShipWheel, Seagull, Compass, Turtle, Sun,
    Dolphin, Moon, Lion, Raven, WolfHead, Crown, EagleEmblem, Trident,
    Rose, SpermWhale, QueenCrown, ShakingHands, Bat, PumpkinLantern, PirateSkull, DoubleDragon,
    DragonHead, Snowflake, PeaceDove, TemplarShield, Octopus, TrophyCup, Haunting,
    BullHorns, BattleAxe, Ghost, CrownedSkull, WaspSting, Rat, FleurDeLys, CrossedSabres, Crab, Flame,
    Stripes, Bars, Border, Cross, Chevrons, Rays, Web, Scales,
}
// csharpier-ignore-end
