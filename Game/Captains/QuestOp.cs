/*
 * Numbers quest operations explicitly; zero, a byte's default, is none of them.
 */
namespace Harrowdeep.Captains;

public enum QuestOp : byte
{
    Accept = 1,
    Abandon = 3,
    DevComplete = 9,
}
