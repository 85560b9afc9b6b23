/*
 * Checks each syntax tree that isn't generated code against the limit in its own editorconfig
 * options, so files can have different limits. Check goes through the tree's text line by line and
 * reports an error on each line that is too long.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Tamsel.Analyzers;

/// <summary>Refuses lines longer than the value of max_line_length in .editorconfig, which the compiler itself ignores.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LineLength : DiagnosticAnalyzer
{
    public const string Id = "TAMSEL003";

    private static readonly DiagnosticDescriptor _rule = new(Id, "Line too long",
        "This line has {0} characters. Wrap it: at most {1} are allowed.", "Tamsel", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSyntaxTreeAction(Check);
    }

    private static void Check(SyntaxTreeAnalysisContext context)
    {
        var options = context.Options.AnalyzerConfigOptionsProvider.GetOptions(context.Tree);
        // Without the setting, or with one that isn't a whole number, such as "off", the tree goes
        // unchecked.
        if (!options.TryGetValue("max_line_length", out string? setting) || !int.TryParse(setting, out int longest))
            return;
        foreach (var line in context.Tree.GetText(context.CancellationToken).Lines)
        {
            if (line.Span.Length <= longest)
                continue;
            // Marks only the excess: with a limit of 120, a line of 125 characters is marked in
            // its last 5. Line breaks don't count.
            var rest = Location.Create(context.Tree, TextSpan.FromBounds(line.Start + longest, line.End));
            context.ReportDiagnostic(Diagnostic.Create(_rule, rest, line.Span.Length, longest));
        }
    }
}
