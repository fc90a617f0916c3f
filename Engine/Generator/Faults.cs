/*
 * Holds the diagnostics that the generator's models and `ThingAnalyzer` report, each with a text
 * whose placeholders are filled by position where the diagnostic is created. An error found by a
 * model keeps its component from being generated, while `BlindTest` is a warning about
 * hand-written code.
 */
using Microsoft.CodeAnalysis;

namespace Harrowdeep.Engine.Generator;

/// What the generator and the analyzer complain about.
static class Faults
{
    const string Category = "Harrowdeep";

    public static readonly DiagnosticDescriptor BadShape = Error(
        "NET001",
        "Networked component cannot be written",
        "{0} must be a partial class of its own file level, not generic, visible in its assembly, and derive from NetComponent directly"
    );

    public static readonly DiagnosticDescriptor BadType = Error(
        "NET002",
        "Type cannot travel",
        "{0} has the type {1}, which cannot travel: use numbers, bool, string, enums, vectors, quaternions or bytes"
    );

    /// <summary>
    /// The second placeholder takes the rest of the sentence, such as "must be partial with get
    /// alone".
    /// </summary>
    public static readonly DiagnosticDescriptor BadMember = Error("NET003", "Networked member cannot be written", "{0} {1}");

    /// <summary>
    /// The text already says `void`, so the second argument begins with the handler's name.
    /// </summary>
    public static readonly DiagnosticDescriptor NoHandler = Error(
        "NET004",
        "Call without handler",
        "{0} needs the method that runs it: void {1}"
    );

    /// <summary>
    /// Filled with the test as written in the message, such as `?.`, and the type's short name.
    /// </summary>
    public static readonly DiagnosticDescriptor BlindTest = new(
        "THING001",
        "Test that passes over destruction",
        "{0} takes a destroyed {1} for a living one: use if (thing), or thing.OrNull() in front",
        Category,
        DiagnosticSeverity.Warning,
        true
    );

    static DiagnosticDescriptor Error(string id, string title, string text) =>
        new(id, title, text, Category, DiagnosticSeverity.Error, true);
}
