/// <summary>
/// Covers the screen during short waits, shows a small spinner and blocks all input. One call of <see cref="Hide"/> uncovers
/// the screen, however many callers have shown it.
/// </summary>
public class UI_LoadingBlocker : CoveringScreen<UI_LoadingBlocker>
{
    /// <summary>Shorter waits have no spinner: it would only flicker.</summary>
    private const float SecondsWithoutSpinner = 0.4f;

    [Authored] private Rect? _loadingSpiral;

    private Routine? _spinnerDelay;

    /// <param name="inViewportPosition">
    /// The place of the spinner, from (0, 0) at the lower left to (1, 1) at the upper right. Zero means the middle.
    /// </param>
    public void Show(Vector2 inViewportPosition = default)
    {
        if (IsVisible)
            return;
        DisableInput(true);
        Appear();
        if (!_loadingSpiral.Exists())
            return;
        var anchor = inViewportPosition.LengthSquared() < 1e-10f ? new Vector2(0.5f) : inViewportPosition;
        _loadingSpiral.AnchorMin = _loadingSpiral.AnchorMax = anchor;
        _loadingSpiral.AnchoredPosition = Vector2.Zero;
        _spinnerDelay?.Stop();
        _spinnerDelay = StartRoutine(ShowSpinnerLater(_loadingSpiral.SceneObject));
    }

    private static IEnumerator ShowSpinnerLater(SceneObject spinner)
    {
        spinner.SetActive(false);
        yield return Wait.RealSeconds(SecondsWithoutSpinner);
        spinner.SetActive(true);
    }

    public override void Hide()
    {
        if (!IsVisible)
            return;
        _spinnerDelay?.Stop();
        DisableInput(false);
        FadeOut();
    }

    private static void DisableInput(bool disable)
    {
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(disable));
        CoreMessageManager.SendMessage(new DisableUIActionCategoryMessage(disable));
    }
}
