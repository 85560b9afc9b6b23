/// <summary>
/// Opens windows that nobody has asked for, such as gifts, help and news: one at a time, while the player has nothing else to do, and with a good
/// while between two.
/// </summary>
public static class CalmMoment
{
    /// <param name="OverdueAt">From then on, players who walk need only a short rest.</param>
    private readonly record struct Request(Action Open, Func<bool>? IsPlace, double OverdueAt = double.MaxValue)
    {
        internal bool IsPossible => IsPlace?.Invoke() != false;
    }

    /// <summary>Creatures below this speed, in metres a second, count as standing.</summary>
    private const float SlowestWalk = 0.1f;

    /// <summary>Whoever only bumps into something or turns around goes on at once.</summary>
    private const float StandingSeconds = 0.7f;

    /// <summary>Players on their way to something stop now and then, or have just pressed a key for what comes next.</summary>
    private const float RestingSeconds = 10;

    /// <summary>Players who have just moved the mouse or pressed something are about to click, or wait for what comes of it.</summary>
    private const float ShortRestSeconds = 3;

    /// <summary>The cosine of the largest angle between a creature's view and what it faces.</summary>
    private const float LeastAhead = 0.6f;

    /// <summary>Players who have arrived, closed a window or read something look around first, or do what they have just heard of.</summary>
    private const float SecondsToLookAround = 25;

    /// <summary>Rewards that have waited for long come sooner after such a moment: they stand aside and stop nobody.</summary>
    private const float ShortLookAroundSeconds = 10;

    /// <summary>The time between two windows or messages that open by themselves.</summary>
    private const float SecondsBetween = 90;

    /// <summary>Some players never rest for long. They still get what they have earned soon after this time.</summary>
    private const float LongestWait = 45;

    private static readonly List<Request> _waiting = [];

    /// <summary>When the next window may open, if the player does nothing more.</summary>
    [CoreResetTarget] private static double _calmAt;

    /// <summary>When an overdue window may open, if the player does nothing more. That is sooner.</summary>
    [CoreResetTarget] private static double _restingAt;

    /// <summary>The program switches it on for players. Tests and scripted players get everything at the first calm moment.</summary>
    public static bool HasPauses { get; set; }

    /// <summary>False in talks and films, and while a land loads.</summary>
    public static bool IsPlayerFree => !UI_Window_Dialog.IsInstantiatedAndOpen && !CoreLoadingManager.IsLoading
        && CinematicManager.instance.OrNull() is not { IsCutsceneActive: true };

    private static bool IsBusy => !IsPlayerFree || !PlayerAttention.IsFree || CoreWindowManager.GetFocusedWindow().Exists()
        || CoreLoadingManager.ProgressScreenIsVisible || PlayerCamera.instance.OrNull() is { SelfieModeActive: true }
        || QuickGamesBase.IsLoading || TamselInputManager.instance.OrNull() is { IsGameplayActionCategoryEnabled: false };

    /// <summary>A held key or button means that the player gathers something, digs or looks around.</summary>
    private static bool IsMoving => Devices.AnyHeld || HasPauses && IsBeforeSomething
        || Avatar_Local.instance.OrNull() is not (null or { IsGrounded: true, MoverSwimming: false, MoverVelocityMagnitude: < SlowestWalk });

    /// <summary>Whoever faces something that they can use is about to do so.</summary>
    private static bool IsBeforeSomething => InteractionManager.instance.OrNull()?.PrimaryInteractable.OrNull() is { } thing
        && Avatar_Local.instance.OrNull() is { } player
        && Vector3.Dot(player.Transform.Forward, (thing.Transform.Position - player.Transform.Position).Normalized()) > LeastAhead;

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
            bool isCalm = !IsBusy && Clock.UnscaledTime >= _restingAt && isPlace?.Invoke() != false;
            GCR.instance.OrFail().StartRoutine(Watch(window, isCalm, setup, isPlace));
        }), isPlace));

    /// <summary>Calls a method that queues windows, such as those of gifts, at the next calm moment. Players don't wait for it for ever.</summary>
    /// <param name="open">The method.</param>
    /// <param name="isPlace">Whether the windows make sense now.</param>
    public static void Await(Action open, Func<bool>? isPlace = null) =>
        _waiting.Add(new(open, isPlace, Clock.UnscaledTime + LongestWait));

    /// <summary>Called in each frame by what the player can read without a window, such as news and subtitles.</summary>
    public static void LetRead() => Postpone(SecondsToLookAround, SecondsToLookAround);

    /// <summary>Called by the HUD in each frame: without it, the player is in a game, or not in the world yet.</summary>
    internal static void Update()
    {
        if (IsBusy)
            Postpone(SecondsToLookAround, ShortLookAroundSeconds);
        if (IsMoving)
            Postpone(RestingSeconds, ShortRestSeconds);
        if (HasPauses && (Mouse.Delta != Vector2.Zero || Devices.AnyPressed))
            Postpone(ShortRestSeconds, ShortRestSeconds);
        if (CoreWindowManager.HasQueuedWindow)
        {
            // A window that was interrupted before anybody has seen it doesn't count.
            if (CoreWindowManager.HasOpenQueuedWindow)
                Postpone(SecondsBetween, SecondsBetween);
            return;
        }
        if (Clock.UnscaledTime < _restingAt)
            return;
        int next = _waiting.FindIndex(static request => Clock.UnscaledTime >= Math.Min(_calmAt, request.OverdueAt) && request.IsPossible);
        if (next < 0)
            return;
        var open = _waiting[next].Open;
        _waiting.RemoveAt(next);
        open();
    }

    private static void Postpone(float seconds, float secondsIfOverdue)
    {
        if (!HasPauses)
            seconds = secondsIfOverdue = StandingSeconds;
        _calmAt = Math.Max(_calmAt, Clock.UnscaledTime + seconds);
        _restingAt = Math.Max(_restingAt, Clock.UnscaledTime + secondsIfOverdue);
    }

    /// <summary>Gifts, news and help that nobody has seen come again after the next login.</summary>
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
