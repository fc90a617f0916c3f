using Harrowdeep.Benchmarks;

return args switch
{
    ["net-server", var port, var pem, ..] => NetServerProcess.Run(int.Parse(port), pem),
    ["net-client", var port, var pem, ..] => NetClientProcess.Run(int.Parse(port), pem),
    ["net-ends", ..] => NetEnds.Run(),
    ["net-joins", .. var rest] => NetJoins.Run(rest is [var count, ..] ? int.Parse(count) : 1000),
    ["net-flood", var wire, .. var rest] => NetFlood.Run(wire == "secure", rest is [var count, ..] ? int.Parse(count) : 1_000_000),
    ["net-load", var wire, .. var rest] => NetLoad.Run(wire == "secure", rest is [var count, ..] ? int.Parse(count) : 64),
    _ => Usage(),
};

static int Usage()
{
    Console.WriteLine("""
        net-ends                       processes that quit or are killed: who notices what, and when
        net-joins [count]              clients join and leave; what is left of them on the server
        net-flood plain|secure [count] random, damaged and repeated datagrams, 20,000 a second, on this machine only
        net-load plain|secure [count]  clients at 30 ticks a second; the server's use of one core
        """);
    return 1;
}
