/*
 * Turns one marked partial method into the text of its generated parts. The constructor reads
 * symbol and syntax once, keeps what it learns in readonly fields and adds each complaint to the
 * caller's list instead of throwing. `Member`, `Running` and `Declaration` then only put strings
 * together from those fields. Signature, writes, reads and handler call all walk `arguments` in
 * the same order, which is what makes the sending and the receiving side agree.
 */
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Harrowdeep.Engine.Generator;

/// A partial method that runs on another peer.
sealed class CallModel
{
    /// Clients cannot make the server read longer texts than this, unless a parameter says so.
    const int TextFromClient = 1000;

    /// <summary>
    /// The last two stay empty where they don't apply, so the templates can insert them without
    /// asking.
    /// </summary>
    readonly string name,
        modifiers,
        guard = "",
        hearers = "";
    /// <summary>
    /// Stands as a literal in the generated sending calls, which name the method by it alone.
    /// </summary>
    readonly int number;
    readonly bool isToServer,
        isDeveloperOnly;
    /// <summary>
    /// Name of the leading parameter that picks a single receiver; null when the call goes to an
    /// audience.
    /// </summary>
    readonly string? toClient;
    readonly List<(string Name, WireType Wire)> arguments = [];

    public CallModel(IMethodSymbol method, AttributeData mark, int number, bool isToServer, List<Diagnostic> faults)
    {
        (name, this.number, this.isToServer) = (method.Name, number, isToServer);
        var syntax = (MethodDeclarationSyntax)method.DeclaringSyntaxReferences[0].GetSyntax();
        modifiers = syntax.Modifiers.ToString();
        var isPlain = method.ReturnsVoid && !method.IsGenericMethod && !method.IsStatic;
        if (!isPlain || syntax.Body != null || !syntax.Modifiers.Any(SyntaxKind.PartialKeyword))
            faults.Add(Diagnostic.Create(Faults.BadMember, method.Locations[0], name, "must be a partial void method without a body"));

        foreach (var parameter in method.Parameters)
        {
            // Accepted only in first place and only in calls to clients. It chooses the receiver
            // and doesn't travel, so it stays out of `arguments`; anywhere else the type has to
            // pass `WireType.Of` like the others.
            if (!isToServer && parameter.Ordinal == 0 && parameter.Type.Name == "ToClient")
            {
                toClient = parameter.Name;
                continue;
            }
            var limiter = parameter.GetAttributes().FirstOrDefault(a => a.AttributeClass?.Name == "MaxBytesAttribute");
            var limit = limiter?.ConstructorArguments[0].Value as int?;
            var isText = parameter.Type.SpecialType == SpecialType.System_String;
            // A string sent to the server without the attribute gets 1000, with a limit of 200 it
            // gets 200; a string to clients, or a number, gets int.MaxValue, which means no limit.
            var wire = WireType.Of(parameter.Type, limit ?? (isToServer && isText ? TextFromClient : int.MaxValue));
            // ref, in and out are refused too. The parameter is then missing from `arguments`,
            // which does no harm as long as a model with faults is never written out.
            if (wire == null || parameter.RefKind != RefKind.None)
                faults.Add(Diagnostic.Create(Faults.BadType, parameter.Locations[0], parameter.Name, parameter.Type.ToDisplayString()));
            else
                arguments.Add((parameter.Name, wire));
        }

        var given = mark.ConstructorArguments;
        // Without a key the guard stays empty and rate and burst aren't looked at. FormatLiteral
        // adds the quotes and escapes, so a key may hold quotes or backslashes.
        if (isToServer && given[0].Value is string key)
            guard = $", Key: {SymbolDisplay.FormatLiteral(key, true)}, Rate: {Number(given[1])}, Burst: {Number(given[2])}";
        var developer = method.GetAttributes().FirstOrDefault(a => a.AttributeClass?.Name == "DeveloperOnlyAttribute");
        isDeveloperOnly = isToServer && developer != null;
        if (isDeveloperOnly)
            guard += ", IsDeveloperOnly: true";
        // Named arguments, so each part can be left out on its own. A null refusal adds nothing.
        if (isDeveloperOnly && developer!.ConstructorArguments[0].Value is string refusal)
            guard += $", Refusal: {SymbolDisplay.FormatLiteral(refusal, true)}";
        // An enum in an attribute arrives as its bare number, hence the cast: 1 becomes
        // `(Engine::NetAudience)1`.
        if (!isToServer)
            hearers = $"(Engine::NetAudience){given[0].Value}";
        // Asks by name alone, and only in the type itself, not its bases; wrong parameters show up
        // later, when the generated call is compiled. Has to follow the loop, since the message
        // lists the parameters collected there.
        if (method.ContainingType.GetMembers("On" + name).Length == 0)
            faults.Add(Diagnostic.Create(Faults.NoHandler, method.Locations[0], name, $"On{name}({string.Join(", ", HandlerParameters)})"));
    }

