/*
 * Gives poster orders as an operator would and checks both the answer and what captains receive.
 * Orders sends a line to the running EventManager, which needs the sea that each test builds
 * first; Read then picks the poster notices out of a captain's messages. Other tests look at where
 * posters are kept: in a file of this sea, beside one that several seas share.
 */
using Harrowdeep.Events;

namespace Harrowdeep.Tests.Game;

/// What operators pin up for every captain to read.
[Collection("Engine")]
public sealed class PosterTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    static string Orders(string line) => EventManager.Instance!.Command("poster " + line, "test").Text;

    /// <summary>
    /// Gives the whole history, oldest first, and not what hangs now. An instanceId is the poster's
    /// id and revision, as in bigsale#1.
    /// </summary>
    static string[] Read(CaptainAtSea captain) =>
        [
            .. captain
                .Messages.Where(static message => message.Name == EventManager.Channel)
                .Select(static message => Json.Read<EventNotice>(message.Text)!)
                .Where(static notice => notice.kind == "poster")
                .Select(static notice => notice.instanceId),
        ];

    [Fact]
    public void Who_is_at_sea_reads_a_poster_at_once_and_who_comes_later_all_that_hang()
    {
        var anna = sea.Ship("Anna");
        // The id is brought into shape on the way in: capitals become small, and the space and the
        // exclamation mark go. Greek letters stay, as γιορτή shows below.
        Assert.Equal("poster bigsale saved (rev 1), showing", Orders("""set {"id":"Big Sale!","title":"Guns","text":"Half price"}"""));
        Assert.Equal(
            "poster over saved (rev 1), not showing now (off or outside its dates)",
            Orders("""set {"id":"over","title":"x","to":"2001-01-01"}""")
        );
        Assert.EndsWith(
            "not showing now (off or outside its dates)",
            Orders("""set {"id":"soon","title":"x","from":"2999-05-01 18:00"}""")
        );
        Assert.StartsWith("poster γιορτή saved", Orders("""set {"id":"Γιορτή","title":"x","on":false}"""));
        Assert.EndsWith("not showing now (off or outside its dates)", Orders("""set {"id":"blank","title":" "}"""));
        sea.Seconds(1);
        Assert.Equal(["bigsale#1"], Read(anna));
        Assert.Equal(["bigsale#1"], Read(sea.Ship("Bert")));

        // Off leaves the revision at 1 and on raises it to 2, so Anna is sent the poster again;
        // the new text makes it 3.
        Assert.Equal("poster bigsale off", Orders("off bigsale"));
        Assert.Empty(Read(sea.Ship("Cleo")));
        Assert.Equal("poster bigsale on", Orders("on bigsale"));
        Assert.EndsWith("(rev 3), showing", Orders("""set {"id":"bigsale","title":"Guns","text":"Sold out"}"""));
        sea.Seconds(1);
        Assert.Equal(["bigsale#1", "bigsale#2", "bigsale#3"], Read(anna));
    }

    [Fact]
    public void Posters_that_all_seas_of_a_folder_shared_hang_on_and_come_down_here_alone()
    {
        var shared = Path.Combine(Path.GetDirectoryName(EventPoster.PathOf)!, "posters.json");
        File.WriteAllText(shared, """{"posters":[{"id":"old","title":"Guns","rev":4}]}""");
        Assert.Equal(["old#4"], Read(sea.Ship("Anna")));
        Assert.Equal("poster old removed", Orders("remove old"));
        // Files are written in the background, so reading sooner could find the old state.
        sea.Until(StateFile.HaveAllBeenWritten, "The posters are not written");
        Assert.DoesNotContain("Guns", File.ReadAllText(EventPoster.PathOf));
        // The removal is noted in this sea's own file alone; other seas still find the poster in
        // the shared one.
        Assert.Contains("Guns", File.ReadAllText(shared));
    }

    [Fact]
    public void Who_pins_one_up_hears_when_the_disk_refuses_it()
    {
        var anna = sea.Ship("Anna");
        // A folder that is not empty now stands where the file should go, so writing must fail.
        Directory.CreateDirectory(Path.Combine(EventPoster.PathOf, "blocked"));
        foreach (var order in (string[])["""set {"id":"sale","title":"Guns"}""", "on sale", "remove sale"])
            Assert.StartsWith("failed: ", Orders(order));
        sea.Seconds(1);
        // The orders took effect in memory although each one answered with a failure: set gave
        // revision 1 and on gave revision 2.
        Assert.Equal(["sale#1", "sale#2"], Read(anna));
        Directory.Delete(EventPoster.PathOf, recursive: true);
    }

    /// <summary>
    /// The answers are compared by their beginning. Kept is not found because on and off take the
    /// id as typed, while set stores it in small letters.
    /// </summary>
    [Theory]
    [InlineData("set nothing", "usage: poster set {json}")]
    [InlineData("set {", "bad poster JSON")]
    [InlineData("""set {"id":"kept","title":"y","to":"tomorrow"}""", "to 'tomorrow' is not a date (yyyy-MM-dd HH:mm UTC)")]
    [InlineData("on", "no poster ''")]
    [InlineData("off Kept", "no poster 'Kept'")]
    [InlineData("remove", "no such poster")]
    [InlineData("burn", "usage: poster list")]
    public void What_is_no_order_changes_nothing(string line, string answer)
    {
        sea.Ship("Anna");
        Orders("""set {"id":"kept","title":"x"}""");
        // The list must read the same before and after, which also shows that the bad date did not
        // overwrite the poster kept.
        var before = Orders("list");
        var refused = EventManager.Instance!.Command("poster " + line, "test");
        Assert.StartsWith(answer, refused.Text);
        Assert.False(refused.IsDone);
        Assert.Equal(before, Orders("list"));
        Assert.Equal("poster kept removed", Orders("remove kept"));
    }
}
