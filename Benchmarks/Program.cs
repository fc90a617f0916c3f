/*
 * Finds the static methods marked as benchmarks by reflection, runs the one that the first
 * argument names and returns its exit code, or lists them all and returns 2.
 */
using System.Reflection;
using Harrowdeep.Benchmarks;

// The first argument picks the benchmark; the rest is its own.
const BindingFlags AnyStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
// Delegates are made for all marked methods at once, so a single one with another signature would
// stop the whole program.
var all = (
    from type in Assembly.GetExecutingAssembly().GetTypes()
    from method in type.GetMethods(AnyStatic)
    let mark = method.GetCustomAttribute<BenchmarkAttribute>()
    where mark != null
    orderby mark.Name
    select (mark.Name, mark.What, Run: method.CreateDelegate<Func<string[], int>>())
).ToList();

if (all.Find(b => b.Name == args.FirstOrDefault()) is { Run: { } run })
    return run(args[1..]);
foreach (var (name, what, _) in all)
    Console.WriteLine($"{name, -16} {what}");
return 2;