    /// <summary>
    /// Holds types but no parameter names: a call `Say` to the server with one plain string begins
    /// `new("Say(string:1000)"`. Renaming a parameter leaves this text alone, changing its type or
    /// limit doesn't.
    /// </summary>
    public string Member => $"new(\"{name}({string.Join(", ", arguments.Select(a => a.Wire.Signature))})\"{guard})";

    public string Running
    {
        // Everything is read into locals first and the handler runs only if `IsWhole` still holds
        // afterwards, so it never sees arguments from a message that failed that test.
        get
        {
            // The line break and sixteen spaces put the next read, or the check behind the last
            // one, at the right depth in the template.
            var reads = string.Concat(arguments.Select(a => $"var {a.Name} = {a.Wire.Read("netFrom")};\n                "));
            return $$"""

                            {
                                {{reads}}if (!netFrom.IsWhole) return false;
                                {{Handler("netCaller")}};
                                return true;
                            }
                """;
        }
    }

    /// <summary>
    /// To the server: with authority the handler runs on the spot and nothing is sent; otherwise a
    /// null writer drops the call quietly. To clients: sending and hearing are separate questions,
    /// so one call may do both, either or neither.
    /// </summary>
    public string Declaration =>
        isToServer
            ? $$"""

                    {{modifiers}} void {{name}}({{Parameters}})
                    {
                        if (HasAuthority) { {{OwnPermission}}{{Handler("new Engine::Caller(0)")}}; return; }
                        if (NetCallServer({{number}}) is not { } netTo) return;
                {{Writes("        ")}}    }

                """
            : $$"""

                    {{modifiers}} void {{name}}({{Parameters}})
                    {
                        if ({{Sending}} is { } netTo)
                        {
                {{Writes("            ")}}        }
                        if (NetHears({{toClient ?? hearers}})) {{Handler("")}};
                    }

                """;

    /// <summary>
    /// Stands directly before the handler call and governs that one statement; the `return` behind
    /// it runs either way.
    /// </summary>
    string OwnPermission => isDeveloperOnly ? $"if (NetAllowsDeveloper({number})) " : "";

    string Sending => toClient == null ? $"NetCallClients({number}, {hearers})" : $"NetCallClient({number}, {toClient})";

    /// <summary>
    /// The receiver goes back to the front, because the generated half must repeat the parameters
    /// of the declared half exactly.
    /// </summary>
    string Parameters => string.Join(", ", (toClient == null ? [] : new[] { $"Engine::ToClient {toClient}" }).Concat(Typed));

    /// <summary>
    /// What the handler must accept: the caller comes first for server calls, while a `ToClient`
    /// receiver is not passed on.
    /// </summary>
    IEnumerable<string> HandlerParameters => (isToServer ? new[] { "in Caller caller" } : []).Concat(Typed);
    IEnumerable<string> Typed => arguments.Select(a => $"{a.Wire.Name} {a.Name}");

    string Writes(string indent) => string.Concat(arguments.Select(a => $"{indent}{a.Wire.Write("netTo", a.Name)};\n"));

    string Handler(string caller) =>
        $"On{name}({string.Join(", ", (isToServer ? new[] { caller } : []).Concat(arguments.Select(a => a.Name)))})";

    /// <summary>
    /// The invariant culture keeps a decimal comma out of the generated code: 0.5 becomes `0.5f`.
    /// The constant must be a float, as unboxing any other type throws.
    /// </summary>
    static string Number(TypedConstant value) => ((float)value.Value!).ToString("R", CultureInfo.InvariantCulture) + "f";
}
