/*
 * Looks up the engine's types once per compilation, then inspects the operations that can test for
 * null: comparisons, ?., ??, ??=, type tests, patterns and case clauses. Tested reduces each to
 * the tested value and its static type, or to nothing. Check reports it if EngineTypes says that
 * the type can be destroyed and the value isn't a fresh engine result. A call to ReferenceEquals
 * is an invocation, a kind that isn't registered here, so it passes.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Tamsel.Analyzers;

/// <summary>
/// Refuses null tests on references that may hold a destroyed engine object: a destroyed object is not null, so the test would
/// treat it as alive. Results of engine calls may be tested in any way. To ask whether a reference was ever set, write
/// <c>ReferenceEquals(it, null)</c>.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NullTests : DiagnosticAnalyzer
{
    public const string Id = "TAMSEL001";

    private static readonly DiagnosticDescriptor _rule = new(Id, "Null test on an engine object",
        "A destroyed object passes this test as if it lived: ask {0}.Exists(), or go on with {0}.OrNull()",
        "Tamsel", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // If the compilation doesn't know the engine's base type, no operation action is
            // registered and nothing is reported.
            if (EngineTypes.Of(start.Compilation) is not { } engine)
                return;
            start.RegisterOperationAction(operation => Check(operation, engine),
                OperationKind.Binary, OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment,
                OperationKind.IsType, OperationKind.ConstantPattern, OperationKind.DeclarationPattern, OperationKind.TypePattern,
                OperationKind.RecursivePattern, OperationKind.CaseClause);
        });
    }

    private static void Check(OperationAnalysisContext context, EngineTypes engine)
    {
        var (value, type) = Tested(context.Operation);
        // A missing type means that nothing was tested. A missing value doesn't: in door is { Key:
        // null } the inner pattern has a type but no subject, so IsFresh can't exempt it and the
        // message says "it".
        if (type is null || !engine.CanDie(type) || engine.IsFresh(value))
            return;
        string name = value?.Syntax.ToString() ?? "it";
        context.ReportDiagnostic(Diagnostic.Create(_rule, context.Operation.Syntax.GetLocation(), name.Length > 40 ? "it" : name));
    }

    /// <summary>The value that an operation compares with null, and its type. Nothing if it makes no such test.</summary>
    private static (IOperation? Value, ITypeSymbol? Type) Tested(IOperation operation)
    {
        switch (operation)
        {
            case IBinaryOperation { OperatorKind: BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals } comparison:
                return IsNull(comparison.RightOperand) ? Typed(comparison.LeftOperand)
                    : IsNull(comparison.LeftOperand) ? Typed(comparison.RightOperand) : default;
            case IConditionalAccessOperation access:
                return Typed(access.Operation);
            case ICoalesceOperation choice:
                return Typed(choice.Value);
            case ICoalesceAssignmentOperation assignment:
                return Typed(assignment.Target);
            // "is T" on a value of type T is only a null test.
            case IIsTypeOperation test:
                return IsA(test.ValueOperand.Type, test.TypeOperand) ? Typed(test.ValueOperand) : default;
            // Covers a plain case null. A clause with a pattern ends in default, since its pattern
            // arrives as an operation of its own.
            case ISingleValueCaseClauseOperation { Parent: ISwitchCaseOperation { Parent: ISwitchOperation choice } } clause:
                return IsNull(clause.Value) ? Typed(choice.Value) : default;
            case IConstantPatternOperation pattern:
                return IsNull(pattern.Value) ? (Subject(pattern), pattern.InputType) : default;
            case IDeclarationPatternOperation { MatchesNull: false } pattern:
                return IsA(pattern.InputType, pattern.MatchedType) ? (Subject(pattern), pattern.InputType) : default;
            case ITypePatternOperation pattern:
                return IsA(pattern.InputType, pattern.MatchedType) ? (Subject(pattern), pattern.InputType) : default;
            // Takes { } and also { IsOpen: true }: without a narrower type in front, such a
            // pattern first demands a value that isn't null.
            case IRecursivePatternOperation pattern:
                return IsA(pattern.InputType, pattern.MatchedType) ? (Subject(pattern), pattern.InputType) : default;
            default:
                return default;
        }
    }

    /// <summary>
    /// A comparison with null can convert its operand to object, so the type is read beneath the
    /// conversions; otherwise CanDie would see object.
    /// </summary>
    private static (IOperation?, ITypeSymbol?) Typed(IOperation value) => (value, EngineTypes.Bare(value)?.Type);

    /// <summary>
    /// HasValue matters: an operand that isn't constant has a null Value too.
    /// </summary>
    private static bool IsNull(IOperation value) => value.ConstantValue is { HasValue: true, Value: null };

    /// <summary>
    /// True if a value of the first type, unless null, must also be of the other, so that a test
    /// for it can only find null. With Oak derived from Tree, an Oak tested for Tree gives true, a
    /// Tree tested for Oak false.
    /// </summary>
    private static bool IsA(ITypeSymbol? type, ITypeSymbol? other)
    {
        if (other is null || type is null)
            return false;
        for (var at = type; at is not null; at = at.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(at, other))
                return true;
        }
        return type.AllInterfaces.Contains(other, SymbolEqualityComparer.Default);
    }

    /// <summary>The value that a pattern tests. Null if the pattern tests only a part of a value.</summary>
    private static IOperation? Subject(IOperation pattern)
    {
        var at = pattern.Parent;
        // Climbs out of not, and, or: in door is not null, the constant pattern's parent is the
        // negation, and above that stands the test that holds door.
        while (at is INegatedPatternOperation or IBinaryPatternOperation)
            at = at.Parent;
        return at switch
        {
            IIsPatternOperation test => test.Value,
            ISwitchExpressionArmOperation { Parent: ISwitchExpressionOperation choice } => choice.Value,
            IPatternCaseClauseOperation { Parent: ISwitchCaseOperation { Parent: ISwitchOperation choice } } => choice.Value,
            _ => null,
        };
    }
}
