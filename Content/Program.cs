using Harrowdeep.Content;

// Harrowdeep.Content sheets FOLDER: contact sheets of the interface's pictures.
if (args is ["sheets", var sheets])
{
    Packages.Install();
    Sheets.Write(sheets);
    return 0;
}

// Harrowdeep.Content vistas FOLDER NAME [SHRINK]: the painted scenes and pictures of ships with that in their names.
if (args is ["vistas", var album, var part, ..])
{
    Packages.Install();
    Directory.CreateDirectory(album);
    foreach (var scenes in new[] { IntroPictures.All, HarbourPictures.All, EventPictures.All })
        scenes.Write(album, part, args.Length > 3 ? int.Parse(args[3]) : 2);
    ShipPictures.Write(album, part);
    return 0;
}

// Harrowdeep.Content MODULE VERSION FOLDER: makes what changed and packs the release that the starter plays.
if (args is not [var module, var version, var folder])
{
    Console.Error.WriteLine("Usage: Harrowdeep.Content <game module> <version> <output folder>");
    return 2;
}

var cache = Directory.CreateDirectory(Repository.PathOf("out/content")).FullName;
using var onlyOne = Release.TakeLock(cache);
try
{
    Packages.Install();
    var steps = Step.All().ToList();
    Parallel.ForEach(steps, step =>
    {
        try
        {
            step.Run(cache);
        }
        catch (Exception e)
        {
            throw new InvalidOperationException($"{step.Name}: {e}", e);
        }
    });
    new Release(folder, version).Pack(steps.Select(s => s.Made), module);
    return 0;
}
catch (Exception e)
{
    // In this form the build shows it as its own error.
    foreach (var cause in e is AggregateException many ? many.InnerExceptions : [e])
        Console.Error.WriteLine($"Content : error : {cause.Message.ReplaceLineEndings(" ")}");
    return 1;
}
