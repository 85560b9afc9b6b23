/*
 * Checks the window for letters to the makers of the game: a letter is stored on the server once,
 * a refused one stays in its field, and the first Escape does not throw words away. The tests act
 * as the player in the client, while OnServer reaches into the server's parts to read the reports
 * or to use up what the player may send.
 */
using Tamsel.Server;

namespace Tamsel.Settings.Tests;

public class FeedbackTests : WorldTest
{
    [Fact]
    public void A_letter_to_the_makers_of_the_game_arrives_once_with_its_subject()
    {
        Arrive();
        UI_Window_Settings.OpenWindow();
        Press("UI_Window_Settings/FeedbackButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Feedback>()!;
        // Nothing has been written yet, so this must send nothing. The two calls in a row further
        // down must yield one letter together.
        window.BtnClicked_GiveFeedback();
        window.FeedbackCategory = FeedbackCategory.Furniture;
        Press("UI_Window_Feedback/Words");
        Hand.Type("More benches ");
        Frames();
        window.BtnClicked_GiveFeedback();
        window.BtnClicked_GiveFeedback();
        Press("UI_Window_OkPopup/OkButton");
        List<string> letters = [];
        Until(() => (letters = OnServer(() => Part<Store>()
            .List("SELECT text FROM reports WHERE kind = 'feedback'", static row => row.GetString(0)))).Count > 0);
        Assert.Equal(["Furniture: More benches "], letters);
    }

    [Fact]
    public void Whoever_writes_too_much_keeps_the_letter_and_hears_of_it()
    {
        Arrive();
        OnServer(() =>
        {
            var player = Part<Players>().Find(UserManager.Me!.UUID)!;
            // Adds reports until the server refuses one, so that the letter below is refused as
            // well.
            for (bool isKept = true; isKept;)
                isKept = Part<Reports>().AddOf(player, "feedback", static () => "");
        });
        UI_Window_Feedback.OpenWindow(FeedbackCategory.Other);
        // Players can write at once, without a click.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true } && Focus.TakesKeys);
        Hand.Type("One more");
        Frames(2);
        Press("UI_Window_Feedback/SendButton");
        Press("UI_Window_OkErrorPopup/OkButton");
        Assert.Equal("One more", CoreWindowManager.GetWindow<UI_Window_Feedback>()!.SceneObject.GetInChildren<InputField>()!.Text);
    }

    [Fact]
    public void Escape_keeps_only_a_letter_that_has_been_begun()
    {
        Arrive();
        Open();
        Press(Key.Escape);
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_Feedback>().Exists());

        Open();
        Hand.Type("More benches");
        Frames(2);
        Press(Key.Escape);
        // Half a second leaves time for the window to vanish if the first Escape closed it after
        // all. The second one closes it in spite of the words.
        Run(0.5f);
        Assert.Equal("More benches", CoreWindowManager.GetWindow<UI_Window_Feedback>()!.GetInChildren<InputField>()!.Text);
        Press(Key.Escape);
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_Feedback>().Exists());

        void Open()
        {
            UI_Window_Feedback.OpenWindow(FeedbackCategory.Other);
            Until(static () => CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true } && Focus.TakesKeys);
            Run(0.3f);
        }
    }
}
