/*
 * The four looks the mouse pointer can have; Arrow is the default.
 */
namespace Harrowdeep.Engine;

public enum CursorShape
{
    Arrow,
    Text,
    Hand,
    None,
}
