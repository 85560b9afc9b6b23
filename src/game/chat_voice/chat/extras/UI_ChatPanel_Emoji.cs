/// <summary>A part of the chat window that a button opens and closes, such as the emojis or the settings.</summary>
public class UI_ChatPanel_Emoji : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;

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
