/// <summary>Explains the run to players who steer with their fingers.</summary>
public class TobogganUI_Tutorial : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;

    private bool _isShowing;

    /// <summary>Ends when the player has closed the tutorial.</summary>
    public IEnumerator ShowTutorial()
    {
        Show();
        while (_isShowing)
            yield return null;
    }

    public void Show()
    {
        _isShowing = true;
        _canvasGroup.Alpha = 0;
        _canvasGroup.SceneObject.SetActive(true);
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    [Callable]
    public void Hide()
    {
        _canvasGroup.TweenAlpha(0, FadeSeconds);
        Tweens.Call(FadeSeconds, () =>
        {
            _isShowing = false;
            _canvasGroup.SceneObject.SetActive(false);
        }, this);
    }
}
