/*
 * Builds a project in memory from a piece of code and reports what the compiler and our rules say
 * about it. Project puts the code beside a document with global usings, and Check compiles it and
 * keeps errors and warnings. Complaints turns these into sorted ids. Mended goes through Check
 * again and again, applying one fix each time, until no fix is offered any more.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CodeActions;
using Microsoft.CodeAnalysis.CodeFixes;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Tamsel.Analyzers.Tests;

/// <summary>Compiles a piece of game code against the real engine, with our rules switched on.</summary>
internal static class GameCode
{
    /// <summary>
    /// These stand in a document of their own, so that pieces of code need no usings and come back
    /// from Mended without them.
    /// </summary>
    private const string Usings = """
        global using System;
        global using System.Collections.Generic;
        global using System.Threading;
        global using System.Threading.Tasks;
        global using Tamsel.Engine;
        """;

    private static readonly ImmutableArray<DiagnosticAnalyzer> _rules = [new NullTests(), new MachineTime(), new AuthoredFields()];

    /// <summary>
    /// Takes the assemblies with which the tests themselves run and keeps those of the system and
    /// the engine, by the start of their file names.
    /// </summary>
    private static readonly MetadataReference[] _references =
        [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
        .Where(file => Path.GetFileName(file) is var name && (name.StartsWith("System.") || name.StartsWith("Tamsel.Engine")))
        .Select(file => MetadataReference.CreateFromFile(file))];

    private static Project Project(string code)
    {
        // Nullable types are on because the tests expect warnings such as CS8618.
        var options = new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable)
            .WithSpecificDiagnosticOptions([new(MachineTime.Id, ReportDiagnostic.Error), new("CS8019", ReportDiagnostic.Suppress)]);
        return new AdhocWorkspace().AddProject("Game", LanguageNames.CSharp)
            .WithCompilationOptions(options).WithMetadataReferences(_references)
            .AddDocument("Usings.cs", Usings).Project
            .AddDocument("Code.cs", SourceText.From(code)).Project;
    }

    private static async Task<ImmutableArray<Diagnostic>> Check(Project project)
    {
        var compilation = (await project.GetCompilationAsync())!;
        var all = await compilation.WithAnalyzers(_rules, new CompilationWithAnalyzersOptions(
            new AnalyzerOptions([]), null, concurrentAnalysis: true, logAnalyzerExecutionTime: false, reportSuppressedDiagnostics: false))
                .GetAllDiagnosticsAsync();
        // Hints below a warning are dropped, so the tests needn't list them.
        return [.. all.Where(d => d.Severity >= DiagnosticSeverity.Warning)];
    }

    /// <summary>The ids of all errors and warnings, in the order of the lines.</summary>
    internal static async Task<string[]> Complaints(string code) =>
        [.. (await Check(Project(code))).OrderBy(d => d.Location.SourceSpan.Start).ThenBy(d => d.Id).Select(d => d.Id)];

    /// <summary>The code after the automatic fix of all null tests.</summary>
    internal static async Task<string> Mended(string code)
    {
        var project = Project(code);
        while (true)
        {
            var document = project.Documents.Last();
            CodeAction? action = null;
            // Only the first fix offered is kept. Its change moves the text behind it, so the
            // places of the other diagnostics would be wrong afterwards, and the loop checks the
            // changed project anew.
            foreach (var diagnostic in (await Check(project)).Where(d => d.Id == NullTests.Id))
                await new AskExistence()
                    .RegisterCodeFixesAsync(new CodeFixContext(document, diagnostic, (fix, _) => action ??= fix, CancellationToken.None));
            // This is also the way out if complaints remain for which there is no fix.
            if (action is null)
                return (await document.GetTextAsync()).ToString();
            var change = (await action.GetOperationsAsync(CancellationToken.None)).OfType<ApplyChangesOperation>().Single();
            project = change.ChangedSolution.GetProject(project.Id)!;
        }
    }
}
