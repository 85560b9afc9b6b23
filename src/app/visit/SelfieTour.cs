using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Takes a photo with the lighthouse, and finds it in the folder for pictures.</summary>
internal sealed class SelfieTour : Tour
{
    internal override int Order => 45;

    private static UI_Window_SelfieMode? Window => CoreWindowManager.GetWindow<UI_Window_SelfieMode>();

    internal override IEnumerable<Step> Steps()
    {
        yield return VisitorLegs.KeysOfTheWorld;
        yield return VisitorLegs.Tap(Key.V);
        yield return new("the photo mode", static () => Window.OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Picture("selfieMode");
        yield return Step.Press("TakeButton");
        yield return new("the photo", static () =>
            Directory.Exists(ScreenShotHandler.Folder) && Directory.GetFiles(ScreenShotHandler.Folder).Length > 0);
        if (IsAlone)
        {
            foreach (string button in new[] { "EyesButton", "NamesButton", "EyesButton", "FrameButton", "HelpButton" })
            {
                yield return Step.Press(button);
                yield return Step.Frames(30);
                yield return Step.Picture($"selfie-{button}");
            }
            yield return Step.Press("CloseHelp");
            yield return Step.Press("NamesButton");
            yield return Step.Press("FrameButton");
        }
        foreach (var step in RecordFilm())
            yield return step;
        yield return Step.Press("CloseSelfie");
        yield return new("the HUD", static () => !HideHUDCommand.Hidden && !Window.Exists());
        yield return Step.Frames(30);
        yield return Step.Picture("selfieEnd");
    }

    /// <summary>Records a short film, and keeps it where the dialog proposes.</summary>
    private static IEnumerable<Step> RecordFilm()
    {
        string? film = null;
        FileDialogs.Answer = question => film = Path.Combine(question.Folder, $"{question.Name}.{question.Extension}");
        yield return Step.Press("FilmButton");
        yield return new("the film to begin", static () => VideoRecorderManager.instance!.IsRecording);
        yield return new("two seconds of it", static () => VideoRecorderManager.instance!.TotalRecordingTime == "00:02");
        yield return Step.Picture("filming");
        yield return Step.Press("StopFilm");
        yield return new("the film's file", () => film is not null && File.Exists(film));
        FileDialogs.Answer = null;
    }
}
