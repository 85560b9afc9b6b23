/*
 * Opens the settings from the HUD, takes a picture of each of five pages and closes the window
 * again. Opening and closing are waited for, while a page just gets 30 frames to appear.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Opens every page of the settings.</summary>
internal sealed class SettingsTour : Tour
{
    internal override int Order => 900;

    internal override IEnumerable<Step> Steps()
    {
        // The class name is also the first part of the buttons' paths, so renaming the class
        // changes where they are looked for.
        const string settings = nameof(UI_Window_Settings);
        yield return new("the settings button to point at", () => Hand.PointAt($"{nameof(UI_Window_HUD)}/SettingsButton"));
        yield return Step.Frames(60);
        yield return Step.Picture("hint");
        yield return Step.Press($"{nameof(UI_Window_HUD)}/SettingsButton");
        yield return new("the settings", () => CoreWindowManager.GetWindow<UI_Window_Settings>().OrNull() is { IsOpen: true });
        foreach (string tab in new[] { "Sound", "Graphics", "Controls", "ChatAndHelp", "Privacy" })
        {
            // One name serves twice: "Sound" presses SoundTab and names the picture settingsSound.
            yield return Step.Press($"{settings}/{tab}Tab");
            yield return Step.Frames(30);
            yield return Step.Picture("settings" + tab);
        }
        yield return Step.Press($"{settings}/CloseButton");
        yield return new("the settings to close", () => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
    }
}
