/*
 * Fills the overview page from one snapshot: the server's figures, a row for each captain, then
 * the map findings if there are any. TellOverview keeps nothing and only adds rows, since Tell
 * begins and ends the list around it.
 */
using Harrowdeep.Operations;

namespace Harrowdeep.UI.Admin;

/// How the server is doing, who is at sea, and what is wrong with the maps.
public sealed partial class AdminPanel
{
    void TellOverview(OpsSnapshot sea)
    {
        var server = sea.server;
        List.Headline("Server", Say($"{server.map} · port {server.port} · v{server.version}"));
        List.Row(
            "Pace",
            Say(
                $"Up {Span(server.uptime)} · {server.fps:0} fps · frame {server.frameMsAvg:0.0} ms avg / {server.frameMsMax:0.0} worst · {server.stalls} stalls"
            ),
            Cream
        );
        List.Row(
            "Load",
            Say(
                $"CPU {server.cpu:0} % of a core · RAM {server.ramMb:0} MB · {server.clients} connections · {server.npcs} NPC ships · {server.errors} errors"
            ),
            Cream
        );
        List.Headline("Captains", Say($"Captains at sea ({sea.players.Count})"));
        foreach (var player in sea.players.OrderBy(static one => one.map).ThenBy(static one => one.name))
            List.Row("Captain_" + player.uid, OnBoard(player), Cream);
        // Leaves out the headline too when nothing was found. A section added below this return
        // would vanish with it.
        if (sea.validation.Count == 0)
            return;
        List.Headline("MapCheck", L10n.T("Map check"));
        // The finding's own first word decides the colour, in lower case exactly: "error" turns it
        // red, anything else stays muted.
        foreach (var finding in sea.validation)
            List.Row("Finding", finding, finding.StartsWith("error", StringComparison.Ordinal) ? Bad : Muted);
    }

    static string OnBoard(OpsPlayer player)
    {
        // A negative ping counts as unknown and shows a dash, while 0 is shown as 0 ms.
        var ping = player.ping < 0 ? "–" : Say($"{player.ping:0} ms");
        return Say(
            $"{player.name}  ·  {player.uid}  ·  lv {player.level}  ·  {L10n.T(player.map)}  ·  hull {Percent(player.hp, player.maxHp):0} %  ·  {ping}  ·  {L10n.T(player.status)}"
        );
    }
}
