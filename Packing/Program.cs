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
catch (PackingException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
