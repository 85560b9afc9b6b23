/// <summary>Fades the whole screen to black and back.</summary>
public class UI_Window_Blackout : UI_Window
{
    [Authored] private AlphaGroup _canvasGroup;

    public static void OpenWindow(float inFadeDuration = 1) =>
        CoreWindowManager.OpenWindow<UI_Window_Blackout>(blackout => blackout.Setup(inFadeDuration));

    public static void QueueWindow(float inFadeDuration = 1) =>
        CoreWindowManager.QueueWindow<UI_Window_Blackout>(CoreWindowManager.QueuePriority.Lowest, blackout => blackout.Setup(inFadeDuration));

    public static void CloseWindow(float inFadeDuration = 1) => CoreWindowManager.GetWindow<UI_Window_Blackout>().OrNull()?.Close(inFadeDuration);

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
