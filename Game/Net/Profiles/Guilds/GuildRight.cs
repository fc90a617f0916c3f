namespace Harrowdeep.Net.Profiles;

/// What a rank of a guild may do; its leader may do all of it.
// csharpier-ignore-start
[Flags]
public enum GuildRight
{
    None         = 0,
    EditInfo     = 1,       // description, message of the day, open or closed
    Applications = 2,
    Kick         = 4,       // members only
    Announce     = 8,
    Payout       = 16,
    ManageRanks  = 32,      // between member and officer
    BuildTowers  = 64,      // who shows no switch for it sends it back as it was
    All          = 127,
}
// csharpier-ignore-end
