using Kx.Waiters;

/// <summary>Opens windows that nobody has asked for, such as help and news, while the player has nothing else to do.</summary>
public static class CalmMoment
{
    /// <summary>Creatures below this speed, in metres a second, count as standing.</summary>
    private const float SlowestWalk = 0.1f;

    /// <summary>Whoever only bumps into something or turns around goes on at once.</summary>
    private const float StandingSeconds = 0.7f;

    /// <summary>False in talks and films, and while a land loads.</summary>
    public static bool IsPlayerFree => !UI_Window_Dialog.IsInstantiatedAndOpen && !CoreLoadingManager.IsLoading
        && CinematicManager.instance.OrNull() is not { IsCutsceneActive: true };

    /// <summary>True while the player does nothing. A held key or button means that they gather something, dig or look around.</summary>
    private static bool IsNow => IsPlayerFree && PlayerAttention.IsFree && !Devices.AnyHeld
        && !CoreWindowManager.GetFocusedWindow().Exists() && !UI_PlaceBanner.IsVisible
        && PlayerCamera.instance.OrNull() is not { SelfieModeActive: true }
        && TamselInputManager.instance.OrNull() is null or { IsGameplayActionCategoryEnabled: true }
        && Avatar_Local.instance.OrNull() is null or { IsGrounded: true, MoverSwimming: false, MoverVelocityMagnitude: < SlowestWalk };

    /// <summary>
    /// Opens a window as soon as the player stands still and no other window is open. If the player goes on before it has loaded, or another
    /// window opens over it, it waits for the next calm moment.
    /// </summary>
    /// <param name="setup">Gets the window just before it opens.</param>
    /// <param name="isPlace">Whether the player is where the window makes sense. Elsewhere, it waits for them to come back.</param>
    public static void Open<T>(Action<T>? setup = null, Func<bool>? isPlace = null) where T : UI_Window
    {
        double calmSince = Clock.UnscaledTime;
        WaitController.DoAfter(IsCalm, () => CoreWindowManager.QueueWindow<T>(CoreWindowManager.QueuePriority.Lowest, window =>
        {
            setup?.Invoke(window);
            GCR.instance.OrFail().StartRoutine(Watch(window, IsNow && isPlace?.Invoke() != false, setup, isPlace));
        }));

        bool IsCalm()
        {
            if (!IsNow || isPlace?.Invoke() == false)
                calmSince = Clock.UnscaledTime;
            return Clock.UnscaledTime - calmSince >= StandingSeconds;
        }
    }

    private static IEnumerator Watch<T>(T window, bool isCalm, Action<T>? setup, Func<bool>? isPlace) where T : UI_Window
    {
        yield return null;
        while (window.OrNull() is { IsOpenOrOpening: true })
        {
            if (!isCalm)
            {
                window.CloseInstant();
                Open(setup, isPlace);
                yield break;
            }
            yield return null;
            isCalm = IsPlayerFree && !IsOtherWindowOpen(window);
        }
    }

    /// <summary>Messages may open over the window.</summary>
    private static bool IsOtherWindowOpen(UI_Window window) => CoreWindowManager.GetFocusedWindow().OrNull()?.GetInParents<UI_Window>() is { } focused
        && !ReferenceEquals(focused, window) && focused.UILayer == CoreWindowManager.UILayer.Window;
}
