/*
 * Writes a text into the settings file of the server, waits until the game shows it in a popup,
 * then clears the text and closes the popup with its button. The popup is looked up anew at each
 * check, since it comes and goes during the tour.
 */
using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>The owner of the server announces something, and the player reads it.</summary>
internal sealed class AnnouncementsTour : Tour
{
    internal override int Order => 65;

    private static UI_Window_OkPopup? Popup => CoreWindowManager.GetWindow<UI_Window_OkPopup>();

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Do("an announcement", static () => Announce(LocalizationDefDefines.ANNOUNCEMENT_PLACEISTIDIED));
        yield return new("the announcement to open", static () => Popup.OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("announcement");
        yield return Step.Do("nothing more to announce", static () => Announce(""));
        yield return Step.Press($"{nameof(UI_Window_OkPopup)}/OkButton");
        yield return new("the announcement to close", static () => !Popup.Exists());
    }

    private static void Announce(string text)
    {
        string file = Path.Combine(ServerFolder, "settings.json");
        // The whole file is read and written back, so the other settings keep their values and
        // only Popup changes.
        var settings = JsonNode.Parse(File.ReadAllText(file))!;
        settings["Popup"] = text;
        File.WriteAllText(file, settings.ToJsonString());
    }
}
