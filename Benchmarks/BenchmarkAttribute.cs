namespace Harrowdeep.Benchmarks;

/// Marks a static method that measures something: `static int Run(string[] arguments)`, answering the exit code.
[AttributeUsage(AttributeTargets.Method)]
sealed class BenchmarkAttribute(string name, string what) : Attribute
{
    public string Name { get; } = name;
    public string What { get; } = what;
}
