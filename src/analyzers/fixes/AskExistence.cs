/*
 * Offers a code fix for the diagnostics of NullTests, which replaces a null test by a call of
 * Exists or OrNull. RegisterCodeFixesAsync finds the reported node and asks Rewrite for a pair:
 * the node to replace and its replacement. Rewrite handles operators and passes everything else to
 * Pattern, which handles patterns and switch arms. Either may return null, and then no fix is
 * offered. Exists, OrNull and Call build the new syntax.
 */
using System.Collections.Immutable;
using System.Composition;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CodeActions;
using Microsoft.CodeAnalysis.CodeFixes;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using static Microsoft.CodeAnalysis.CSharp.SyntaxFactory;

namespace Tamsel.Analyzers;

/// <summary>Rewrites null tests on engine objects with <c>Exists()</c> and <c>OrNull()</c>.</summary>
[ExportCodeFixProvider(LanguageNames.CSharp), Shared]
public sealed class AskExistence : CodeFixProvider
{
    public override ImmutableArray<string> FixableDiagnosticIds => [NullTests.Id];

    public override FixAllProvider GetFixAllProvider() => WellKnownFixAllProviders.BatchFixer;

    public override async Task RegisterCodeFixesAsync(CodeFixContext context)
    {
        var root = await context.Document.GetSyntaxRootAsync(context.CancellationToken).ConfigureAwait(false);
        // Several nodes can have the same span, and the innermost is taken, so Rewrite may get a
        // part of the test instead of the whole.
        if (root?.FindNode(context.Span, getInnermostNodeForTie: true) is not { } test || Rewrite(test) is not var (old, replacement))
            return;
        // The diagnostic's id is also the equivalence key, by which the batch fixer knows which
        // fixes belong together. The replacement takes over the spaces and comments around the old
        // node.
        context.RegisterCodeFix(CodeAction.Create("Ask whether it exists",
            _ => Task.FromResult(context.Document.WithSyntaxRoot(root.ReplaceNode(old,
                replacement.WithTriviaFrom(old)))), NullTests.Id), context.Diagnostics);
    }

    private static (SyntaxNode Old, SyntaxNode New)? Rewrite(SyntaxNode test)
    {
        switch (test)
        {
            // Only the left side changes: "door ?? other" becomes "door.OrNull() ?? other".
            case BinaryExpressionSyntax choice when choice.IsKind(SyntaxKind.CoalesceExpression):
                return (choice.Left, OrNull(choice.Left));
            case BinaryExpressionSyntax comparison when comparison.IsKind(SyntaxKind.EqualsExpression)
                || comparison.IsKind(SyntaxKind.NotEqualsExpression):
                var value = comparison.Left.IsKind(SyntaxKind.NullLiteralExpression) ? comparison.Right : comparison.Left;
                // Null may stand on either side: "null != door" becomes "door.Exists()", and "door
                // == null" becomes "!door.Exists()".
                return (comparison, Exists(value, comparison.IsKind(SyntaxKind.NotEqualsExpression)));
            case BinaryExpressionSyntax ofType when ofType.IsKind(SyntaxKind.IsExpression):
                return (ofType, Exists(ofType.Left, true));
            // The tail of the access stays as it is: "door?.Open()" becomes
            // "door.OrNull()?.Open()".
            case ConditionalAccessExpressionSyntax access:
                return (access.Expression, OrNull(access.Expression));
            // The new code names the left side twice. So it must be a plain name: a call would run twice.
            case AssignmentExpressionSyntax assignment when assignment.Left.DescendantNodesAndSelf()
                .All(part => part is NameSyntax or MemberAccessExpressionSyntax or ThisExpressionSyntax):
                return (assignment, AssignmentExpression(SyntaxKind.SimpleAssignmentExpression, assignment.Left,
                    BinaryExpression(SyntaxKind.CoalesceExpression, OrNull(assignment.Left.WithoutTrivia()).WithTrailingTrivia(Space),
                        assignment.Right)
                        .WithOperatorToken(Token(SyntaxKind.QuestionQuestionToken).WithTrailingTrivia(Space)))
                    .WithOperatorToken(Token(SyntaxKind.EqualsToken).WithTrailingTrivia(Space)));
            // Assignments whose left side isn't a plain name end here too, and get no fix unless
            // they lie inside a pattern.
            default:
                return Pattern(test);
        }
    }

    private static (SyntaxNode, SyntaxNode)? Pattern(SyntaxNode test)
    {
        var pattern = test.FirstAncestorOrSelf<PatternSyntax>();
        // Climbs to the outermost pattern, since only its parent tells which expression is tested.
        // For "door is not null" the node may be the inner "null", and the climb leads to "not
        // null".
        while (pattern?.Parent is PatternSyntax outer)
            pattern = outer;
        switch (pattern?.Parent)
        {
            case IsPatternExpressionSyntax whole when IsNull(whole.Pattern):
                return (whole, Exists(whole.Expression, false));
            // The only unary pattern in C# is "not", so this is "is not null".
            case IsPatternExpressionSyntax { Pattern: UnaryPatternSyntax not } whole when IsNull(not.Pattern):
                return (whole, Exists(whole.Expression, true));
            // Other patterns stay, and only the tested value is wrapped: "door is { } open"
            // becomes "door.OrNull() is { } open". A missing object then reaches the pattern as
            // null.
            case IsPatternExpressionSyntax whole:
                return (whole.Expression, OrNull(whole.Expression));
            // The arm itself is not changed. Wrapping the value after which the switch chooses
            // serves all arms at once.
            case SwitchExpressionArmSyntax { Parent: SwitchExpressionSyntax choice }:
                return (choice.GoverningExpression, OrNull(choice.GoverningExpression));
            // A nested pattern tests a part of a value. No expression in the code stands for that part.
            default:
                return null;
        }
    }

    private static bool IsNull(PatternSyntax pattern) =>
        pattern is ConstantPatternSyntax { Expression.RawKind: (int)SyntaxKind.NullLiteralExpression };

    private static ExpressionSyntax Exists(ExpressionSyntax value, bool expected) =>
        expected ? Call(value, "Exists") : PrefixUnaryExpression(SyntaxKind.LogicalNotExpression, Call(value, "Exists"));

    private static ExpressionSyntax OrNull(ExpressionSyntax value) => Call(value, "OrNull");

    private static ExpressionSyntax Call(ExpressionSyntax value, string method)
    {
        // Trivia is dropped here because it would end up before the dot. The caller puts it back
        // around the whole replacement.
        var target = value.WithoutTrivia();
        // Operators bind more loosely than a member access, so other kinds of expression get
        // parentheses: "a as Door" becomes "(a as Door).Exists()". Without them the call would
        // apply to "Door" alone.
        if (target is not (NameSyntax or MemberAccessExpressionSyntax or InvocationExpressionSyntax or ElementAccessExpressionSyntax
            or ParenthesizedExpressionSyntax or ThisExpressionSyntax or MemberBindingExpressionSyntax))
            target = ParenthesizedExpression(target);
        return InvocationExpression(MemberAccessExpression(SyntaxKind.SimpleMemberAccessExpression, target, IdentifierName(method)));
    }
}
