/// <summary>Warns that the creature has more decals than can be saved.</summary>
public class UI_MaxDecalsWarning : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;

    /// <summary>A warning sign on the tab of the decals.</summary>
    [Authored] private AlphaGroup? _tabWarningCanvasGroup;
    [Authored] private KxTextLabel _text;
    [Authored] private Color _redColor = Color.Red;

    /// <summary>
    /// Null until the routine has found the window. OnDecalCountChanged does nothing before that.
    /// </summary>
    private UI_Window_CreatureCustomization? _window;
    private string _baseWarningText = "";
    private bool _isShowing;

    protected override void OnStart() => StartRoutine(SetUpOnceWindowExists());

    private IEnumerator SetUpOnceWindowExists()
    {
        // Hides both warnings before the wait, so that neither shows while the window is still
        // missing.
        _canvasGroup.Alpha = 0;
        _tabWarningCanvasGroup.OrNull()?.SceneObject.SetActive(false);
        while (!UI_Window_CreatureCustomization.Current.Exists())
            yield return null;
        _window = UI_Window_CreatureCustomization.Current;
        _baseWarningText = LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_TOOMANYDECALS);
        _window!.OnDecalCountChanged += OnDecalCountChanged;
        // The creature may have too many decals from the start, and the event tells only later
        // changes.
        OnDecalCountChanged(_window.CurrentDecalCount);
    }

    protected override void OnDestroy() => _window.OrNull()?.OnDecalCountChanged -= OnDecalCountChanged;

    public void OnDecalCountChanged(int inCount)
    {
        if (_window.OrNull() is not { } window)
            return;
        // Comes before the check below, so that the number follows while the warning is up. With a
        // limit of 20, going from 21 to 22 changes the text but starts no fade. Back at 20, the
        // old text stays while the warning fades out.
        if (window.MaxDecalsExceeded)
            _text.Text = string.Format(_baseWarningText, $"<color=#{_redColor.ToHex()}>{inCount}</color> / {window.MaxDecals}");
        if (window.MaxDecalsExceeded == _isShowing)
            return;
        _isShowing = window.MaxDecalsExceeded;
        Fade(_canvasGroup, _isShowing);
        if (_tabWarningCanvasGroup.Exists())
            Fade(_tabWarningCanvasGroup, _isShowing);
    }

    /// <summary>Fades a warning in or out. Objects are never deactivated, since this one must go on listening.</summary>
    private void Fade(AlphaGroup group, bool shown)
    {
        Tweens.Kill(group);
        // The sign on the tab starts inactive and would stay unseen, whatever its alpha.
        if (shown)
            group.SceneObject.SetActive(true);
        group.TweenAlpha(shown ? 1 : 0, FadeSeconds);
    }
}
