/*
 * Warns where a null test is applied to a value that may be a destroyed `Thing`. Three callbacks,
 * for operators, patterns and comparisons, find the tested operand and hand it to `Check`, which
 * reports it unless its type is no `Thing` or `IsFresh` recognises a recent look-up. Comparisons
 * are narrowed further, to members declared outside the engine's namespace. `Plain` strips
 * conversions throughout, so a cast doesn't hide the value behind it.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Harrowdeep.Engine.Generator;

/// Finds tests for null that would take a destroyed object or component for a living one.
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ThingAnalyzer : DiagnosticAnalyzer
{
    const string EngineNames = "Harrowdeep.Engine";

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [Faults.BlindTest];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        // Callbacks may run at the same time on several threads, so they are static and keep
        // nothing between calls.
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(
            CheckOperator,
            OperationKind.ConditionalAccess,
            OperationKind.Coalesce,
            OperationKind.CoalesceAssignment
        );
        context.RegisterOperationAction(CheckPattern, OperationKind.IsPattern);
        context.RegisterOperationAction(CheckComparison, OperationKind.Binary);
    }

    static void CheckOperator(OperationAnalysisContext context)
    {
        // In each case the operand whose null decides is checked, not the one that is used
        // afterwards.
        switch (context.Operation)
        {
            case IConditionalAccessOperation access:
                Check(context, access.Operation, "?.");
                break;
            case ICoalesceOperation choice:
                Check(context, choice.Value, "??");
                break;
            case ICoalesceAssignmentOperation filling:
                Check(context, filling.Target, "??=");
                break;
        }
    }

    static void CheckPattern(OperationAnalysisContext context)
    {
        var test = (IIsPatternOperation)context.Operation;
        // One `not` is peeled off, so `is not null` is treated like `is null` and reported under
        // that name.
        var pattern = test.Pattern is INegatedPatternOperation not ? not.Pattern : test.Pattern;
        if (pattern is IConstantPatternOperation constant && IsNull(constant.Value))
            Check(context, test.Value, "is null");
        // Naming the result makes no difference: `is { } door` is reported too. With a property
        // inside the braces it isn't.
        if (pattern is IRecursivePatternOperation { PropertySubpatterns.Length: 0 })
            Check(context, test.Value, "is { }");
    }

    /// Only what the game itself keeps is suspicious: its field or property may have outlived the thing it names.
    static void CheckComparison(OperationAnalysisContext context)
    {
        var test = (IBinaryOperation)context.Operation;
        if (test.OperatorKind is not (BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals))
            return;
        // Null may stand on either side. If both sides are null, the left one is chosen and falls
        // through below, since it is no member.
        var thing =
            IsNull(test.RightOperand) ? test.LeftOperand
            : IsNull(test.LeftOperand) ? test.RightOperand
            : null;
        // Locals, parameters and calls are let through here, and so are members that the engine
        // declares; `Check` still has the last word on the rest.
        if (thing != null && Plain(thing) is IMemberReferenceOperation { Member: var member } && !IsEngine(member))
            Check(context, thing, test.OperatorKind == BinaryOperatorKind.Equals ? "== null" : "!= null");
    }

    static void Check(OperationAnalysisContext context, IOperation value, string test)
    {
        // Must come before the type is asked for: in `(object)door ?? other` the conversion has
        // the type object, and only the operand shows the `Thing`.
        value = Plain(value);
        if (!IsThing(value.Type) || IsFresh(value))
            return;
        context.ReportDiagnostic(Diagnostic.Create(Faults.BlindTest, context.Operation.Syntax.GetLocation(), test, value.Type!.Name));
    }

    /// Look-ups answer a living thing or null: methods, the engine's static properties, and variables just set from them.
    /// An optional parameter is asked whether it was given.
    static bool IsFresh(IOperation value) =>
        Plain(value) switch
        {
            IInvocationOperation => true,
            IPropertyReferenceOperation { Property: { IsStatic: true } property } => IsEngine(property),
            IParameterReferenceOperation { Parameter.HasExplicitDefaultValue: true } => true,
            IConditionalAccessOperation chain => IsFresh(chain.WhenNotNull),
            ILocalReferenceOperation { Local: var local, SemanticModel: { } model } => local
                .DeclaringSyntaxReferences.FirstOrDefault()
                ?.GetSyntax()
                is VariableDeclaratorSyntax { Initializer.Value: { } start }
                && start.SyntaxTree == model.SyntaxTree
                && model.GetOperation(start) is { } first
                && IsFresh(first),
            _ => false,
        };

    /// <summary>
    /// Goes down through nested conversions, but stops at a user-defined operator, because that may
    /// answer a different object.
    /// </summary>
    static IOperation Plain(IOperation value) =>
        value is IConversionOperation { OperatorMethod: null } conversion ? Plain(conversion.Operand) : value;

    /// <summary>
    /// The compiler often wraps a null literal in a conversion to the other operand's type, so that
    /// is removed first.
    /// </summary>
    static bool IsNull(IOperation value) => Plain(value).ConstantValue is { HasValue: true, Value: null };

    static bool IsThing(ITypeSymbol? type)
    {
        // A type parameter has no useful base type, so its constraints are asked, also through
        // another parameter: with `T : U` and `U : Thing`, T counts. Without constraints it
        // doesn't.
        if (type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(IsThing);
        // Begins with the type itself, so `Thing` counts as well as its heirs. A null type, as a
        // bare null literal has, gives false.
        for (; type != null; type = type.BaseType)
            if (type.Name == "Thing" && IsEngine(type))
                return true;
        return false;
    }

    /// <summary>
    /// Exactly this namespace; those nested in it don't count.
    /// </summary>
    static bool IsEngine(ISymbol symbol) => symbol.ContainingNamespace.ToDisplayString() == EngineNames;
}
