/*
 * Fills a sea with 1,000 NPC ships and 256 captains on ships of their own, then lets Median time
 * OpsReporter.Snapshot against a limit of 3 ms and returns its verdict. Map, templates and server
 * are set up before anything is spawned.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.Operations;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// What it costs the sea server's main thread to tell its operators how it is doing. It does so every two seconds, and for every open panel.
static class SeaSnapshot
{
    const int Captains = 256,
        Ships = 1000;
    const double LimitMs = 3;

    [Benchmark("snapshot", "a whole sea as operators see it, with 256 captains and 1,000 ships")]
    static int Run(string[] _)
    {
        using var sea = JoinedSea.Load();
        ShipNavGrid.EnsureBuilt(720);
        GreyboxShipSpawner.Register();
        NpcTemplates.Register();
        NetSession.Current.StartServer(0, "127.0.0.1");
        var spawner = new SceneObject("NPC spawner").Add<NpcShipSpawner>();
        CaptainRegistry.Install();
        OpsReporter.Ensure();
        for (var i = 0; i < Ships; i++)
        {
            // Regions and kinds of ship are dealt out in turn, so the ships are spread over the
            // whole sea.
            var region = SeaWorld.Regions[i % SeaWorld.Regions.Count];
            spawner.SpawnEventNpc(NpcCatalog.All[i % NpcCatalog.All.Length], region.offset, region.code, region.offset, 300, 1, 1);
        }
        // No client connects: captains are bound to their ships and entered in the registry by
        // hand. Client 1 gets uid QV-100001.
        for (ulong client = 1; client <= Captains; client++)
        {
            var captain = new Captain(StarterProfile.Create($"QV-{100_000 + client}", $"Captain {client}")) { ClientId = client };
            var ship = NetTemplates.Create(GreyboxShipSpawner.Template, SeaWorld.Regions[0].offset);
            ship.Get<NetObject>()!.Spawn();
            ship.Get<CaptainProfile>()!.ServerBind(captain);
            CaptainRegistry.Instance!.byClient[client] = captain;
        }
        // Taken once before the timing, to show that the sea is filled and how large its JSON is.
        var state = OpsReporter.Snapshot()!;
        Console.WriteLine($"{state.players.Count} captains, {state.npcs.Count} ships, {Json.WriteBytes(state).Length / 1024} KB");
        return Median.Of("Snapshot", static () => OpsReporter.Snapshot(), LimitMs);
    }
}
