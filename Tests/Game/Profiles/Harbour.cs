using System.Net;
using System.Net.Sockets;
using System.Text;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;

namespace Harrowdeep.Tests.Game.Profiles;

/// A harbour office with a data folder and a clock of its own, asked over real sockets.
sealed class Harbour : IDisposable
{
    /// Each test process has its own: a sea server of another one may still call at a port that was an office's before.
    public static readonly string Secret = $"under the anchor {Guid.NewGuid()}";

    readonly IClockSource usualClock = Clock.Source;
    readonly ManualClock clock;
    readonly LogEar log = new();
    readonly string? secret;
    FileProfileStore? store;

    /// Callers and the office share the pool here; none may wait for the other's threads.
    static Harbour() => ThreadPool.SetMinThreads(128, 128);

    public Harbour(string utc = "2026-12-22 10:15", bool hasSecret = true)
    {
        Clock.Source = clock = new ManualClock(DateTime.Parse(utc));
        secret = hasSecret ? Secret : null;
        Open();
    }

    public string Root { get; } = Directory.CreateTempSubdirectory("harrowdeep").FullName;
    public string Data => Path.Combine(Root, "data");
    public ProfileService Office { get; private set; } = null!;

    /// What was logged since, without the prefix.
    public string Said => log.Said;

    public void Pass(double seconds) => clock.Step(seconds);

    /// The wall clock tells another time of day than it is.
    public void WallClockIsWrongBy(double days) => clock.Error = TimeSpan.FromDays(days);

    /// From the next opening on the disk takes nothing more.
    public bool IsDiskFull { get; set; }

    /// From the next opening this captain's document can't be written.
    public string? Unwritable { get; set; }

    /// Closes in good order, or is struck by a crash, and opens again.
    public void Reopen(bool afterCrash = false)
    {
        if (!afterCrash)
            Office.Stop();
        Open();
    }

    public ProfileResponse Ask(ProfileRequest request) => Json.Read<ProfileResponse>(Say(Json.Write(request) + "\n"))!;

    public ProfileResponse AskAsSeaServer(ProfileRequest request, string server = "emerald", string instance = "")
    {
        (request.secret, request.server, request.instance) = (Secret, server, instance);
        return Ask(request);
    }

    public ProfileResponse Register(string name, string password = "black pearl") =>
        Ask(
            new()
            {
                op = "register",
                user = name,
                pass = password,
            }
        );

    public ProfileResponse Login(string name, string password = "black pearl") =>
        Ask(
            new()
            {
                op = "login",
                user = name,
                pass = password,
            }
        );

    /// What comes back until the office closes the connection.
    public string Say(string text)
    {
        using var socket = Call();
        using var reader = new StreamReader(new NetworkStream(socket));
        var sending = Task.Run(() =>
        {
            socket.Send(Encoding.UTF8.GetBytes(text));
            socket.Shutdown(SocketShutdown.Send);
        });
        var reply = reader.ReadToEnd();
        sending.Wait();
        return reply;
    }

    public Socket Call()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { ReceiveTimeout = 20000 };
        socket.Connect(IPAddress.Loopback, Office.Port);
        return socket;
    }

    public string PathOf(string folder, string id) => Path.Combine(Data, folder, id);

    public string[] Ledger => [.. Directory.GetFiles(PathOf("ledger", "")).Order().SelectMany(File.ReadAllLines)];

    public ProfileData Stored(string uid) => Json.Read<ProfileData>(File.ReadAllText(PathOf("profiles", uid + ".json")))!;

    public string[] Files =>
        [.. Directory.GetFiles(Data, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith("/in-use")).Order()];

    /// Changes a captain's document behind the office's back.
    public void Change(string uid, Action<ProfileData> change)
    {
        var profile = Stored(uid);
        change(profile);
        File.WriteAllText(PathOf("profiles", uid + ".json"), Json.Write(profile));
    }

    public static void Eventually(Func<bool> isTrue, string what)
    {
        for (var i = 0; i < 500; i++)
        {
            if (isTrue())
                return;
            Thread.Sleep(10);
        }
        Assert.Fail(what);
    }

    public void Dispose()
    {
        Office.Stop();
        store!.Dispose();
        log.Dispose();
        Clock.Source = usualClock;
        Directory.Delete(Root, true);
    }

    /// The process that had the folder is gone.
    void Open()
    {
        store?.Dispose();
        store = new FileProfileStore(Data);
        Office = new ProfileService(Data, 0, secret, IsDiskFull || Unwritable != null ? FullDisk.Before(store, Unwritable) : store);
        Office.Start();
    }
}
