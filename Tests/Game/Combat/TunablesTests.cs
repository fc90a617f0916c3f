/*
 * Changes balance values through the command that an operator types, and checks the live catalog
 * rows, the answers and the files. Tune splits a line into words and gives back the answer.
 * Overrides are static, while ServerFolder gives each test a data folder of its own. Tests that
 * read a file back after a change call Settle first.
 */
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Tests.Engine;
using Harrowdeep.World;

namespace Harrowdeep.Tests.Game.Combat;

[Collection("Engine")]
public sealed class TunablesTests : IDisposable
{
    readonly ServerFolder folder = new();

    /// <summary>
    /// Empty words are dropped, so Tune("") sends the bare command, which answers with the
    /// overrides in force.
    /// </summary>
    static string Tune(string line) =>
        ServerTunables.Command(["tune", .. line.Split(' ', StringSplitOptions.RemoveEmptyEntries)], "test").Text;

    /// <summary>
    /// A half goes to the even number: 2.5 gives 2 and 3.5 gives 4. Null means refused, as for
    /// 1e10, which is beyond the range of an int.
    /// </summary>
    [Theory]
    [InlineData("1_000", 1000)]
    [InlineData("2.5", 2)]
    [InlineData("3.5", 4)]
    [InlineData("1e10", null)]
    [InlineData("NaN", null)]
    [InlineData("much", null)]
    public void Whole_numbers_are_rounded_or_refused(string text, int? expected) =>
        Assert.Equal((object?)expected, Tunable.Parse(text, typeof(int)));

    [Fact]
    public void Changes_act_at_once_survive_a_restart_and_can_be_undone()
    {
        // This is the live row of the catalog, so each change can be seen in it without fetching
        // it again.
        var design = DesignCatalog.Get("elite_1");
        var usual = design.SpeedKn;
        // Names are found in any case, and the answer gives them in the catalog's own spelling.
        Assert.Equal($"designs elite_1 SpeedKn = 60 (built-in {usual})", Tune("set designs ELITE_1 speedkn 60"));
        Assert.Equal(60, design.SpeedKn);
        Assert.Equal("not set: 'fast' is not a number", Tune("set designs elite_1 SpeedKn fast"));
        Assert.Equal("not set: no designs 'raft'", Tune("set designs raft SpeedKn 5"));
        // Only the first word is compared. It tells a change that was taken from an answer that
        // begins with "not set" or "failed".
        Assert.Equal(
            "decks gold_deck Costs[1] = 5 (built-in 5)".Split(' ')[0],
            Tune($"set decks {EconomyCatalog.GoldDeck.Id} Costs[1] 5").Split(' ')[0]
        );

        folder.Settle();
        // An empty list takes the overrides out of memory but leaves the file, so the speed is the
        // usual one again. The load then brings 60 back from the disk, as a restart would.
        ServerTunables.ApplyAll([]);
        Assert.Equal(usual, design.SpeedKn);
        ServerTunables.ServerLoad();
        Assert.Equal(60, design.SpeedKn);

        // A value set back to what it was leaves nothing behind.
        Tune($"set designs elite_1 SpeedKn {usual}");
        // The speed is already back at its built-in value, so the decks hold the last override
        // that could still be listed.
        Tune("reset decks");
        Assert.Equal("no overrides (built-in values)", Tune(""));
    }

    [Fact]
    public void Who_changes_a_value_hears_when_the_disk_refuses_it()
    {
        // A folder at the file's own path makes writing fail, and the folder inside keeps it from
        // being removed by a plain delete.
        Directory.CreateDirectory(Path.Combine(ServerTunables.FilePath, "blocked"));
        Assert.StartsWith("failed: ", Tune("set designs elite_1 SpeedKn 60"));
        Assert.StartsWith("failed: ", Tune("reset"));
        Directory.Delete(ServerTunables.FilePath, recursive: true);
        Assert.StartsWith("0 override(s)", Tune("reset"));
    }

    /// All seas of a folder had one list, and each has its own now.
    [Fact]
    public void A_sea_goes_on_from_the_list_that_it_shared_with_others_and_leaves_it_alone()
    {
        const string old = """{"items":[{"cat":"designs","id":"elite_1","field":"SpeedKn","value":"61"}]}""";
        var shared = Path.Combine(ServerTunables.Dir, "tunables.json");
        Directory.CreateDirectory(ServerTunables.Dir);
        File.WriteAllText(shared, old);
        ServerTunables.ServerLoad();
        Assert.Equal("designs elite_1 SpeedKn=61", Tune("list"));
        Tune("reset");
        // The sea has its own file from here on. Though it holds no overrides, the next load takes
        // it and does not go back to the shared list, which would bring 61 again.
        folder.Settle();
        ServerTunables.ServerLoad();
        Assert.Equal("no overrides (built-in values)", Tune("list"));
        Assert.Equal(old, File.ReadAllText(shared));
    }

    [Fact]
    public void The_sea_follows_its_tuning_also_through_a_change_of_scenes()
    {
        using var stage = new Stage();
        // The shader comes before the material that names it, and declares the property that is
        // read back below.
        _ = new Shader("#shader Test/Water\n#property _GlintStrength 1\n#vertex\nvoid main() { }\n#fragment\nvoid main() { }");
        var water = new Material("Test/Water");
        void Sea() => new SceneObject("Balance").Add<GameBalanceManager>().oceanMaterial = water;
        stage.Show(Sea);
        var usual = OceanWaves.Height;
        Tune("set balance settings waveHeight 0.9");
        Tune("set balance settings glintStrength 3");
        Assert.Equal((0.9f, 3f), (OceanWaves.Height, water.Float("_GlintStrength")));
        // The second scene has a new manager but the same material. The new manager must take over
        // the tuned 0.9 and not start from its built-in height.
        stage.Show(Sea);
        Assert.Equal(0.9f, OceanWaves.Height);
        Tune("reset balance");
        Assert.Equal(usual, OceanWaves.Height);
    }

    [Fact]
    public void An_unreadable_file_is_kept_for_whoever_can_mend_it()
    {
        Directory.CreateDirectory(ServerTunables.Dir);
        File.WriteAllText(ServerTunables.FilePath, "{ \"items\": [ {");
        ServerTunables.ServerLoad();
        // A change and a reset both write the list, and either could destroy the broken text. The
        // search below goes by content, since the text may be kept under another name.
        Tune("set sails spirit Speed 21");
        Tune("reset");
        folder.Settle();
        Assert.Contains(Directory.GetFiles(Path.GetDirectoryName(ServerTunables.FilePath)!), file =>
            File.ReadAllText(file) == "{ \"items\": [ {"
        );
    }

    public void Dispose()
    {
        // The catalogs outlive this test, so their built-in values are put back before the folder
        // goes.
        ServerTunables.ApplyAll([]);
        folder.Dispose();
    }
}
