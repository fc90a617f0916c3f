/*
 * Takes a client started with the flag from the front end to a ship under way and records how far
 * it got. FromCommandLine keeps the component, OnStart starts Drive, and Drive presses the
 * front-end button, waits for the local ship, orders it ahead and measures the way made. The steps
 * share `error`, `start` and `end`: a failing step writes its reason into `error` and the routine
 * breaks off. Finish builds the verdict from these fields, and it runs from a finally block, so
 * early exits are reported too.
 */
using System.Net;
using System.Net.Sockets;
using Harrowdeep.Net;
using Harrowdeep.Ships;
using Harrowdeep.UI.Login;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// The shortest way through the client (`--gold-path`): front end, sea, ship, one order. It files a verdict and a picture
/// under "Docs/progress" and leaves the game running.
public sealed class GoldPathSailDriver : Component
{
    const string Feature = "m1_goldpath";
    const double SailSeconds = 5,
        ButtonPatience = 5,
        SeaPatience = 45;
    /// <summary>
    /// The order points 120 units ahead, but the ship need not arrive: more than 1.5 units within
    /// SailSeconds counts as moved.
    /// </summary>
    const float Ahead = 120,
        LeastWay = 1.5f;

    /// <summary>
    /// Empty means that no step has failed; Drive and Finish both test its length.
    /// </summary>
    string error = "",
        mode = "host";
    /// <summary>
    /// Both stay at zero until a ship is found, so a run that ends earlier reports distance 0 and
    /// not moved.
    /// </summary>
    Vector3 start,
        end;

    static string ResultPath => Path.Combine(GameViewCapture.FolderOf(Feature), "sail_result.json");

    bool HasMoved => Vector3.Distance(start, end) > LeastWay;

    [StartUp(LoadType.AfterFirstScene)]
    static void FromCommandLine()
    {
        if (App.Headless || !CommandLine.HasExact("--gold-path"))
            return;
        Scenes.Keep<GoldPathSailDriver>();
    }

    protected override void OnStart() => StartRoutine(Drive());

    IEnumerator<Wait> Drive()
    {
        try
        {
            var joins = CommandLine.Has("--join-local");
            var port = NetworkGameManager.EnsureExists().port;
            // A taken port is read as a server already running on this machine, so the run joins
            // it and doesn't host. With `--join-local` the port isn't tried at all.
            var hasServer = joins || IsInUse(port);
            if (hasServer)
                mode = "join";
            Log.Info($"Gold path: {mode} (join-local arg {joins}, server port {port} in use {hasServer})");
            if (!joins)
                yield return Wait.For(PassFrontEnd(hasServer ? "Join Local" : "Set Sail"));
            if (error.Length > 0)
                yield break;
            // The wait may also end by running out of time, so the ship is looked up once more
            // before it is used.
            yield return MapTravel.Patiently(() => Scenes.Current == GameScenes.Ocean && MapRuntime.LocalShip(), SeaPatience);
            if (MapRuntime.LocalShip().OrNull() is not { } ship)
            {
                error = $"PlayerShip not spawned ({mode}) {Diagnose()}";
                Log.Warning($"Gold path: {error}");
                yield break;
            }
            // Setting `end` as well means that a ship lost during the sail leaves a distance of 0,
            // not one measured from the origin.
            start = end = ship.Position;
            ship.Get<ShipMotor>()?.SailTo(start + ship.Forward * Ahead);
            yield return Wait.For(SailSeconds);
            if (ship)
                end = ship.Position;
            // Too little way isn't written to `error`: the picture's name and the `moved` flag
            // show it, and `ok` turns false through HasMoved.
            GameViewCapture.Capture(Feature, HasMoved ? "sail_ok" : "sail_short", 1920, 1080);
        }
        finally
        {
            Finish();
        }
    }

    /// <summary>
    /// A routine can't hand back a result, so failure is left in `error`, which Drive reads as soon
    /// as this ends.
    /// </summary>
    IEnumerator<Wait> PassFrontEnd(string label)
    {
        Scenes.Load(GameScenes.FrontEnd);
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        if (!Live.First<FrontEndStub>())
        {
            error = "FrontEndStub missing";
            yield break;
        }
        yield return MapTravel.Patiently(() => Find(label), ButtonPatience);
        // A button that never came and one that refused the press end in the same message.
        if (Find(label) is not { } button || !Interface.Press(button))
            error = $"{label} button missing";
    }

    /// <summary>
    /// Matches part of the object's name, with case, and takes the first live button that fits;
    /// null if there is none.
    /// </summary>
    static SceneObject? Find(string label) =>
        Live.All<Button>()
            .ToArray()
            .FirstOrDefault(button => button.IsLive && button.Name.Contains(label, StringComparison.Ordinal))
            ?.Object;

    /// However it ended: the verdict tells how far it came.
    void Finish()
    {
        var line = new ResultLine()
            .Flag("ok", HasMoved && error.Length == 0)
            .Text("error", error)
            .Text("start", Place(start))
            .Text("end", Place(end))
            .Flag("moved", HasMoved)
            .Number("distance", Vector3.Distance(start, end), "0.00")
            .Text("mode", mode)
            .ToString();
        AtomicFile.Write(ResultPath, line);
        Log.Info($"Gold path: {line}");
        Object.Destroy();
    }

    static string Place(Vector3 at) => $"({at.X:F2}, {at.Y:F2}, {at.Z:F2})";

    /// <summary>
    /// A server may hold the port on loopback or on all addresses, so both are tried, and one
    /// failed bind is enough to call it in use.
    /// </summary>
    static bool IsInUse(int port) => !CanBind(IPAddress.Loopback, port) || !CanBind(IPAddress.Any, port);

    static bool CanBind(IPAddress address, int port)
    {
        // Disposed on return, so the trial bind doesn't keep the port from a server that this
        // client starts afterwards.
        using var socket = new Socket(SocketType.Dgram, ProtocolType.Udp);
        try
        {
            socket.Bind(new IPEndPoint(address, port));
        }
        catch (SocketException)
        {
            return false;
        }
        return true;
    }

    /// <summary>
    /// Tells a ship that never spawned from one that spawned for another owner: the session's
    /// state, then at most six ships with their owners.
    /// </summary>
    static string Diagnose()
    {
        const int ships = 6;
        var session = NetSession.Current;
        var seen = Live.All<ShipMotor>()
            .ToArray()
            .Take(ships)
            .Select(static ship =>
                $" | {ship.Name} act={ship.Object.IsActive} spawned={ship.IsSpawned} owner={ship.OwnerId} isOwner={ship.IsOwner}"
            );
        return $"scene={Scenes.Current} client={session.IsClient} server={session.IsServer} connected={session.IsConnected} id={session.LocalClient}"
            + string.Concat(seen);
    }
}
