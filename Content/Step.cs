using System.Diagnostics;
using System.Reflection;

namespace Harrowdeep.Content;

/// One named piece of the content build, with the bundle that holds what it made last.
sealed class Step(string name, string[] reads, MethodInfo make)
{
    const BindingFlags AnyStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    public string Name { get; } = name;

    /// What was made is named by the state of everything it was made from.
    public string Made { get; private set; } = "";

    /// Every marked method of this program, by name.
    public static IEnumerable<Step> All() =>
        from type in typeof(Step).Assembly.GetTypes()
        from method in type.GetMethods(AnyStatic)
        let mark = method.GetCustomAttribute<StepAttribute>()
        where mark != null
        orderby mark.Name
        select new Step(mark.Name, mark.Reads, method);

    public void Run(string cache)
    {
        var clock = Stopwatch.StartNew();
        Made = Path.Combine(cache, $"{Name}-{Fingerprint()}");
        if (File.Exists(Made))
            return;
        var output = new Output();
        make.CreateDelegate<Action<Output>>()(output);
        output.Write(Made);
        foreach (var old in Directory.GetFiles(cache, Name + "-*"))
            if (old != Made && Path.GetFileName(old).Length == Path.GetFileName(Made).Length)
                File.Delete(old);
        Console.WriteLine($"Content: {Name}, {output.Count} assets in {clock.Elapsed.TotalSeconds:0.0} s");
    }

    string Fingerprint()
    {
        var print = new Fingerprint();
        foreach (var file in Sources.Behind(make.DeclaringType!))
            print.Add(file);
        foreach (var library in typeof(Step).Assembly.GetReferencedAssemblies())
            if (!library.Name!.StartsWith("Harrowdeep", StringComparison.Ordinal))
                print.Add(library.FullName, []);
        foreach (var read in reads)
            print.AddAll(read.StartsWith('@') ? Path.Combine(Repository.Package(read), "package.json") : Repository.PathOf(read));
        return print.ToString();
    }
}
