namespace Harrowdeep.Tests.Engine;

static class Scanner
{
    /// For a moment nobody else can open the file.
    public static IDisposable Holds(string path)
    {
        var held = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None);
        _ = LetGo();
        return held;

        async Task LetGo()
        {
            await Task.Delay(200).ConfigureAwait(false);
            held.Dispose();
        }
    }
}
