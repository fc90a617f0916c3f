namespace Harrowdeep.UI;

/// Keeps a window's requests to the pace at which the sea server takes them: it drops what comes faster, and in the end the captain.
public sealed class Pace(double perSecond)
{
    double readyAt;

    /// True when a request may go out now; it then counts as sent.
    public bool Allows()
    {
        if (Clock.Unscaled < readyAt)
            return false;
        readyAt = Clock.Unscaled + 1 / perSecond;
        return true;
    }
}
