/*
 * Checks that a value written into the settings file of a running server reaches the player as a
 * window. The test edits the file through Set, waits with Until for the popup and compares its
 * labels through Shown. The steps build on each other: a popup is closed before the next value is
 * written, because Popup would otherwise still find the old window.
 */
using System.Text.Json.Nodes;

namespace Tamsel.Announcements.Tests;

/// <summary>Messages from the owner of the server to all players.</summary>
public class AnnouncementTests : WorldTest
{
    private static UI_Window_OkPopup? Popup => CoreWindowManager.GetWindow<UI_Window_OkPopup>();

    /// <summary>
    /// Parses the file and writes it back with one key replaced or added, so the other settings
    /// keep their values. The value is stored as a JSON string.
    /// </summary>
    private void Set(string setting, string value)
    {
        string file = Path.Combine(DataFolder, "server", "settings.json");
        var settings = JsonNode.Parse(File.ReadAllText(file))!;
        settings[setting] = value;
        File.WriteAllText(file, settings.ToJsonString());
    }

    private static string Shown(UI_Window window) => string.Join(' ', window.SceneObject.GetAllInChildren<KxTextLabel>().Select(label => label.Text));

    [Fact]
    public void Announcements_reach_those_who_play_and_an_offer_moves_them()
    {
        Arrive();
        Set("Popup", "13497");
        Until(() => Popup.OrNull() is { IsOpen: true });
        Assert.Contains(LocalizationChartData.GetString("13497"), Shown(Popup!));
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !Popup.Exists());
        // A popup that was confirmed must not come back with a new connection.
        LoseConnection();
        UntilReturned();
        Run(2);
        Assert.False(Popup.Exists());
        LoseConnection();
        Set("Popup", "Soup for all at noon.");
        // The server reads it before the player is back.
        Frame(1.1f);
        Until(() => Popup.OrNull() is { IsOpen: true });
        Assert.Contains("Soup for all at noon.", Shown(Popup!));
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !Popup.Exists());

        // Braces and a bar that follow no text id must arrive unchanged, unlike "7392|1" below,
        // where the bar parts the id from its value.
        Set("Announcement", "Soup {and bread} | for all.");
        Until(() => Popup.OrNull() is { IsOpen: true }, 60);
        Assert.Contains("Soup {and bread} | for all.", Shown(Popup!));
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !Popup.Exists());

        // Other announcements appear at a random time within 30 seconds, so that not all players act at once.
        Set("Announcement", "7392|1");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, 60);
        string offer = Shown(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!);
        Assert.Contains(LocalizationChartData.Format("7392", "1"), offer);
        // The value 1 needs the singular.
        Assert.DoesNotContain("1 minutes", offer);
        // Remembered before the move, since the player must arrive in the same level again.
        string room = RoomManager.instance!.CurrentLevelDefID;
        Press("UI_Window_YesNoPopup/YesButton");
        Until(() => Core.IsResetting, what: "the move to another node");
        Until(() => !Core.Loaded);
        UntilIn(room);
    }
}
