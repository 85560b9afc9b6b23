/*
 * Raises the player's level step by step and checks that the question about the game comes once,
 * waits behind another question that is open, and leads to the feedback window on Yes.
 */
namespace Tamsel.Settings.Tests;

public class RatingTests : WorldTest
{
    [Fact]
    public void Players_who_have_come_far_are_asked_once_for_their_opinion()
    {
        Arrive();
        void Reach(int level) => CoreMessageManager.SendTaggedMessage(new XPUpdateMessage(
            UserManager.Me!.UUID, new PlayerLevel(new() { level = level - 1 }, 0), new PlayerLevel(new() { level = level }, 0), [new()]));
        Reach(41);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
        // Whoever is just answering something else is asked after that.
        var other = UI_Window_YesNoPopup.Ask("Something else?", isQueued: true);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        // Two more levels while the other question is open must not lead to two questions.
        Reach(42);
        Reach(43);
        Press("UI_Window_YesNoPopup/NoButton");
        // Both questions use the same kind of window, so the completed answer is what shows that
        // the second one has taken over.
        Until(() => other.IsCompleted && CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true });
        UI_Window_Feedback.CloseWindow();
        Frames(60);
        Reach(44);
        Frames(60);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
    }
}
