using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Game.Captains;

/// The sea server's saves against a real harbour office, which closes now and then.
[Collection("Engine")]
public sealed class CaptainSavesTests : IDisposable
{
    readonly string[] usualArguments = [.. CommandLine.All.Skip(1)];
    readonly Harbour harbour = new();
    readonly Captain anne;
    readonly CaptainSaves saves = new(Harbour.Secret, static (_, _) => { });

    public CaptainSavesTests()
    {
        App.Install();
        Call();
        var token = harbour.Register("Anne").token;
        anne = new Captain(harbour.AskAsSeaServer(new() { op = "verify", token = token }, instance: Captain.ServerRunId).profile!);
    }

    void Call() => CommandLine.Replace(["--profile", $"127.0.0.1:{harbour.Office.Port}"]);

    void Earn(long gold)
    {
        anne.Profile.gold += gold;
        anne.Ledger("npc", $"gold:+{gold}");
    }

    void Settle(bool all = true) => Harbour.Eventually(() =>
    {
        Loop.Frame();
        return saves.IsIdle == all;
    }, "the saves did not arrive");

    [Fact]
    public void A_closed_office_costs_no_gold_and_no_ledger_line()
    {
        var before = anne.Profile.gold;
        Earn(10);
        saves.Send(anne, release: false);
        Earn(20);                       // not in the save that is on its way
        Settle();
        Assert.Equal(before + 10, harbour.Stored(anne.Profile.uid).gold);

        harbour.Office.Stop();
        saves.Send(anne, release: false);
        Earn(40);
        saves.Send(anne, release: false);
        Earn(80);
        saves.Send(anne, release: true);
        harbour.Reopen();
        Call();
        Settle();
        Assert.Equal(before + 150, harbour.Stored(anne.Profile.uid).gold);
        var lines = harbour.Ledger.Where(line => line.Contains("gold:+") && line.Contains("\"npc\"")).Select(line => Json.Read<LedgerEntry>(line)!).ToArray();
        Assert.Equal(["gold:+10", "gold:+20", "gold:+40", "gold:+80"], lines.Select(line => line.delta));
        Assert.Equal(4, lines.Select(line => line.key).Distinct().Count());
        // Released: another server may have her at once.
        Assert.True(harbour.AskAsSeaServer(new() { op = "verify", token = harbour.Login("Anne").token }, "coral").ok);
    }

    [Fact]
    public void A_captain_whom_another_server_has_is_given_up()
    {
        Captain? lost = null;
        saves.LeaseLost += captain => lost = captain;
        harbour.Pass(60);
        Assert.True(harbour.AskAsSeaServer(new() { op = "verify", token = harbour.Login("Anne").token }, "coral").ok);
        Earn(1000);
        saves.Send(anne, release: false);
        Settle();
        Assert.Same(anne, lost);
        Assert.NotEqual(anne.Profile.gold, harbour.Stored(anne.Profile.uid).gold);
    }

    public void Dispose()
    {
        CommandLine.Replace(usualArguments);
        harbour.Dispose();
    }
}
