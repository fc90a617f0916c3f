namespace Harrowdeep.Net.Profiles;

/// A number kept for one bonus map: pieces collected, or the wave at which the next visit starts.
public sealed class BonusProgress
{
    public string id = "";
    public int wave;
}
