/*
 * Lists the regions and the NPC ships of a chosen one, with a foot that sends out more ships. The
 * choice lives in map, kind and count, which the rows, the foot's buttons and Spawn share. A press
 * on a region or a choice button changes one of them and calls Tell, which leads back to TellMaps
 * and ShowChoices, so list and captions stay in step. Orders leave as command lines, through a
 * row's AdminOrder or straight through Command.
 */
using Harrowdeep.Operations;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Admin;

/// The sea's regions, and the ships without a captain in one of them.
public sealed partial class AdminPanel
{
    /// <summary>
    /// Ships are sorted by kind and name before the cut, so those past the 80th in that order get
    /// no row.
    /// </summary>
    const int MostShips = 80;
    /// <summary>
    /// Names the headline above the ships and is also what ChooseMap scrolls to, so both must use
    /// the same word.
    /// </summary>
    const string Ships = "Ships";

    static readonly int[] counts = [1, 2, 5];

    /// <summary>
    /// Empty until a snapshot with at least one region has been told or a region is chosen.
    /// </summary>
    string map = "";
    /// <summary>
    /// Both only count presses and are wrapped when read, so the list of types may change its
    /// length between snapshots.
    /// </summary>
    int kind,
        count;
    Label kindCaption = null!,
        mapCaption = null!,
        countCaption = null!;

    /// The region whose ships are shown.
    internal string Map => map;

    /// The ships that the sea sends out by itself.
    internal string[] Types =>
        [
            .. (sea?.npcs ?? [])
                .Where(static npc => npc.kind is "roster" or "rare")
                .Select(static npc => npc.type)
                .Distinct()
                .Order(StringComparer.Ordinal),
        ];

    void TellMaps(OpsSnapshot sea)
    {
        if (map.Length == 0 && sea.maps.Count > 0)
            map = sea.maps[0].code;
        foreach (var region in sea.maps)
        {
            var isChosen = region.code == map;
            var mark = isChosen ? "   ◄" : "";
            var row = List.Row(
                "Map_" + region.code,
                Say(
                    $"{region.code} {L10n.T(region.name)}{mark}   captains {region.players} · NPC ships {region.npcs} · rare/boss {region.bosses} · event {region.eventNpcs} · glitters {region.glitters}"
                ),
                isChosen ? Gold : Cream
            );
            row.Choose(isChosen, () => ChooseMap(region.code));
        }
        List.Headline(Ships, Say($"NPC ships in {map} (tap the map button below to change)"));
        var here = sea.npcs.Where(npc => npc.map == map && !npc.sunk).OrderBy(static npc => npc.kind).ThenBy(static npc => npc.name);
        foreach (var npc in here.Take(MostShips))
            List.Row(
                "Npc_" + npc.id,
                Say(
                    $"#{npc.id}  {L10n.T(npc.name)}  ·  {L10n.T(npc.kind)}  ·  hull {Percent(npc.hp, npc.maxHp):0} %  ·  {npc.x:0}, {npc.z:0}"
                ),
                Cream,
                AdminOrder.Ending("Remove", $"npc despawn {npc.id}")
            );
        // Comes after map has had its first value above, since the captions show it.
        ShowChoices();
    }

    void BuildSpawn(SceneObject foot)
    {
        kindCaption = Choice(foot, "Type", 340, 0, () => kind++);
        mapCaption = Choice(foot, "Map", 200, 350, NextMap);
        countCaption = Choice(foot, "Count", 130, 560, () => count++);
        UiKit.Button(foot, "Btn_Spawn", "Spawn", UiStyle.Kind.Primary, new(180, 46), Spawn, 19).Rect.Tie(1, 0.5f, default);
    }

    /// Goes on to the next with each press.
    Label Choice(SceneObject foot, string name, float width, float x, Action next)
    {
        void Press()
        {
            // The choice moves on first, so that the captions written by Tell already show the new
            // one.
            next();
            Tell();
        }
        var button = UiKit.Button(foot, name, "", UiStyle.Kind.Normal, new(width, 46), Press);
        button.Rect.Tie(0, 0.5f, new(x, 0));
        var caption = UiKit.Words(button.Object, "–", LoginChrome.Heading, 19, UiStyle.ButtonText, default, TextPlace.Middle);
        caption.Rect.Stretch(8, 2, 8, 2);
        return caption;
    }

    void ShowChoices()
    {
        kindCaption.Text = ChosenType ?? "–";
        mapCaption.Text = map.Length > 0 ? map : "–";
        // After four presses count is 4, and 4 % 3 = 1 picks the second entry, 2.
        countCaption.Text = $"× {counts[count % counts.Length]}";
    }

    /// <summary>
    /// Null while the snapshot is missing or has no roster or rare ships; the caption then shows a
    /// dash and Spawn sends nothing.
    /// </summary>
    string? ChosenType => Types is { Length: > 0 } types ? types[kind % types.Length] : null;

    void ChooseMap(string code)
    {
        map = code;
        Tell();
        // Scrolls only after Tell, because the rows must first be those of the new region.
        List.ScrollTo(Ships);
        Click(2.6f, 0.06f);
    }

    void NextMap()
    {
        var maps = sea?.maps ?? [];
        // The last region wraps round to the first. A code that is no longer listed gives -1, and
        // -1 + 1 = 0 starts at the first as well.
        if (maps.Count > 0)
            map = maps[(maps.FindIndex(one => one.code == map) + 1) % maps.Count].code;
    }

    void Spawn()
    {
        if (ChosenType is { } type && map.Length > 0)
            Command($"npc spawn {type} {map} {counts[count % counts.Length]}");
    }
}
