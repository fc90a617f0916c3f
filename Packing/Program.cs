using Harrowdeep.Packing;

// Harrowdeep.Packing [--to FOLDER] [--stamp yyyyMMddHHmm] [--encipher]: see README.md. ./pack builds what this packs.
try
{
    var root = Sources.Root;
    var to = Path.GetFullPath(CommandLine.Get("--to") ?? Path.Combine(root, "out/release"));
    var release = new Release(root, CommandLine.Get("--stamp") ?? Stamp.At(DateTime.UtcNow), CommandLine.Has("--encipher"));
    release.Pack(to);
    return 0;
}
catch (Exception e) when (e is PackingException or AggregateException { InnerException: PackingException })
{
    Console.Error.WriteLine((e.InnerException ?? e).Message);
    return 1;
}
