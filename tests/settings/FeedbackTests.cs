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
}
