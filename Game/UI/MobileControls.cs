namespace Harrowdeep.UI;

/// The touch layout.
public static class MobileControls
{
    /// On phones, and where a tester asks for it.
    public static bool Active { get; } = Settings.GameSettings.Phone || CommandLine.HasExact("--mobile");
}
