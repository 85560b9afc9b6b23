/*
 * Opens the creature window from the HUD, changes colours and body parts, tries a decal, saves the
 * look under a name, and leaves with the Done button. OnPage handles one body page from entering
 * to going back, so every call starts and ends where the ToPage buttons are, and the tabs can be
 * pressed after the last one. Waits with a condition guard the changes of window, while waits of a
 * fixed number of frames give the screen time to settle before a picture or the next press.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Shapes the creature and goes on with its new look.</summary>
internal sealed class CustomizationTour : Tour
{
    /// <summary>
    /// Begins the paths given to Step.Press, and must stay equal to the window's class name.
    /// </summary>
    private const string Window = nameof(UI_Window_CreatureCustomization);

    internal override int Order => 310;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/CustomizeButton");
        // The window may be open before the creature has its look, so both are awaited before
        // anything is pressed.
        yield return new("the creature on its stage", () => UI_Stage_Avatar.instance.OrNull()?.CurrentLook is not null
            && CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Picture("customization");

        // Pressing a slider presses its middle, which sets it to half.
        foreach (var step in OnPage("Colors", "Hue/Bar", "Second", "Hue/Bar"))
            yield return step;
        foreach (var step in OnPage("Ears", "Class00_RedFox_Ears_Floppy"))
            yield return step;
        foreach (var step in OnPage("Eyes", "EyePupil_Star"))
            yield return step;
        foreach (var step in OnPage("Tail", "Class00_RedFox_Tail_Curl"))
            yield return step;
        foreach (var step in OnPage("Horns", "Class00_RedFox_Horns_Antlers"))
            yield return step;

        yield return Step.Press($"{Window}/DecalsTab");
        yield return Step.Frames(50);
        yield return Step.Press($"{Window}/AddDecal");
        yield return Step.Frames(30);
        yield return Step.Picture("decal-shapes");
        yield return Step.Press($"{nameof(UI_Window_SelectDecal)}/Decal_Heart");
        // An editor that is switched on shows that the heart was taken, and only then does
        // BackButton lead from it to the list of decals.
        yield return new("the decal to edit", () => Objects.All<UI_LazyListItemDetailPanel_DecalEntry>().Any(static editor => editor.IsOn));
        yield return Step.Frames(40);
        yield return Step.Picture("decal");
        yield return Step.Press($"{Window}/BackButton");
        yield return Step.Frames(40);
        yield return Step.Picture("decals");
        // Remove the decal again, so that the next visit starts with the same creature.
        yield return Step.Press($"{Window}/DecalCell/Remove");
        yield return Step.Frames(20);
        yield return Step.Press($"{Window}/CreaturesTab");
        yield return Step.Frames(60);
        yield return Step.Picture("creatures");

        // The creatures tab is still showing, so the tour goes back to the body tab before it
        // presses the save button.
        yield return Step.Press($"{Window}/BodyTab");
        yield return Step.Frames(30);
        yield return Step.Press($"{Window}/SaveLookButton");
        yield return Step.Frames(60);
        yield return Step.Press($"{nameof(UI_Window_SaveAvatarLook)}/LookCell");
        yield return Step.Frames(20);
        // The name is typed only after a cell was pressed and had 20 frames to react.
        yield return Step.Do("a name to type", () => Hand.Type("Ocean"));
        yield return Step.Frames(20);
        yield return Step.Picture("save-look");
        yield return Step.Press($"{nameof(UI_Window_SaveAvatarLook)}/SaveButton");
        // The closing of the save window is taken as the sign that the look is saved.
        yield return new("the saved look", () => !CoreWindowManager.GetWindow<UI_Window_SaveAvatarLook>().Exists());
        yield return Step.Press($"{Window}/LooksTab");
        yield return Step.Frames(80);
        yield return Step.Picture("looks");

        yield return Step.Press($"{Window}/DoneButton");
        // Waits until the window no longer exists, which is stricter than its not being open.
        yield return new("the world again", () => !CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().Exists());
        yield return Step.Frames(60);
        yield return Step.Picture("new-look");
    }

    /// <summary>
    /// Takes the end of a ToPage button's name and the paths to press there, in order.
    /// OnPage("Ears", "Class00_RedFox_Ears_Floppy") presses ToPageEars, then the ears, takes the
    /// picture "customization-ears", and goes back.
    /// </summary>
    private static IEnumerable<Step> OnPage(string page, params string[] presses)
    {
        yield return Step.Press($"{Window}/ToPage{page}");
        yield return Step.Frames(25);
        foreach (string press in presses)
        {
            yield return Step.Press($"{Window}/{press}");
            yield return Step.Frames(10);
        }
        yield return Step.Frames(30);
        // The invariant form keeps the picture's name the same under every culture of the machine.
        yield return Step.Picture("customization-" + page.ToLowerInvariant());
        yield return Step.Press($"{Window}/BackButton");
        yield return Step.Frames(20);
    }
}
