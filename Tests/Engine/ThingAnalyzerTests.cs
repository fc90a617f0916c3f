/*
 * Compiles small samples in memory and runs ThingAnalyzer over them. Each case puts one statement
 * into the Frame source, makes sure that the result compiles, and compares the analyzer's messages
 * with the one expected, or with none.
 */
using Harrowdeep.Engine.Generator;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Harrowdeep.Tests;

public sealed class ThingAnalyzerTests
{
    /// <summary>
    /// This is a format string, hence the doubled braces. Braces in the inserted statement stay as
    /// they are, because string.Format doesn't parse its arguments.
    /// </summary>
    const string Frame = """
        using Harrowdeep.Engine;
        class Ship : Component
        {{
            public static Ship? Local;
            public int Hull;
            Ship? target;
            string? text;
            int Test(Ship? given)
            {{
                var found = Get<Ship>();
                {0}
                return 0;
            }}
        }}
        """;

    /// <summary>
    /// The second value is the test as the message names it, not as it is written: "is not null" is
    /// reported as "is null", and "null != target" as "!= null". Null means no report, as for a
    /// plain string or for a local filled by Get.
    /// </summary>
    [Theory]
    [InlineData("return target?.Hull ?? 0;", "?.")]
    [InlineData("return given?.Hull ?? 0;", "?.")]
    [InlineData("var a = target ?? given;", "??")]
    [InlineData("target ??= found;", "??=")]
    [InlineData("if (target is null) return 1;", "is null")]
    [InlineData("if (target is not null) return 1;", "is null")]
    [InlineData("if (target is { } t) return t.Hull;", "is { }")]
    [InlineData("if (Local == null) return 1;", "== null")]
    [InlineData("if (null != target) return 1;", "!= null")]
    [InlineData("if (target) return target.Hull;", null)]
    [InlineData("return target.OrNull()?.Hull ?? 0;", null)]
    [InlineData("return found?.Hull ?? Get<Ship>()?.Hull ?? 0;", null)]
    [InlineData("return found?.Get<Ship>()?.Hull ?? 0;", null)]
    [InlineData("if (Get<Ship>() is { } near) return near.Hull;", null)]
    [InlineData("return Other()?.Hull ?? 0; Ship? Other() => found;", null)]
    [InlineData("if (target is { IsDestroyed: false } near) return near.Hull;", null)]
    [InlineData("if (given == null) return 1;", null)]
    [InlineData("if (Object.Parent == null) return 1;", null)]
    [InlineData("return text?.Length ?? 0;", null)]
    public async Task Tests_for_null_that_pass_over_destruction_are_reported(string line, string? test)
    {
        var compilation = CSharpCompilation.Create(
            "Sample",
            [CSharpSyntaxTree.ParseText(string.Format(Frame, line))],
            References.All,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable)
        );
        // In a sample with errors the types might not resolve, and a case that expects silence
        // would pass for the wrong reason.
        Assert.Empty(compilation.GetDiagnostics().Where(d => d.Severity == DiagnosticSeverity.Error));
        var found = await compilation.WithAnalyzers([new ThingAnalyzer()]).GetAnalyzerDiagnosticsAsync();
        // The whole list is compared, so a second report for the same statement fails too.
        Assert.Equal(
            test == null ? [] : [$"{test} takes a destroyed Ship for a living one: use if (thing), or thing.OrNull() in front"],
            found.Select(d => d.GetMessage())
        );
    }
}
