namespace Harrowdeep.UI.Harbour;

/// An order to the sea server whose button rests until the answer, and never goes out faster than the server takes it.
sealed class Awaited
{
    const double Patience = 3;
    const double Pause = 0.5; // the server takes two a second

    double sentAt = double.NegativeInfinity;
    bool isAnswered = true;

    public bool IsResting => Clock.Unscaled - sentAt < (isAnswered ? Pause : Patience);

    /// Still on its way, as far as one knows.
    public bool IsOpen => !isAnswered && IsResting;

    public void Sent() => (sentAt, isAnswered) = (Clock.Unscaled, false);

    public void Answered() => isAnswered = true;
}
