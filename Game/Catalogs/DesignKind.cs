/*
 * Tells DesignCatalog.Unlocked whether level, profile list or admin rank opens a design.
 */
namespace Harrowdeep.Catalogs;

public enum DesignKind
{
    Elite,
    Event,
    Admin,
}
