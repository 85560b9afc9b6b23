/*
 * Walks to a character at the dock and goes through one talk with it. The talk itself is in Talk,
 * which takes the answer and the number of lines after it, so that it can serve other characters
 * too. It expects the visitor to stand in front of the character already, and it ends when the
 * dialog is gone.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Talks with a character at the dock, and chooses an answer.</summary>
internal sealed class TalkTour : Tour
{
    internal override int Order => 45;

    private static UI_Window_Dialog? Window => CoreWindowManager.GetWindow<UI_Window_Dialog>();

    internal override IEnumerable<Step> Steps()
    {
        yield return VisitorLegs.WalkTo("the harbour master", new Vector3(-5.6f, 0, -25.2f));
        foreach (var step in Talk("Answer1", 2))
            yield return step;
    }

    /// <summary>Talks to the character in front of the player, and chooses an answer.</summary>
    /// <param name="answer">The name of the button.</param>
    /// <param name="lines">How many lines follow.</param>
    internal static IEnumerable<Step> Talk(string answer, int lines)
    {
        yield return new("the offer to talk", static () => InteractionManager.instance!.PrimaryInteractable is Interaction);
        yield return Step.Frames(30);
        yield return Step.Picture("offer");
        // The key stays down until the window opens and is let go only then, so the press can't be
        // too short to count.
        yield return Step.Do("the key", static () => Hand.Hold(Key.E));
        yield return new("the window", static () => Window.OrNull() is { IsOpen: true });
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
        yield return new("the first line", static () => Window!.IsWaitingForNext);
        yield return Step.Frames(20);
        yield return Step.Picture("line");
        yield return Step.Press("NextButton");
        yield return new("the answers", static () => Window!.IsWaitingForAnswer);
        yield return Step.Frames(20);
        yield return Step.Picture("answers");
        yield return Step.Press(answer);
        // The count must match the talk exactly. With 2, two more lines are clicked away and then
        // the window must be gone; a third line would keep it open, and the last wait would not be
        // met.
        for (int line = 0; line < lines; line++)
        {
            yield return new("the next line", static () => Window!.IsWaitingForNext);
            yield return Step.Frames(20);
            yield return Step.Press("NextButton");
        }
        yield return new("the end of the talk", static () => !Window.Exists());
    }
}
