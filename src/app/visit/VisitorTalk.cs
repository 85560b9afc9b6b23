using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Lets the scripted player talk with the character in front of them.</summary>
internal static class VisitorTalk
{
    /// <summary>The number of frames between two answers. A fast reader takes as long.</summary>
    private const int Pause = 12;

    private const string FirstAnswer = "Answer0";

    private static UI_Window_Dialog? Window => CoreWindowManager.GetWindow<UI_Window_Dialog>();

    internal static bool IsAsked => Window.OrNull() is { IsWaitingForAnswer: true };

    /// <param name="goUp">Some characters walk on while the visitor looks at the offer. This goes up to them again.</param>
    private static IEnumerable<Step> Begin(Func<Step>? goUp)
    {
        yield return new("the offer to talk", static () => InteractionManager.instance!.PrimaryInteractable is Interaction and not QuickGameStand);
        yield return Step.Frames(30);
        yield return Step.Picture("offer");
        if (goUp is not null)
            yield return goUp();
        yield return VisitorLegs.Use("the window", static () => Window.OrNull() is { IsOpen: true });
        yield return new("the first line", static () => Window.OrNull() is { IsWaitingForNext: true } or { IsWaitingForAnswer: true });
        yield return Step.Frames(20);
        yield return Step.Picture("line");
    }

    /// <summary>Goes through a whole talk.</summary>
    /// <param name="answer">The answer to the first question. For all others, the first answer leads on.</param>
    internal static IEnumerable<Step> TalkToTheEnd(Func<Step>? goUp = null, string answer = FirstAnswer)
    {
        foreach (var step in Begin(goUp))
            yield return step;
        yield return Listen(answer);
    }

    /// <summary>Goes through a talk that begins by itself.</summary>
    internal static Step Listen(string answer = FirstAnswer)
    {
        int next = 0;
        bool hasBegun = false;
        return new("the end of the talk", () =>
        {
            if (Window.OrNull() is not { } window)
                return hasBegun;
            hasBegun = true;
            if (Clock.FrameCount < next)
                return false;
            if (window.IsWaitingForNext && Hand.Press("NextButton"))
            {
                next = Clock.FrameCount + Pause;
            }
            else if (window.IsWaitingForAnswer && Hand.Press(answer))
            {
                next = Clock.FrameCount + Pause;
                answer = FirstAnswer;
            }
            return false;
        }, 120);
    }
}
