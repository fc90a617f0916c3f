/*
 * Turns one marked partial property, a single value or a `NetList`, into the text of its generated
 * parts. The constructor gathers type, limit, accessors and handler and adds complaints to the
 * shared list. The string properties then format the description, the switch cases that write and
 * read it, and the property body. They use `wire` without asking for null, so they may be called
 * only when no fault was found.
 */
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Harrowdeep.Engine.Generator;

/// A partial property that the server writes, or a list.
sealed class ValueModel
{
    readonly string name,
        modifiers,
        handler;
    readonly int number,
        maxBytes;
    readonly WireType? wire;
    readonly bool isOwnerOnly,
        hasHandler;
    /// <summary>
    /// Fallbacks that keep the fields filled when an accessor is missing, which is a fault anyway.
    /// </summary>
    readonly string getter = "get",
        setter = "set";

    public ValueModel(IPropertySymbol property, AttributeData mark, int number, List<Diagnostic> faults)
    {
        (name, this.number) = (property.Name, number);
        handler = $"On{name}Changed";
        // The handler is optional: without one, no fault is raised and `Storing` picks the shorter
        // setter.
        hasHandler = property.ContainingType.GetMembers(handler).Length > 0;
        // An enum based on byte arrives here as its number; any such argument other than zero
        // marks the value as the owner's alone.
        isOwnerOnly = mark.ConstructorArguments.Any(a => a.Value is byte and not 0);
        // If the name isn't given, FirstOrDefault answers an empty pair whose value is null, and
        // the limit becomes int.MaxValue, meaning none.
        maxBytes = mark.NamedArguments.FirstOrDefault(a => a.Key == "MaxBytes").Value.Value as int? ?? int.MaxValue;
        IsList = property.Type is INamedTypeSymbol { Name: "NetList", TypeArguments.Length: 1 };
        // For a list the element type has to travel, and the limit holds for each element, not for
        // the list.
        wire = WireType.Of(IsList ? ((INamedTypeSymbol)property.Type).TypeArguments[0] : property.Type, maxBytes);
        // A span may travel as an argument of a call, but it can't be kept in a field or list, so
        // it is refused here.
        if (wire == null || wire.Name.Contains("ReadOnlySpan"))
            faults.Add(Diagnostic.Create(Faults.BadType, property.Locations[0], name, property.Type.ToDisplayString()));

        var syntax = (PropertyDeclarationSyntax)property.DeclaringSyntaxReferences[0].GetSyntax();
        modifiers = syntax.Modifiers.ToString();
        // Keeps each accessor with its own modifiers, such as `private set`, because the generated
        // half must repeat them. A property written with an arrow has no accessor list and ends up
        // without `get`.
        var accessors = syntax.AccessorList?.Accessors.ToDictionary(a => a.Kind(), a => $"{a.Modifiers} {a.Keyword}".Trim()) ?? [];
        accessors.TryGetValue(SyntaxKind.GetAccessorDeclaration, out var get);
        accessors.TryGetValue(SyntaxKind.SetAccessorDeclaration, out var set);
        // The last test is true for a list with `set` and for a single value without it. `init` is
        // another kind of accessor and counts as no `set`.
        if (!syntax.Modifiers.Any(SyntaxKind.PartialKeyword) || get == null || IsList != (set == null))
        {
            var rule = IsList ? "must be partial with get alone" : "must be partial with get and set";
            faults.Add(Diagnostic.Create(Faults.BadMember, property.Locations[0], name, rule));
        }
        (getter, setter) = (get ?? getter, set ?? setter);
    }

    public bool IsList { get; }
    public string ListField => "net" + name;
    public string Member => $"new(\"{name} {(IsList ? "list of " : "")}{wire!.Signature}\"{(isOwnerOnly ? ", true" : "")})";
    /// <summary>
    /// Both this and `Reading` are bodies of switch cases, hence the `break`. `this.` keeps a
    /// property apart from a local of the same name.
    /// </summary>
    public string Writing => IsList ? $"this.{name}.Write(netTo, netIsWhole); break;" : wire!.Write("netTo", "this." + name) + "; break;";
    /// <summary>
    /// A single value is assigned through its own setter, so the cut and the change handler also
    /// run when it arrives.
    /// </summary>
    public string Reading => IsList ? $"this.{name}.Read(ref netFrom); break;" : $"this.{name} = {wire!.Read("netFrom")}; break;";

    /// <summary>
    /// A list is made when the property is first read; until then its field is null. In the setter
    /// the three braces give one literal brace and then the inserted `Cut`.
    /// </summary>
    public string Declaration =>
        IsList
            ? $$"""

                    Engine::NetList<{{wire!.Name}}>? {{ListField}};
                    {{modifiers}} Engine::NetList<{{wire.Name}}> {{name}} => {{ListField}} ??= new(this, {{number}}, new(
                        static (to, item) => {{wire.Write("to", "item")}},
                        static (ref Engine::NetReader from) => {{wire.Read("from")}}));

                """
            : $$"""

                    {{modifiers}} {{wire!.Name}} {{name}}
                    {
                        {{getter}};
                        {{setter}}
                        {{{Cut}}{{Storing}}
                        }
                    }

                """;

    /// <summary>
    /// Runs before `NetSet`, so the text is compared and stored in its shortened form.
    /// </summary>
    string Cut => !wire!.IsText || maxBytes == int.MaxValue ? "" : $"\n            value = Engine::NetText.Cut(value, {maxBytes});";

    /// <summary>
    /// The old value must be taken first, as `NetSet` gets the field by reference. If that answers
    /// false, the handler isn't called. An exception from the handler goes to `NetFault` and
    /// doesn't reach whoever set the property.
    /// </summary>
    string Storing =>
        !hasHandler
            ? $"\n            NetSet(ref field, value, {number});"
            : $$"""

                            var old = field;
                            if (!NetSet(ref field, value, {{number}})) return;
                            try { {{handler}}(old, value); }
                            catch (global::System.Exception fault) { NetFault(nameof({{handler}}), fault); }
                """;
}
