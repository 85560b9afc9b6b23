using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Lets the scripted player talk with the character in front of them.</summary>
internal static class VisitorTalk
{
    /// <summary>The number of frames between two answers. A fast reader takes as long.</summary>
    private const int Pause = 12;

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

    /// <summary>Goes through a whole talk. The first answer of a question always leads on.</summary>
    internal static IEnumerable<Step> TalkToTheEnd(Func<Step>? goUp = null)
    {
        foreach (var step in Begin(goUp))
            yield return step;
        yield return Listen();
    }

    /// <summary>Goes through a talk that begins by itself.</summary>
    internal static Step Listen()
    {
        int next = 0;
        bool hasBegun = false;
        return new("the end of the talk", () =>
        {
            if (Window.OrNull() is not { } window)
                return hasBegun;
            hasBegun = true;
            if (Clock.FrameCount >= next && GoOn(window))
                next = Clock.FrameCount + Pause;
            return false;
        }, 120);
    }

    private static bool GoOn(UI_Window_Dialog window) =>
        window.IsWaitingForNext ? Hand.Press("NextButton") : window.IsWaitingForAnswer && Hand.Press("Answer0");
}
