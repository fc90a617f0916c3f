/*
 * Runs the network source generator over small C# samples held in memory and checks which of them
 * it refuses. The theory compiles a sample against References.All, lets NetGenerator add its code
 * and compares the ids of the reported faults with the expected one. A sample without a fault must
 * also compile together with the generated code.
 */
using Harrowdeep.Engine.Generator;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Harrowdeep.Tests;

public sealed class NetGeneratorTests
{
    /// <summary>
    /// The rows cover a class that isn't partial or is generic (NET001), a type that can't be sent
    /// (NET002), a value without a setter (NET003) and a call without its On method (NET004).
    /// </summary>
    [Theory]
    [InlineData("public partial class Ship : NetComponent { [NetValue] public partial float Hull { get; set; } }", null)]
    [InlineData("public class Ship : NetComponent { [NetValue] public partial float Hull { get; set; } }", "NET001")]
    [InlineData("public partial class Ship<T> : NetComponent { [NetValue] public partial float Hull { get; set; } }", "NET001")]
    [InlineData("public partial class Ship : NetComponent { [NetValue] public partial object Hull { get; set; } }", "NET002")]
    [InlineData("public partial class Ship : NetComponent { [ClientCall] public partial void Hit(Ship by); void OnHit() { } }", "NET002")]
    [InlineData("public partial class Ship : NetComponent { [NetValue] public partial float Hull { get; } }", "NET003")]
    [InlineData("public partial class Ship : NetComponent { [ServerCall] public partial void Fire(); }", "NET004")]
    public void What_cannot_travel_is_refused_with_a_reason(string code, string? fault)
    {
        var compilation = CSharpCompilation.Create(
            "Sample",
            [CSharpSyntaxTree.ParseText("using Harrowdeep.Engine;\n" + code)],
            References.All,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary)
        );
        CSharpGeneratorDriver.Create(new NetGenerator()).RunGeneratorsAndUpdateCompilation(compilation, out var whole, out var faults);
        // Compares whole lists, so a second fault or a repeated one fails as well.
        Assert.Equal(fault == null ? [] : [fault], faults.Select(f => f.Id));
        if (fault == null)
            Assert.Empty(whole.GetDiagnostics().Where(d => d.Severity == DiagnosticSeverity.Error));
    }
}

/// What a sample needs to compile.
static class References
{
    /// <summary>
    /// The runtime keeps the paths of its assemblies in one string, joined by the path separator.
    /// The engine's own assembly is added, and Distinct drops it again if it was listed already.
    /// </summary>
    public static readonly MetadataReference[] All =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Append(typeof(Thing).Assembly.Location)
            .Distinct()
            .Select(path => MetadataReference.CreateFromFile(path)),
    ];
}
