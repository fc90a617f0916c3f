using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Catalogs;

/// The quests of Jolly Roger Day. Every captain has them while it lasts, and again some hours after he has done them.
public static class JollyQuests
{
    public readonly record struct JollyQuest(string Kind, string Name, string Description, int Target);

    public const long RepeatSeconds = 4 * 3600;
    public const int RewardKeys = 1,
        RewardPearls = 25;

    /// A captain's document has a slot for each, in this order.
    // csharpier-ignore
    public static readonly JollyQuest[] All =
    [
        new("ship_damage", "Freedom's Wake",  "Deal damage to Freedom or Freedom II", 25_000),
        new("wreck",       "Salvage Rights",  "Harpoon shipwrecks",                        3),
    ];

    /// Unix seconds; 0 when it was never done. What was done far in the future was done under a wrong clock, and bars nobody.
    public static long OpenAt(ProfileData p, int quest, long now) =>
        At(p.jrDoneAt, quest) is > 0 and var done && done - now < RepeatSeconds ? done + RepeatSeconds : 0;

    public static int Progress(ProfileData p, int quest) => At(p.jrProgress, quest);

    /// Older documents have fewer slots, or none.
    public static T At<T>(T[]? slots, int quest)
        where T : struct => slots != null && quest < slots.Length ? slots[quest] : default;
}
