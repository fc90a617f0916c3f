/*
 * Upgrades a stored captain in place by running, in order, the steps that lie between its version
 * and the current one. Apply is the way in; an entry of the steps array may count on the ones
 * before it having run. FillUp and Remove serve several steps. The steps read the catalogues as
 * they are now, so changing a catalogue can also change what an old captain gets.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Net.Profiles;

/// Brings a stored captain of any age up to the current version, a step a version.
public static class ProfileMigrations
{
    /// <summary>
    /// Ten steps make 11. A new step goes at the end: moving or removing one would change which
    /// step a stored version number leads to.
    /// </summary>
    public static int Current => steps.Length + 1;

    /// The first of these leads from version 1 to 2.
    static readonly Action<ProfileData>[] steps =
    [
        GiveFirstShip,
        KeepEventDesignsOnly,
        p => p.eliteLevel = EconomyCatalog.EliteLevelOf(p.elitePoints),
        FitDecksIntoBerths,
        ReplaceOldAmmunition,
        GiveActionItems,
        p => Remove(p, "repair_kit", "oak_planks", "sailcloth"),
        GiveLightAndCompass,
        MoveQuestToList,
        GiveCopperHarpoons,
    ];

    public static void Apply(ProfileData? profile)
    {
        if (profile == null)
            return;
        // A version below 1 counts as 1, and one at or above Current is left alone. A captain of
        // version 9 gets steps[8] and steps[9] and ends at 11.
        for (var version = Math.Max(profile.version, 1); version < Current; version++)
        {
            steps[version - 1](profile);
            profile.version = version + 1;
        }
    }

    static void GiveFirstShip(ProfileData p)
    {
        FillUp(p, item => item is { Category: LoadoutCategory.Ammo, Unlimited: false } && item.Index >= LoadoutCatalog.Hollow);
        if (p.cannons.Count == 0)
            p.cannons.Add(StarterProfile.FirstBattery());
        if (string.IsNullOrEmpty(p.activeDesign))
            p.activeDesign = DesignCatalog.Default;
        if (!p.designs.Contains(DesignCatalog.Default))
            p.designs.Add(DesignCatalog.Default);
        p.level = EconomyCatalog.LevelOf(p.xp);
        p.eliteLevel = EconomyCatalog.EliteLevelOf(p.elitePoints);
    }

    /// Elite designs are earned by elite level since then, no longer bought.
    static void KeepEventDesignsOnly(ProfileData p)
    {
        // Renaming goes first, so that an old and a new id fall together under Distinct and the
        // catalogue is asked for the new one. Ownership is judged last, once the list is reduced.
        p.activeDesign = Renamed(p.activeDesign);
        p.designs = [.. p.designs.Select(Renamed).Distinct().Where(id => DesignCatalog.Find(id)?.Kind == DesignKind.Event)];
        if (!DesignCatalog.Owned(p, p.activeDesign))
            p.activeDesign = DesignCatalog.Default;
    }

    // csharpier-ignore
    static string Renamed(string design) => design switch
    {
        "elite_spike14"       => "elite_14",
        "elite_spike17"       => "elite_17",
        "elite_spike20"       => "elite_20",
        "elite_redredemption" => "elite_26",
        _                     => design,
    };

    static void FitDecksIntoBerths(ProfileData p)
    {
        // Elite decks take room first and gold ones get the rest: if MaxDecks were 5, 4 elite and
        // 3 gold would become 4 and 1.
        p.eliteDecks = Math.Clamp(p.eliteDecks, 0, EconomyCatalog.MaxDecks);
        p.goldDecks = Math.Clamp(p.goldDecks, 0, EconomyCatalog.MaxDecks - p.eliteDecks);
        EconomyCatalog.TrimEquipped(p);
    }

    static void ReplaceOldAmmunition(ProfileData p)
    {
        // Removal comes before filling up, because FillUp passes over what the captain still has.
        Remove(
            p,
            "round_shot",
            "chain_shot",
            "grape_shot",
            "heated_shot",
            "stone_shot",
            "splinter_shot",
            "hollow_shot",
            "explosive_shot",
            "shrapnel_shot",
            "ice_shot",
            "skull_shot"
        );
        FillUp(p, item => item is { Category: LoadoutCategory.Ammo, Retired: false });
    }

    static void GiveActionItems(ProfileData p) => FillUp(p, item => item.Index >= LoadoutCatalog.FirstAction && !item.Retired);

    static void GiveLightAndCompass(ProfileData p)
    {
        FillUp(p, item => item.Id == "tortuga_light");
        FillUp(p, item => item.Id == "teleport_compass");
    }

    static void MoveQuestToList(ProfileData p)
    {
        p.level = Math.Clamp(p.level, 1, 6);
        var isDone = p.questsDone.Split(',').Contains(p.questId);
        if (!isDone && !p.quests.Exists(open => open.id == p.questId) && QuestCatalog.Get(p.questId) is { } quest)
        {
            // The old counter was a single number, so it goes to the first objective, capped at
            // its count: 12 of 10 becomes 10. Other objectives start at zero.
            var progress = new int[quest.objectives.Length];
            if (progress.Length > 0)
                progress[0] = Math.Min(p.questProgress, quest.objectives[0].count);
            p.quests.Add(
                new QuestActive
                {
                    id = quest.id,
                    progress = progress,
                    accepted = Clock.SettledUnix,
                }
            );
        }
        p.questId = "";
        p.questProgress = 0;
    }

    /// <summary>
    /// Raises a partial stock too, unlike FillUp: 50 becomes 200, while 350 stays.
    /// </summary>
    static void GiveCopperHarpoons(ProfileData p) => p.SetCount("harpoon_copper", Math.Max(p.Count("harpoon_copper"), 200));

    /// Everything of this sort that a new captain starts with and this one has none of.
    static void FillUp(ProfileData p, Predicate<LoadoutEntry> isMeant)
    {
        foreach (var item in LoadoutCatalog.All)
            if (item.StartCount > 0 && isMeant(item) && p.Count(item.Id) == 0)
                p.SetCount(item.Id, item.StartCount);
    }

    static void Remove(ProfileData p, params string[] ids)
    {
        p.hold.RemoveAll(stack => ids.Contains(stack.id));
        p.storage.RemoveAll(stack => ids.Contains(stack.id));
    }
}
