/*
 * Names three kinds of design, numbered from 0 to 2.
 */
namespace Harrowdeep.Combat;

public enum DesignKind
{
    Elite,
    Event,
    Admin,
}
