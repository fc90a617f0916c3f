namespace Harrowdeep.Tests.Game.Profiles;

/// Every third answer gets lost: the order was carried out, and nobody hears of it.
sealed class LossyRelay(Func<int> officePort) : OfficeRelay(officePort)
{
    int answers;

    public int Lost { get; private set; }
    public bool LosesAnswers { get; set; } = true;

    protected override Task<bool> Passes(string request)
    {
        var isLost = Interlocked.Increment(ref answers) % 3 == 0 && LosesAnswers;
        if (isLost)
            Lost++;
        return Task.FromResult(!isLost);
    }
}
