using Harrowdeep.Captains;

namespace Harrowdeep.UI;

/// What only the operators of a sea may see and do.
public static class AdminPanel
{
    /// As the server last said. It asks again itself before it does anything.
    public static bool IAmAdmin => CaptainProfile.LastSnapshot is { isAdmin: true };
}
