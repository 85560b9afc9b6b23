using Tamsel.Protocol;

namespace Tamsel.RandomPlayer.Tests;

// How the player comes to rest.
internal sealed partial class RandomGame
{
    /// <summary>Buttons that end something. Large games have screens of their own, but the names of their buttons tell what they do.</summary>
    private static readonly string[] _leaving = ["Quit", "Leave", "Outside", "Exit", "Yes", "CloseGame", "Done", "Pause", "Close", "Back", "Ok"];

    /// <summary>Closes, ends and leaves everything, as a patient player does.</summary>
    private void Settle()
    {
        for (int attempt = 0, quiet = 0; attempt < 120 && quiet < 5; attempt++)
        {
            if (IsAtRest)
            {
                // Gifts and questions wait in a queue.
                quiet++;
            }
            else
            {
                quiet = 0;
                EndSomething(attempt);
            }
            Run(0.7f);
        }
        Run(1.5f);
    }

    private static bool IsAtRest => IsFree && !IsAtGame && NetworkManager.IsLoggedIn && QuickGamesBase.instance.OrNull() is null
        && HideHUDCommand.HideCount == 0 && PlayerCamera.instance!.Mode != PlayerCameraMode.SanctuaryEdit;

    private void EndSomething(int attempt)
    {
        var front = CoreWindowManager.GetFocusedWindow().OrNull();
        if (Hand.Press("ResetScreen/Ok"))
            Run(2);
        else if (front is UI_Window_YesNoPopup)
            Hand.Press(front.Name + (attempt % 4 < 3 ? "/NoButton" : "/YesButton"));
        else if (CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true } login)
            LogInAgain(login);
        else if (IsLoading || !NetworkManager.IsLoggedIn)
            Soon(static () => !IsLoading && NetworkManager.IsLoggedIn || OpenWindows.Contains(nameof(UI_Window_Login)), 20);
        else if (front is UI_Window_Dialog)
            // Some answers only lead to the same question again.
            PressFirst("NextButton", $"Answer{attempt / 10 % 4}", "Answer0");
        else if (IsAtGame && attempt % 3 > 0)
            LeaveGame(attempt);
        else if (attempt % 4 == 3)
            PressFirst("YesButton", "OkButton", "ButtonA", "DoneButton", "CloseButton", "NextButton", "CancelButton", "StopFilm");
        else
            Press(Key.Escape);
    }

    private void LogInAgain(UI_Window_Login login)
    {
        if (_isTomorrow)
            SetDate(null);
        _isTomorrow = false;
        (login.Email, login.Password) = (_email, PasswordOf(_email));
        if (!PressFirst("UI_Window_Login/LoginButton", "BackButton", "CancelButton", "OkButton", "CloseButton"))
            Press(Key.Escape);
        Run(3);
    }

    private static void LeaveGame(int attempt)
    {
        // Buttons with only a picture may have their name from the place where they are.
        var buttons = Objects.All<IPointerClick>().Select(static one => one.SceneObject).Where(static one => one.Active)
            .Select(static one => (Button: one, Path: $"{one.Parent.OrNull()?.Name}/{one.Name}")).Where(static one => _leaving.Any(one.Path.Contains))
            .OrderBy(static one => Array.FindIndex(_leaving, one.Path.Contains)).Select(static one => one.Button).ToList();
        for (int i = 0; i < buttons.Count; i++)
        {
            // A button that does nothing mustn't hold the player up for ever.
            if (Hand.Press(buttons[(i + attempt / 6) % buttons.Count]))
                return;
        }
    }

    /// <returns>False if none of the buttons can be pressed.</returns>
    private static bool PressFirst(params ReadOnlySpan<string> buttons)
    {
        foreach (string button in buttons)
        {
            if (Hand.Press(button))
                return true;
        }
        return false;
    }

    private static bool Soon(Func<bool> happens, float seconds = 3)
    {
        for (float passed = 0; passed < seconds; passed += FrameSeconds)
        {
            if (happens())
                return true;
            Frames();
            // The server may need its time, too.
            if (passed > 0.5f)
                Thread.Sleep(2);
        }
        return happens();
    }
}
