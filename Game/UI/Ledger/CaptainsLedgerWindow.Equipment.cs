using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// Guns, sails and boosters.
public sealed partial class CaptainsLedgerWindow
{
    string EquipmentLine => pages[(int)Tab.Equipment].Line;

    void BuildEquipment(ProfileData p) { }
    void BuildDecks(ProfileData p) { }
    void BuildChandlery(ProfileData p) { }
}
