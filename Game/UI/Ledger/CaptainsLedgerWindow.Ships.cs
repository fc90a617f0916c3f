using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The drydock: the hull one sails, turning on her blocks, among all others.
public sealed partial class CaptainsLedgerWindow
{
    string selectedDesign = "elite_1";

    void ChooseSailedDesign() { }
    void KeepRail() { }
    void ReadArrows() { }
    void BuildShips(ProfileData p) => Label(EnsureDock(), selectedDesign, Heading, 20, Foam, 0, 0, 400);
    static bool DesignListed(ProfileData p, DesignDef design) => true;
    static string DesignTip(DesignDef design, ProfileData p) => design.Name;
}
