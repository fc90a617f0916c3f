namespace Harrowdeep.Tests.Sea;

/// A client that plays a scenario by itself, and what came of it.
sealed class ClientRun(Waters waters, SeaProcess client, string folder, string option)
{
    const int ToldLines = 40,
        Killed = 128 + 9;

    /// It ended as it should, made no error, showed more than one colour, and its result says that all was well.
    public string Passes(double within = 90, string plain = "none") => Ends(0, within, plain).Result();

    /// Waits until the client has come so far.
    public void Says(string line) => client.Says(line, 150);

    /// The same for a client that ends without a farewell.
    public string Dies(double within = 90) => Ends(Killed, within).Result();

    /// One that only prepares the next.
    public void Ended(double within = 90) => Ends(0, within);

    /// The run itself told that this went wrong.
    public void Fails(string why)
    {
        Ends(1, 90);
        Assert.Contains(why, client.Log);
    }

    /// A tour has no result, only pictures: these and no others.
    public void Shows(params string[] pictures)
    {
        Ends(0, 90);
        var taken = Directory
            .GetFiles(folder, "*.png")
            .OrderBy(File.GetLastWriteTimeUtc)
            .Select(static file => Path.GetFileNameWithoutExtension(file).Split('_', 3)[2]);
        Assert.Equal(pictures, taken);
    }

    /// The same for a tour whose pictures are told by their number.
    public void Shows(int pictures, double within)
    {
        Ends(0, within);
        Assert.Equal(pictures, Directory.GetFiles(folder, "*.png").Length);
    }

    /// `plain` names a picture that shows one colour because it should.
    ClientRun Ends(int expected, double within, string plain = "none")
    {
        var code = client.Ended(within * SeaProcess.Patience);
        if (code == null)
            Fail($"was not done after {within} s");
        if (code != expected)
            Fail($"ended with code {code}");
        string[] errors = [.. client.Errors, .. waters.ServerErrors];
        if (errors.Length > 0)
            Fail($"went well, but with errors:\n{string.Join('\n', errors)}");
        var blank = Directory
            .GetFiles(folder, "*.png")
            .Where(file => !file.Contains(plain) && Picture.IsNearlyOneColour(file))
            .Select(Path.GetFileName)
            .ToArray();
        if (blank.Length > 0)
            Fail($"shows nearly one colour in {string.Join(", ", blank)}");
        return this;
    }

    string Result()
    {
        var result = Newest("*.json") is { } file ? File.ReadAllText(file) : "";
        if (!result.Contains("\"ok\":true"))
            Fail("wrote no good result");
        return result;
    }

    string? Newest(string pattern) => Directory.GetFiles(folder, pattern).MaxBy(File.GetLastWriteTimeUtc);

    void Fail(string what)
    {
        var result = Newest("*.json") is { } file ? File.ReadAllText(file) : "none";
        var log = string.Join('\n', client.Log.Split('\n').TakeLast(ToldLines));
        var left = Directory.GetFiles(folder, "core").Length > 0 ? $"\nIt died, and what is left of it lies in {Waters.Cores}" : "";
        var pictures = string.Concat(Directory.GetFiles(folder, "*.png").Order().Select(static picture => $"\n  {picture}"));
        Assert.Fail(
            $"""
            The run {option} {what}.
            Result: {result}
            Logs: {waters.Folder}{left}
            Pictures:{pictures}
            {string.Join('\n', waters.ServerErrors)}
            --- the client's last lines
            {log}
            """
        );
    }
}
