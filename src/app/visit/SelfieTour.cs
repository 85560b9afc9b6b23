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
            foreach (string button in new[] { "EyesButton", "NamesButton", "FrameButton", "HelpButton" })
            {
                yield return Step.Press(button);
                yield return Step.Frames(30);
                yield return Step.Picture($"selfie-{button}");
            }
            yield return Step.Press("CloseHelp");
            yield return Step.Press("EyesButton");
            yield return Step.Press("NamesButton");
            yield return Step.Press("FrameButton");
        }
        yield return Step.Press("CloseSelfie");
        yield return new("the HUD", static () => !HideHUDCommand.Hidden && !Window.Exists());
        yield return Step.Frames(30);
        yield return Step.Picture("selfieEnd");
    }
}
