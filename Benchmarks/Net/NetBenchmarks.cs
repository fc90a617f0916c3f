/*
 * Gives each network measurement a command name, turns its words into numbers and switches, and
 * passes on the answer of the class that does the work.
 */
namespace Harrowdeep.Benchmarks;

/// The measurements of the network by name, with their arguments.
static class NetBenchmarks
{
    [Benchmark("net-ends", "processes that quit or are killed: who notices what, and when")]
    static int Ends(string[] _) => NetEnds.Run();

    [Benchmark("net-joins", "[count]: clients join and leave; what is left of them on the server")]
    static int Joins(string[] a) => NetJoins.Run(Number(a, 0, 1000));

    [Benchmark("net-flood", "plain|secure [count]: random, damaged and repeated datagrams, 20,000 a second, on this machine only")]
    static int Flood(string[] a) => NetFlood.Run(IsSecure(a), Number(a, 1, 1_000_000));

    [Benchmark("net-load", "plain|secure [count]: clients at 30 ticks a second; the server's use of one core")]
    static int Load(string[] a) => NetLoad.Run(IsSecure(a), Number(a, 1, 64));

    [Benchmark("net-chat", "[count]: captains who talk; the server's use of one core, and what each reads")]
    static int Talk(string[] a) => NetChat.Run(Number(a, 0, 256));

    /// <summary>
    /// Both arguments are required here and in the client below; a missing one throws instead of
    /// falling back.
    /// </summary>
    [Benchmark("net-server", "port certificate: the server process that the others start")]
    static int Server(string[] a) => NetServerProcess.Run(int.Parse(a[0]), a[1]);

    [Benchmark("net-client", "port certificate: the client process that the others start")]
    static int Client(string[] a) => NetClientProcess.Run(int.Parse(a[0]), a[1]);

    /// <summary>
    /// Only the exact word secure counts; anything else, or no argument, means plain.
    /// </summary>
    static bool IsSecure(string[] arguments) => arguments.FirstOrDefault() == "secure";

    /// <summary>
    /// Places count from 0: for "secure 500", place 1 gives 500, and for "secure" alone the
    /// fallback. Text that is not a whole number throws.
    /// </summary>
    public static int Number(string[] arguments, int place, int otherwise) =>
        arguments.Length > place ? int.Parse(arguments[place]) : otherwise;
}
