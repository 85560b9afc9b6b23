/*
 * Silences five diagnostics on instance fields that content is expected to fill, and leaves them
 * on others. ReportSuppressions takes each reported diagnostic through FieldLocations to Declared,
 * which turns a source location into a symbol; IsAuthored then decides by the field's modifiers
 * and attributes. A diagnostic that fails at any step stays reported.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Tamsel.Analyzers;

/// <summary>Removes compiler warnings about fields that are never set, if content sets them.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AuthoredFields : DiagnosticSuppressor
{
    /// <summary>
    /// SupportedSuppressions and the lookup in ReportSuppressions both read this array, and First
    /// there throws on an id that has no entry.
    /// </summary>
    private static readonly ImmutableArray<SuppressionDescriptor> _silenced =
    [
        Silence("CS8618"), // not initialized
        Silence("CS0649"), // never assigned
        Silence("CS0169"), // never used
        Silence("CS0414"), // assigned, but never read
        Silence("IDE0044"), // could be read-only
    ];

    private static SuppressionDescriptor Silence(string id) => new($"TAMSEL-{id}", id, "Content sets this field.");

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => _silenced;

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var diagnostic in context.ReportedDiagnostics)
        {
            if (!FieldLocations(diagnostic).Any(place => IsAuthored(Declared(context, place))))
                continue;
            context.ReportSuppression(Suppression.Create(_silenced.First(s => s.SuppressedDiagnosticId == diagnostic.Id), diagnostic));
        }
    }

    /// <summary>Where the field stands. In a class with a constructor the warning itself points at the constructor.</summary>
    private static IEnumerable<Location> FieldLocations(Diagnostic diagnostic) =>
        diagnostic.AdditionalLocations.Count > 0 ? diagnostic.AdditionalLocations : [diagnostic.Location];

    private static ISymbol? Declared(SuppressionAnalysisContext context, Location place)
    {
        // A location outside source code has no tree. The null returned here fails the pattern in
        // IsAuthored, so the warning stays.
        if (place.SourceTree is not { } tree)
            return null;
        var node = tree.GetRoot(context.CancellationToken).FindNode(place.SourceSpan);
        return context.GetSemanticModel(tree).GetDeclaredSymbol(node, context.CancellationToken);
    }

    private static bool IsAuthored(ISymbol? symbol)
    {
        // A property, which CS8618 can also name, is no field symbol and keeps its warning.
        if (symbol is not IFieldSymbol { IsStatic: false, IsReadOnly: false } field)
            return false;
        // A public field counts unless it has RuntimeAttribute; one of any other accessibility,
        // such as private or internal, counts only with AuthoredAttribute.
        return field.DeclaredAccessibility == Accessibility.Public ? !Has(field, "RuntimeAttribute") : Has(field, "AuthoredAttribute");
    }

    private static bool Has(IFieldSymbol field, string attribute) =>
        field.GetAttributes()
            .Any(a => a.AttributeClass is { } type && type.Name == attribute && type.ContainingNamespace.ToString() == "Tamsel.Engine");
}
