/*
 * Yields, in order, the steps that take a new visitor from the login window through registration
 * to the end of the arrival film. Presses and typing alternate with conditions that hold the
 * script until the next window is open, so the order of steps has to follow the order of screens.
 * Steps is an iterator: its body runs on only as the caller asks for the next step. Type supplies
 * the steps for each text field.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// The scripted player creates an account: fills in the form, confirms the code from the letter, chooses and shapes a creature, and arrives in the
/// city.
/// </summary>
internal static class NewPlayer
{
    private const string Form = nameof(UI_Window_AccountCreation);
    private const string Question = nameof(UI_Window_RegistrationVerification);

    internal static IEnumerable<Step> Steps()
    {
        // The random number varies the name, and the email built from it, from run to run: 4821
        // gives visitor4821.
        string name = $"visitor{Rng.Range(1000, 10000)}";
        yield return Step.Press($"{nameof(UI_Window_Login)}/NewAccountButton");
        yield return new("the form", () => CoreWindowManager.GetWindow<UI_Window_AccountCreation>().OrNull() is { IsOpen: true });
        yield return Step.Picture("form");
        // The password is a fresh GUID that isn't kept, so nothing after this loop can use it to
        // log in again.
        foreach (var (field, text) in new[] { ("Username", name), ("Email", $"{name}@tamsel.example"), ("Password", Guid.NewGuid().ToString()) })
        {
            foreach (var step in Type($"{Form}/{field}/Field", text))
                yield return step;
        }
        yield return Step.Press($"{Form}/Month/Chosen");
        yield return Step.Frames(30);
        yield return Step.Picture("months");
        // The path names no particular month, so whichever row the press finds is chosen.
        yield return Step.Press($"{Form}/Month/List/Row");
        yield return Step.Frames(30);
        foreach (var (field, text) in new[] { ("Day", "7"), ("Year", "1999") })
        {
            foreach (var step in Type($"{Form}/{field}", text))
                yield return step;
        }
        // Pressed before the terms are accepted, to picture how the form answers. The form must
        // stay open, since the next two presses still need it.
        yield return Step.Press($"{Form}/CreateButton");
        yield return Step.Frames(30);
        yield return Step.Picture("form-without-terms");
        yield return Step.Press($"{Form}/Terms");
        yield return Step.Press($"{Form}/CreateButton");
        yield return new("the question for the code", static () =>
            CoreWindowManager.GetWindow<UI_Window_RegistrationVerification>().OrNull() is { IsOpen: true });
        yield return Step.Picture("code");
        // No step types a code, so this press relies on the window accepting what it already
        // holds.
        yield return Step.Press($"{Question}/SubmitButton");
        yield return new("the choice of a creature", static () =>
            CoreWindowManager.GetWindow<UI_Window_SelectStartingAvatar>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Picture("choice");
        yield return Step.Press($"{nameof(UI_Window_SelectStartingAvatar)}/CatButton");
        yield return new("the creature to shape", () => UI_Stage_Avatar.EditedLook is not null
            && CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Picture("first-shaping");
        yield return Step.Press($"{nameof(UI_Window_CreatureCustomization)}/DoneButton");
        yield return new("the film of the arrival", static () => CinematicManager.instance.OrNull() is { IsCutsceneActive: true });
        // The film can count as active while the loading screen still covers it, so the picture
        // waits for both.
        yield return new("the end of the loading screen", static () => !CoreLoadingManager.ProgressScreenIsVisible);
        yield return Step.Frames(60);
        yield return Step.Picture("arrival");
        yield return Step.Press("SkipButton");
        yield return Step.Press($"{nameof(UI_Window_YesNoPopup)}/NoButton");
        yield return new("the end of the film", static () => !CinematicManager.instance!.IsCutsceneActive);
    }

    /// <summary>
    /// Presses the field first because Hand.Type is given no target: the text goes wherever the
    /// keys go at that moment. The short waits leave time for the focus to change, and for the text
    /// to arrive before the next field is pressed.
    /// </summary>
    private static IEnumerable<Step> Type(string field, string text)
    {
        yield return Step.Press(field);
        yield return Step.Frames(2);
        yield return Step.Do($"{field} to type into", () => Hand.Type(text));
        yield return Step.Frames(2);
    }
}
