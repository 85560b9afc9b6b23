/// <summary>
/// Opens windows that nobody has asked for, such as gifts, help and news: one at a time, when the player has done nothing for a moment. What a
/// gift holds doesn't wait for that.
/// </summary>
public static class CalmMoment
{
    private readonly record struct Request(Action Open, Func<bool>? IsPlace)
    {
        internal bool IsPossible => IsPlace?.Invoke() != false;
    }

    /// <summary>Players stop on their way, read, and look around before they do what they have just heard of.</summary>
    private const float RestSeconds = 10;

    /// <summary>The time between two windows that open by themselves.</summary>
    private const float SecondsBetween = 90;

    /// <summary>Without pauses, players only have to stand still. Whoever bumps into something or turns around goes on at once.</summary>
    private const float StandingSeconds = 0.7f;

    /// <summary>Creatures below this speed, in metres a second, count as standing.</summary>
    private const float SlowestWalk = 0.1f;

    private static readonly List<Request> _waiting = [];

    /// <summary>When the next window may open, if the player does nothing more.</summary>
    [CoreResetTarget] private static double _calmAt;

    /// <summary>The program switches it on for players. Tests and scripted players get everything as soon as they stand still.</summary>
    public static bool HasPauses { get; set; }

    /// <summary>False in talks and films, and while a land loads.</summary>
    public static bool IsPlayerFree => !UI_Window_Dialog.IsInstantiatedAndOpen && !CoreLoadingManager.IsLoading
        && CinematicManager.instance.OrNull() is not { IsCutsceneActive: true };

    private static bool IsBusy => !IsPlayerFree || !PlayerAttention.IsFree || CoreWindowManager.GetFocusedWindow().Exists()
        || CoreLoadingManager.ProgressScreenIsVisible || PlayerCamera.instance.OrNull() is { SelfieModeActive: true }
        || QuickGamesBase.IsLoading || TamselInputManager.instance.OrNull() is { IsGameplayActionCategoryEnabled: false };

    private static bool IsMoving => Devices.AnyHeld || Devices.AnyPressed || Mouse.Delta != Vector2.Zero
        || Avatar_Local.instance.OrNull() is not (null or { IsGrounded: true, MoverSwimming: false, MoverVelocityMagnitude: < SlowestWalk });

    /// <summary>
    /// Opens a window at the next calm moment. If the player goes on before it has loaded, or another window opens over it, it waits for another
    /// one. What was asked for last comes first: help is about what the player does now.
    /// </summary>
    /// <param name="setup">Gets the window just before it opens.</param>
    /// <param name="isPlace">Whether the player is where the window makes sense. Elsewhere, it waits for them to come back.</param>
    public static void Open<T>(Action<T>? setup = null, Func<bool>? isPlace = null) where T : UI_Window =>
        _waiting.Insert(0, new(() => CoreWindowManager.QueueWindow<T>(CoreWindowManager.QueuePriority.Lowest, window =>
        {
            setup?.Invoke(window);
            bool isCalm = !IsBusy && Clock.UnscaledTime >= _calmAt && isPlace?.Invoke() != false;
            GCR.instance.OrFail().StartRoutine(Watch(window, isCalm, setup, isPlace));
        }), isPlace));

    /// <summary>Calls a method that queues windows, such as those of gifts, at the next calm moment.</summary>
    /// <param name="open">The method.</param>
    /// <param name="isPlace">Whether the windows make sense now.</param>
    public static void Await(Action open, Func<bool>? isPlace = null) => _waiting.Add(new(open, isPlace));

    /// <summary>Called in each frame by what the player can read without a window, such as news and subtitles.</summary>
    public static void LetRead() => Postpone(RestSeconds);

    /// <summary>Called by the HUD in each frame: without it, the player is in a game, or not in the world yet.</summary>
    internal static void Update()
    {
        // A window that was interrupted before anybody has seen it doesn't count.
        if (CoreWindowManager.HasOpenQueuedWindow)
            Postpone(SecondsBetween);
        else if (IsBusy || IsMoving)
            Postpone(RestSeconds);
        if (CoreWindowManager.HasQueuedWindow || Clock.UnscaledTime < _calmAt)
            return;
        int next = _waiting.FindIndex(static request => request.IsPossible);
        if (next < 0)
            return;
        var open = _waiting[next].Open;
        _waiting.RemoveAt(next);
        open();
    }

    private static void Postpone(float seconds) => _calmAt = Math.Max(_calmAt, Clock.UnscaledTime + (HasPauses ? seconds : StandingSeconds));

    /// <summary>News, help and closed gifts that nobody has seen come again after the next login.</summary>
    [CoreResetTarget]
    private static void ForgetWaiting() => _waiting.Clear();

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
