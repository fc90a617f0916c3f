using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// Who serves aboard, who waits ashore and who can be hired.
public sealed partial class CaptainsLedgerWindow
{
    bool crewScrollTo, crewCardTop = true;

    void BuildCrew(ProfileData p) { if (crewCardTop) crewCardTop = false; }
}
