namespace Harrowdeep.Engine;

/// Places that anybody can take: one machine must not take them all.
readonly record struct Places(int Most)
{
    /// Once half of the places are taken, one machine gets no more than these.
    const int MostFromOneMachine = 32;

    /// `ofSameMachine` counts the places that the asking machine has, and is only called when it matters.
    public bool HasRoom(int taken, Func<int> ofSameMachine) => taken < Most && (taken < Most / 2 || ofSameMachine() < MostFromOneMachine);
}
