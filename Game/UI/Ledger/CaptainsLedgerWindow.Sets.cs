/*
 * Puts the controls for saved sets on a card: step through them, save under a name, equip or
 * delete. EquipSets reads the sets from the profile at each build, while presetIdx and presetName
 * carry the choice and the typed text from one build to the next. Orders name a set by its text,
 * not by its index.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// What is mounted can be kept under a name and mounted again.
public sealed partial class CaptainsLedgerWindow
{
    const int LongestSetName = 16;

    int presetIdx;
    string presetName = "";

    void EquipSets(Rect card, ProfileData p)
    {
        var sets = p.presets;
        // The list may have shrunk since the last build, so the index is pulled back into range;
        // with no sets it becomes 0.
        presetIdx = Math.Clamp(presetIdx, 0, Math.Max(0, sets.Count - 1));
        var chosen = sets.Count > 0 ? sets[presetIdx].name : "";
        var next = Btn(
            card,
            sets.Count > 0 ? "  >" : L10n.T("No sets") + "  >",
            122,
            44,
            -22,
            250,
            () =>
            {
                if (sets.Count == 0)
                {
                    Refuse("Save a set first: type a name and press +");
                    return;
                }
                // Wraps round: with 3 sets, index 2 is followed by 0.
                presetIdx = (presetIdx + 1) % sets.Count;
                Click();
                Rebuild();
            },
            size: 15
        );
        if (sets.Count > 0)
        {
            var text = Caption(Wrapped(next));
            text.IsAsIs = true;
            text.Text = chosen + "  >";
        }
        // The name is worked out on the click, so text typed after this build counts.
        var save = Btn(
            card,
            "+",
            38,
            44,
            62,
            250,
            () => Order(ShopOp.PresetSave, NewSetName(presetName, sets)),
            size: 18,
            kind: UiStyle.Kind.Primary
        );
        Tip(save.Face!, L10n.T("<b>Save set</b>\nSaves what is mounted now under the name below (or a new name)."));
        Field(card, "SetName", presetName, "new set name", LongestSetName, 162, 34, 0, 208, typed => presetName = typed);
        // Equipping and deleting need a chosen set.
        if (sets.Count == 0)
            return;
        Btn(card, "Equip set", 162, 34, 0, 170, () => Order(ShopOp.PresetLoad, chosen), size: 15, kind: UiStyle.Kind.Primary);
        Btn(card, "Delete", 162, 34, 0, 132, () => Order(ShopOp.PresetDelete, chosen), size: 15, kind: UiStyle.Kind.Danger);
    }

    /// The typed one, or the first that no set has.
    internal static string NewSetName(string typed, List<EquipPreset> sets)
    {
        if (!string.IsNullOrWhiteSpace(typed))
            return typed.Trim();
        if (sets.Count == 0)
            return "NPC";
        // With 2 sets the first try is "Set 3"; if that is taken in any letter case, "Set 4"
        // follows, and so on until one is free.
        var number = sets.Count + 1;
        while (sets.Exists(set => set.name.Equals($"Set {number}", StringComparison.OrdinalIgnoreCase)))
            number++;
        return $"Set {number}";
    }
}
