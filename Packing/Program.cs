using Harrowdeep.Packing;

// Harrowdeep.Packing [--to FOLDER] [--stamp yyyyMMddHHmm] [--encipher]: see README.md. ./pack builds what this packs.
// Harrowdeep.Packing --icon FILE: writes the icon that the build puts into Windows' program.
try
{
    var root = Sources.Root;
    if (CommandLine.Get("--icon") is { } icon)
    {
        ProgramIcon.Write(Path.Combine(root, "out/game/Data/hot", HotManifest.Resources), Path.GetFullPath(icon));
        return 0;
    }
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
