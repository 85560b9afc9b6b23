using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Tamsel.Analyzers;

/// <summary>
/// Refuses the machine's clock in the game. The game uses the engine's clock, which tests can step and pauses stop, and the
/// server's date. Where the machine's clock is really needed, a pragma with the reason allows it.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class MachineTime : DiagnosticAnalyzer
{
    public const string Id = "TAMSEL002";

    private const string Dates = "CoreDateUtils.Now for dates, Clock.Time or Clock.RealTime for how long something took";

    private static readonly ImmutableDictionary<string, string> _instead = new Dictionary<string, string>
    {
        ["System.Threading.Tasks.Task.Delay"] = "await Pause.Seconds(…), or Pause.Milliseconds(…) for real time",
        ["System.Threading.Thread.Sleep"] = "yield return Wait.Seconds(…) in a routine, or await Pause.Seconds(…)",
        ["System.DateTime.Now"] = Dates,
        ["System.DateTime.UtcNow"] = Dates,
        ["System.DateTime.Today"] = Dates,
        ["System.DateTimeOffset.Now"] = Dates,
        ["System.DateTimeOffset.UtcNow"] = Dates,
    }.ToImmutableDictionary();

    // Off by default, since only the game has this rule. The file .editorconfig switches it on there.
    private static readonly DiagnosticDescriptor _rule = new(Id, "The machine's time in the game",
        "{0} goes by the machine's clock. Use {1}.", "Tamsel", DiagnosticSeverity.Error, isEnabledByDefault: false);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterOperationAction(Check, OperationKind.Invocation, OperationKind.MethodReference, OperationKind.PropertyReference);
    }

    private static void Check(OperationAnalysisContext context)
    {
        ISymbol used = context.Operation switch
        {
            IInvocationOperation call => call.TargetMethod,
            IMethodReferenceOperation method => method.Method,
            _ => ((IPropertyReferenceOperation)context.Operation).Property,
        };
        if (!used.IsStatic || !_instead.TryGetValue($"{used.ContainingType}.{used.Name}", out string? instead))
            return;
        context.ReportDiagnostic(Diagnostic.Create(_rule, context.Operation.Syntax.GetLocation(),
            $"{used.ContainingType.Name}.{used.Name}", instead));
    }
}
