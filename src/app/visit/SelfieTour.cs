/*
 * Takes a photo and records a film with the buttons of the photo mode, and waits for the file of
 * each. Alone, the visitor also poses in front of the lighthouse, looks through the creature's
 * eyes, tries the other buttons and the chat, and records for longer. Two settings outside this
 * class are changed on the way and put back: VisitorEyes.AreOpen around the whole photo mode, and
 * FileDialogs.Answer within RecordFilm.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Poses with Quill and the lighthouse, and finds the photo and a film in the folder for pictures.</summary>
internal sealed class SelfieTour : Tour
{
    internal override int Order => 45;

    /// <summary>The number of the landmark's definition.</summary>
    private const string Lighthouse = "58201";

    private static UI_Window_SelfieMode? Window => CoreWindowManager.GetWindow<UI_Window_SelfieMode>();

    internal override IEnumerable<Step> Steps()
    {
        yield return VisitorLegs.KeysOfTheWorld;
        if (IsAlone)
        {
            // The creature then looks away from the lighthouse, and the camera towards it.
            yield return VisitorLegs.WalkTo("Quill", new Vector3(-5.2f, 0, -21.5f));
            yield return VisitorLegs.WalkTo("a place beside Quill", new Vector3(-4.7f, 0, -25.4f));
            yield return Step.Frames(30);
        }
        yield return Step.Do("open eyes", static () => VisitorEyes.AreOpen = true);
        yield return VisitorLegs.Tap(Key.V);
        yield return new("the photo mode", static () => Window.OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Picture("selfieMode");
        if (IsAlone)
        {
            // Checks that the walk has brought the landmark into view before the pose begins and
            // the photo is taken.
            yield return new("the lighthouse in the picture", static () => PlayerCamera.instance!.GetLandmarksOrItemsInView().Contains(Lighthouse));
            yield return Step.Press("PosesButton");
            yield return new("the wheel", static () => CoreWindowManager.GetWindow<UI_Window_AvatarActionWheel>().OrNull() is { IsOpen: true });
            yield return Step.Frames(20);
            yield return Step.Press("Action2");
            yield return new("a pose", static () => Avatar_Local.instance!.AnimationInAction);
            yield return Step.Frames(20);
        }
        yield return Step.Press("TakeButton");
        // The folder is asked for first, because GetFiles throws when it does not exist.
        yield return new("the photo", static () =>
            Directory.Exists(ScreenShotHandler.Folder) && Directory.GetFiles(ScreenShotHandler.Folder).Length > 0);
        if (IsAlone)
        {
            // The camera stays outside as long as the creature poses.
            yield return new("the end of the pose", static () => !Avatar_Local.instance!.AnimationInAction);
            yield return Step.Press("EyesButton");
            yield return new("the view from the eyes", static () => TamselCamera.FirstPersonModeOrForcedAndDoneTransitioning);
            yield return Step.Picture("selfie-eyes");
            // EyesButton was already pressed above, so this second press leaves the view from the
            // eyes again.
            foreach (string button in new[] { "EyesButton", "NamesButton", "FrameButton", "HelpButton" })
            {
                yield return Step.Press(button);
                yield return Step.Frames(30);
                yield return Step.Picture($"selfie-{button}");
            }
            yield return Step.Press("CloseHelp");
            // The window's name in front says whose ChatButton is meant. The same button opens the
            // chat here and ends it below.
            yield return Step.Press("UI_Window_SelfieMode/ChatButton");
            yield return new("the chat", static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
            yield return Step.Frames(30);
            yield return Step.Picture("selfie-chat");
            yield return Step.Press("UI_Window_SelfieMode/ChatButton");
            yield return new("the end of the chat", static () => !UI_Window_Chat.isChatting);
            // The second press of NamesButton, and of FrameButton after it, undoes what the loop
            // switched, before the film begins.
            yield return Step.Press("NamesButton");
            yield return Step.Press("FrameButton");
        }
        foreach (var step in RecordFilm())
            yield return step;
        yield return Step.Press("CloseSelfie");
        yield return Step.Do("eyes that blink again", static () => VisitorEyes.AreOpen = false);
        // The window and the hidden HUD are two separate states, so both must be over before the
        // last picture.
        yield return new("the HUD", static () => !HideHUDCommand.Hidden && !Window.Exists());
        yield return Step.Frames(30);
        yield return Step.Picture("selfieEnd");
    }

    /// <summary>Records a short film, and keeps it where the dialog proposes.</summary>
    private static IEnumerable<Step> RecordFilm()
    {
        string? film = null;
        // Answers the dialog with its own proposal and remembers the path: folder "films", name
        // "a" and extension "mp4" give a.mp4 in films. It is set before the recording starts, so
        // that it is there whenever the dialog asks.
        FileDialogs.Answer = question => film = Path.Combine(question.Folder, $"{question.Name}.{question.Extension}");
        yield return Step.Press("FilmButton");
        yield return new("the film to begin", static () => VideoRecorderManager.instance!.IsRecording);
        string length = IsAlone ? "00:10" : "00:02";
        // Compares the times as text, which works while both have the same form with leading
        // zeros: "00:09" comes before "00:10", so the wait goes on. At least, not exactly, the
        // length is asked for, since a frame may miss the very second.
        yield return new("some seconds of it", () => string.CompareOrdinal(VideoRecorderManager.instance!.TotalRecordingTime, length) >= 0);
        yield return Step.Picture("filming");
        if (IsAlone)
        {
            yield return Step.Press("CancelFilm");
            yield return new("the question", static () => CoreWindowManager.GetWindow<UI_Window_YesNoDontAskAgain>().OrNull() is { IsOpen: true });
            yield return Step.Picture("throwAway");
            // Refuses to throw the film away, so the recording is still there for StopFilm to end.
            yield return Step.Press("NoButton");
        }
        yield return Step.Press("StopFilm");
        // The path stays null until the dialog has asked, and the file may appear later still.
        yield return new("the film's file", () => film is not null && File.Exists(film));
        FileDialogs.Answer = null;
    }
}
