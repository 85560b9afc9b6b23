/// <summary>Fades the whole screen to black and back.</summary>
public class UI_Window_Blackout : UI_Window
{
    /// <summary>After this time, in seconds, nobody waits for the window any more.</summary>
    private const double LongestLoad = 1;

    [Authored] private AlphaGroup _canvasGroup;

    /// <summary>False after <see cref="CloseWindow"/>, which on slow machines comes before the window has loaded.</summary>
    [CoreResetTarget] private static bool _isWanted;

    public static void OpenWindow(float inFadeDuration = 1)
    {
        _isWanted = true;
        CoreWindowManager.OpenWindow<UI_Window_Blackout>(blackout =>
        {
            if (_isWanted)
                blackout.Setup(inFadeDuration);
            else
                blackout.CloseInstant(inForceClose: true);
        });
    }

    /// <summary>
    /// Waits after <see cref="OpenWindow"/> until nothing else can be seen. On slow machines, the window has only begun to fade when its time is
    /// over.
    /// </summary>
    public static IEnumerator AwaitBlack(float inFadeDuration)
    {
        yield return Wait.Seconds(inFadeDuration);
        for (double latest = Clock.Time + LongestLoad; !IsBlack && Clock.Time < latest;)
            yield return null;
    }

    private static bool IsBlack => CoreWindowManager.GetWindow<UI_Window_Blackout>().OrNull()?._canvasGroup.Alpha >= 1;

    public static void QueueWindow(float inFadeDuration = 1) =>
        CoreWindowManager.QueueWindow<UI_Window_Blackout>(CoreWindowManager.QueuePriority.Lowest, blackout => blackout.Setup(inFadeDuration));

    public static void CloseWindow(float inFadeDuration = 1)
    {
        _isWanted = false;
        CoreWindowManager.GetWindow<UI_Window_Blackout>().OrNull()?.Close(inFadeDuration);
    }

    public void Setup(float inFadeDuration = 1)
    {
        Tweens.Kill(_canvasGroup);
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, inFadeDuration);
    }

    /// <summary>Fades out, then closes.</summary>
    public void Close(float inFadeDuration)
    {
        Tweens.Kill(_canvasGroup);
        _canvasGroup.TweenAlpha(0, inFadeDuration).OnComplete(() => Close(false, true));
    }
}
