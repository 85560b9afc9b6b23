/// <summary>A short line about found items: the number and the name.</summary>
public class UI_GameplayNotificationItem : BehaviourBase
{
    private const float FadeSeconds = 0.25f, SlideFrom = -90;
    private const float PunchSeconds = 0.66f, PunchVibrato = 3, PunchElasticity = 0.25f;
    private const float MarginOfPicture = 12, MarginOfText = 28; // the ends of the line are round

    [Authored] private KxImage _iconImage;
    [Authored] private TexturePicture _iconRawImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _countText;

    /// <summary>The visible part of the line. It slides in.</summary>
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private TamselAudioInfo? _audioInfo;

    private Notification _notification = null!;
    /// <summary>
    /// Keeps the number from jumping when the line first appears. A later Setup of the same line
    /// animates it.
    /// </summary>
    private bool _isFirstSetup = true;

    public Notification Notification => _notification;

    public void Setup(Notification inNotification, UI_Window_GameplayNotifications inWindow)
    {
        _notification = inNotification;
        RefreshText(inAnimate: !_isFirstSetup);
        // The picture may load late, so the callback compares notifications. A picture for a
        // former notification is then dropped instead of replacing the new one.
        NotificationViews.ShowPicture(inNotification, _iconImage, _iconRawImage, () => _notification == inNotification);
        var line = _canvasGroup.Get<HorizontalLayout>()!;
        line.Padding = line.Padding with { Left = inNotification.HasImage || inNotification.HasRawImage ? MarginOfPicture : MarginOfText };
        _isFirstSetup = false;
        _audioInfo?.Play(SceneObject);
    }

    /// <summary>
    /// Reads the number from the notification, so a caller that merges two finds must raise
    /// quantity first. Null and 0 both hide the number, and nothing is animated then.
    /// </summary>
    public void RefreshText(bool inAnimate)
    {
        _nameText.Text = _notification.Text;
        bool isCounted = _notification.quantity is not (null or 0);
        _countText.SceneObject.SetActive(isCounted);
        if (!isCounted)
            return;
        _countText.Text = "+" + NumberText.Write(_notification.quantity ?? 0);
        if (!inAnimate)
            return;
        var count = _countText.Transform;
        // Ends a punch that is still running and restores the scale. Otherwise the next punch
        // would start from a half-swollen number and could leave it at the wrong size.
        Tweens.Kill(count);
        count.LocalScale = Vector3.One;
        count.PunchScale(new Vector3(2), PunchSeconds, PunchVibrato, PunchElasticity);
        _audioInfo?.Play(SceneObject);
    }

    public void Show()
    {
        // The position at the time of the call is the goal. If X is 0, the line starts at -90 and
        // reaches 0 in a quarter of a second while it fades in.
        var place = (Rect)_canvasGroup.Transform;
        float end = place.AnchoredPosition.X;
        place.AnchoredPosition = place.AnchoredPosition with { X = end + SlideFrom };
        place.TweenAnchoredX(end, FadeSeconds);
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    public void Hide(Action? inOnHideComplete)
    {
        // The fade of Show may still be running, and both would change the same alpha.
        Tweens.Kill(_canvasGroup);
        _canvasGroup.TweenAlpha(0, FadeSeconds).OnComplete(() =>
        {
            // The picture is released only when the line is invisible, so it doesn't vanish during
            // the fade.
            NotificationViews.ReleasePicture(_notification, _iconRawImage);
            inOnHideComplete?.Invoke();
        });
    }
}
