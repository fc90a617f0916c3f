/*
 * Checks how StateFile writes, retries and recovers a small JSON record in a temporary folder. A
 * test changes Value, then calls Change, Keep or KeepNow, and steps the Stage's frames through
 * Wait until the result shows. What reached the disk is judged by opening a second StateFile on
 * the same path, not by the first one's memory.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class StateFileTests : IDisposable
{
    sealed class Log
    {
        public int sunk;
        public string captain = "";
    }

    readonly string folder = Directory.CreateTempSubdirectory("harrowdeep").FullName;
    readonly Stage stage = new();

    string Document => Path.Combine(folder, "sea.json");

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    StateFile<Log> Open() => new(Document, "Not saved");

    /// <summary>
    /// The limit of ten seconds is real time, while each round also steps a frame of the stage's
    /// own clock, so work that needs frames can go on.
    /// </summary>
    void Wait(Func<bool> isTrue, string otherwise)
    {
        for (var start = Environment.TickCount64; !isTrue(); Thread.Sleep(2))
        {
            Assert.True(Environment.TickCount64 - start < 10_000, otherwise);
            stage.Frames();
        }
    }

    [Fact]
    public void A_change_reaches_the_disk_by_itself_and_at_once_when_asked()
    {
        var sea = Open();
        sea.Value.sunk = 1;
        sea.Change();
        Wait(() => File.Exists(Document) && Open().Value.sunk == 1, "The change was never written");

        // Keep is asked for while the value is 2, and 3 is set before it completes. Its task
        // promises at least 2 on the disk; the 3 may need a write of its own.
        sea.Value.sunk = 2;
        var kept = sea.Keep();
        sea.Value.sunk = 3;
        sea.Change();
        Wait(() => kept.IsCompleted, "Nobody kept it");
        Assert.True(Open().Value.sunk >= 2, "Kept, but not on the disk");
        Wait(() => Open().Value.sunk == 3, "What changed during the write was forgotten");
    }

    [Fact]
    public void A_record_does_not_begin_anew_because_somebody_holds_its_file_for_a_moment()
    {
        File.WriteAllText(Document, """{"sunk":7}""");
        using var scanner = Scanner.Holds(Document);
        Assert.Equal(7, Open().Value.sunk);
    }

    [Fact]
    public void Who_cannot_wait_writes_at_once_and_hears_whether_the_disk_took_it()
    {
        var sea = Open();
        // A folder that is not empty stands at the document's path, so no write can succeed until
        // it is deleted.
        Directory.CreateDirectory(Path.Combine(Document, "blocked"));
        sea.Value.sunk = 1;
        Assert.False(sea.KeepNow());
        var kept = sea.Keep();
        // Splitting gives one piece more than there are messages: more than 2 pieces means a
        // second failure was logged, after that of KeepNow.
        Wait(() => stage.Said.Split("Not saved").Length > 2, "The disk was not asked");
        Assert.False(kept.IsCompleted);
        Directory.Delete(Document, true);
        Wait(() => kept.IsCompleted, "It was not tried again");
        sea.Value.sunk = 2;
        Assert.True(sea.KeepNow());
        Assert.Equal(2, Open().Value.sunk);
    }

    [Theory]
    [InlineData("{\"sunk\": 7,")]
    [InlineData("{\"captain\": \"\\ud800\"}")]
    [InlineData("")]
    public void What_cannot_be_read_lies_beside_the_new_file(string spoiled)
    {
        File.WriteAllText(Document, spoiled);
        var sea = Open();
        Assert.NotNull(sea.Fault);
        Assert.Equal(spoiled, File.ReadAllText(Document)); // whoever mends it in time loses nothing
        Assert.Equal(0, sea.Value.sunk);
        // Opening leaves the spoiled text in place; the first write moves it to a file ending in
        // .unreadable.
        var kept = sea.Keep();
        Wait(() => kept.IsCompleted, "Nothing was written");
        Assert.Equal(0, Open().Value.sunk);
        Assert.Equal(spoiled, File.ReadAllText(Assert.Single(Directory.GetFiles(folder, "*.unreadable"))));
    }
}
