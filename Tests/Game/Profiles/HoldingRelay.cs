namespace Harrowdeep.Tests.Game.Profiles;

/// Answers to one operation are kept back when asked to: they come late, or never.
sealed class HoldingRelay(int officePort, string op) : OfficeRelay(() => officePort)
{
    TaskCompletionSource<bool>? held;

    /// Answers that wait here.
    public int Waiting { get; private set; }

    public void Hold() => held = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void LetGo(bool isLost = false)
    {
        var waiting = held!;
        held = null;
        waiting.SetResult(!isLost);
    }

    protected override async Task<bool> Passes(string request)
    {
        if (held is not { } holding || !request.Contains($"\"op\":\"{op}\""))
            return true;
        Waiting++;
        return await holding.Task;
    }
}
