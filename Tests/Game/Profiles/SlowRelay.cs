namespace Harrowdeep.Tests.Game.Profiles;

/// Every fifth save takes so long to the office that its sender has long given it up.
sealed class SlowRelay(Func<int> officePort) : OfficeRelay(officePort)
{
    const int LongestMs = 14_000;

    int saves;

    public bool IsSlow { get; set; } = true;

    protected override Task Comes(string request) =>
        IsSlow && request.Contains("\"op\":\"save\"") && Interlocked.Increment(ref saves) % 5 == 0
            ? Task.Delay(Random.Shared.Next(LongestMs / 2, LongestMs))
            : Task.CompletedTask;

    protected override Task<bool> Passes(string request) => Task.FromResult(true);
}
