/*
 * Runs inside the compiler and adds one source text for each networked component. Classes with a
 * base list are picked by syntax, `Describe` turns the fitting ones into a model, and the output
 * step either reports the model's faults or adds what it writes.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using System.Threading;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Text;

namespace Harrowdeep.Engine.Generator;

/// Writes the bodies of networked components: values, server calls and client calls, typed, without reflection.
[Generator(LanguageNames.CSharp)]
public sealed class NetGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // The first test sees syntax only and is cheap; symbols are looked up just for the nodes
        // that pass it.
        var components = context.SyntaxProvider.CreateSyntaxProvider(
            static (node, _) => node is ClassDeclarationSyntax { BaseList: not null },
            static (found, cancel) => Describe(found, cancel)
        );
        context.RegisterSourceOutput(components, static (output, component) =>
        {
            if (component == null)
                return;
            foreach (var fault in component.Faults)
                output.ReportDiagnostic(fault);
            // One fault stops the whole component. The models rely on this: their templates use
            // types that are null after a fault.
            if (component.Faults.Count > 0)
                return;
            // The name must be unique, since AddSource throws on a repeated one.
            output.AddSource(component.FullName + ".g.cs", SourceText.From(component.Write(), Encoding.UTF8));
        });
    }

    static NetComponentModel? Describe(GeneratorSyntaxContext found, CancellationToken cancel)
    {
        if (found.SemanticModel.GetDeclaredSymbol(found.Node, cancel) is not INamedTypeSymbol type)
            return null;
        // One declaration of a type cut into several files has the base list; should two have it, the first writes.
        var declarations = type.DeclaringSyntaxReferences.Select(r => r.GetSyntax(cancel)).OfType<ClassDeclarationSyntax>();
        // Always finds one, as the node at hand has a base list itself. With base lists in two
        // declarations both arrive here, and only the first gets past the next test.
        var first = declarations.First(c => c.BaseList != null);
        if (first != found.Node || !IsNetComponent(type))
            return null;
        var model = new NetComponentModel(type);
        return model.IsEmpty ? null : model;
    }

    static bool IsNetComponent(INamedTypeSymbol type)
    {
        // Starts above the type, so `NetComponent` itself doesn't count, while indirect heirs do.
        for (var above = type.BaseType; above != null; above = above.BaseType)
            if (above.Name == "NetComponent" && above.ContainingNamespace.ToDisplayString() == "Harrowdeep.Engine")
                return true;
        return false;
    }
}
