/*
 * Checks that nothing of the HUD is missing after a lost connection and after logging out and in
 * again, by comparing lists of windows, controls and texts with the one from the first arrival.
 */
namespace Tamsel.Hud.Tests;

public class NewLoginTests : WorldTest
{
    /// <summary>
    /// Parts of paths that Shown leaves out, since they may differ between two looks without any
    /// fault.
    /// </summary>
    private static readonly string[] _changing = ["/Marks/", "/Minimap/", "/InteractionPrompt/", "/NotificationsButton/"];

    [Fact]
    public void A_new_login_brings_back_the_whole_HUD()
    {
        Arrive();
        string[] before = Shown();
        LoseConnection();
        UntilReturned();
        UntilIn(Island);
        // Except finds only what has gone missing; additional controls are allowed.
        Assert.Empty(before.Except(Shown()));

        UI_Window_Settings.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Settings>().OrNull() is { IsOpen: true });
        Press("UI_Window_Settings/LogOutButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        Run(0.5f);
        Press("UI_Window_YesNoPopup/YesButton");
        // The connection must have ended before the main menu is awaited and the login begins.
        Until(() => !NetworkManager.IsLoggedIn, what: "the end of the connection");
        UntilMainMenu();
        LogInByWindow();
        UntilIn(Island);
        Assert.Empty(before.Except(Shown()));
    }

    /// <summary>The open windows, and the controls and texts of the HUD.</summary>
    private string[] Shown()
    {
        Until(() => CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is { IsOpen: true });
        // Eight seconds let late texts and controls arrive, or the lists would differ by chance.
        Run(8);
        var hud = CoreWindowManager.GetWindow<UI_Window_HUD>()!;
        // News, their number, and marks over things in the world come and go.
        return [.. CoreWindowManager.WindowsDict.Keys.Except([nameof(UI_Window_SystemNotifications)])
            .Concat(hud.GetAllInChildren<Widget>().Select(static widget => widget.SceneObject.Path))
            .Concat(hud.GetAllInChildren<Label>().Select(static label => $"{label.SceneObject.Path}: {label.Text}"))
            .Where(static part => !_changing.Any(part.Contains))];
    }
}
