namespace Harrowdeep.Tests.Sea;

/// A client that plays a scenario by itself, and what came of it.
sealed class ClientRun(Harbour harbour, SeaProcess client, string folder, string option)
{
    const int ToldLines = 40;

    const int Killed = 128 + 9;

    /// Its result says so, it ended as it should, made no error and showed more than one colour.
    public string Passes(double within = 90) => Ends(0, within);

    /// The same for a client that ends without a farewell.
    public string Dies(double within = 90) => Ends(Killed, within);

    string Ends(int expected, double within)
    {
        var code = client.Ended(within);
        var result = Newest("*_result.json");
        var blank = Directory.GetFiles(folder, "*.png").Where(Picture.IsNearlyOneColour).Select(Path.GetFileName).ToArray();
        if (code == null) Fail($"was not done after {within} s");
        if (result == null) Fail("wrote no result");
        if (code != expected || !File.ReadAllText(result!).Contains("\"ok\":true")) Fail($"ended with code {code}");
        if (blank.Length > 0) Fail($"shows nearly one colour in {string.Join(", ", blank)}");
        if (client.Errors is { Length: > 0 } errors) Fail($"made errors:\n{string.Join('\n', errors)}");
        return File.ReadAllText(result!);
    }

    string? Newest(string pattern) => Directory.GetFiles(folder, pattern).MaxBy(File.GetLastWriteTimeUtc);

    void Fail(string what)
    {
        var result = Newest("*_result.json") is { } file ? File.ReadAllText(file) : "none";
        var log = string.Join('\n', client.Log.Split('\n').TakeLast(ToldLines));
        Assert.Fail($"The run {option} {what}.\nResult: {result}\nPictures and logs: {folder}\n{harbour.Tell()}\n--- the client's last lines\n{log}");
    }
}
