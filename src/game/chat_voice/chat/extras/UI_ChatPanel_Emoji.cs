/// <summary>
/// A part of the chat window that a button opens and closes, such as the emojis or the settings. The emojis get a wider frame
/// when there are too many for the usual one.
/// </summary>
public class UI_ChatPanel_Emoji : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private EmojiGridLayoutGroup? _gridLayout;
    [Authored] private Canvas? _windowedCanvas;
    [Authored] private Canvas? _expandedCanvas;

    private bool? _gridExceedsBounds;

    protected override void OnStart()
    {
        if (_gridLayout.Exists())
            _gridLayout.OnWidthCalculated += RefreshCanvasChoice;
        RefreshCanvasChoice();
    }

    public void RefreshCanvasChoice()
    {
        if (!_gridLayout.Exists() || _gridLayout.ExceedsBounds == _gridExceedsBounds)
            return;
        _gridExceedsBounds = _gridLayout.ExceedsBounds;
        _windowedCanvas.OrNull()?.Enabled = !_gridLayout.ExceedsBounds;
        _expandedCanvas.OrNull()?.Enabled = _gridLayout.ExceedsBounds;
    }

    [Callable]
    public void ToggleBtnClicked_Emoji(bool isOn)
    {
        Tweens.Kill(_canvasGroup);
        if (isOn)
        {
            _canvasGroup.Alpha = 0;
            SceneObject.SetActive(true);
            _canvasGroup.TweenAlpha(1, FadeSeconds);
        }
        else
            _canvasGroup.TweenAlpha(0, FadeSeconds).OnComplete(() => this.OrNull()?.SceneObject.SetActive(false));
    }
}
