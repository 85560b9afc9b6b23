/// <summary>
/// The loading screen. It covers everything from the start of the program on, with a picture, lines of text, and a spinner or a
/// progress bar.
/// </summary>
public class UI_ProgressScreen : CoveringScreen<UI_ProgressScreen>
{
    public enum UI_ProgressState { Spinner = 0, ProgressBar = 1 }

    /// <summary>
    /// In percent per second, so the bar takes half a second from 0 to 100.
    /// </summary>
    private const float BarSpeed = 200;
    private const float StateFade = 0.25f;

    /// <summary>Catches the player's clicks while the screen is visible.</summary>
    public SceneObject groupBlocker;

    public AlphaGroup progressBarGroup;
    public Slider progressBarSlider;
    public List<Label> labelListProgressBar = [];
    public AlphaGroup spinnerCanvasGroup;
    public List<Label> labelListSpinner = [];

    [Authored] private Picture? _backgroundImage;

    /// <summary>The background picture while levels load.</summary>
    [Authored] private Sprite? _loadingCityUlmora;

    private UI_ProgressState _state;
    private float _toProgressBarValue;
    private Routine? _internetConnectionTesterRoutine;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Only the object that `instance` refers to shows itself. Another copy would start a
        // second connection test and also set the static FramePace.HidesWorld.
        if (ReferenceEquals(instance, this))
            Show();
    }

    protected override void OnUpdate()
    {
        // The bar climbs gradually but drops at once, because the smaller value wins. With a frame
        // of 0.02 seconds and a target of 50, 30 becomes 34, while 60 becomes 50.
        if (_state == UI_ProgressState.ProgressBar)
            progressBarSlider.SetSilently(MathF.Min(progressBarSlider.Value + BarSpeed * Clock.UnscaledDeltaTime, _toProgressBarValue));
    }

    public void Show()
    {
        if (IsVisible)
            return;
        // Covers both a routine that was never started, or was cleared by Hide, and one that has
        // ended by itself.
        if (_internetConnectionTesterRoutine is not { IsRunning: true })
            _internetConnectionTesterRoutine = StartRoutine(CoreSharedUtils.InternetConnectionTesterRoutine());
        groupBlocker.SetActive(true);
        FramePace.HidesWorld = true;
        Appear();
    }

    /// <summary>
    /// The blocker isn't switched off here but in ResetToHidden, so clicks are still caught when
    /// the fade begins.
    /// </summary>
    public override void Hide()
    {
        if (!IsVisible)
            return;
        _internetConnectionTesterRoutine?.Stop();
        _internetConnectionTesterRoutine = null;
        FramePace.HidesWorld = false;
        FadeOut();
    }

    protected override void OnDestroy()
    {
        // A screen destroyed while visible hasn't gone through Hide, and the static flag would
        // stay set without this.
        if (IsVisible)
            FramePace.HidesWorld = false;
        base.OnDestroy();
    }

    protected override void ResetToHidden()
    {
        base.ResetToHidden();
        // Sets the field and not the property, because the property would start fades, and here
        // everything has to be in place at once.
        _state = UI_ProgressState.Spinner;
        progressBarGroup.SceneObject.SetActive(false);
        spinnerCanvasGroup.SceneObject.SetActive(true);
        // A fade of the spinner that is still running would go on changing the alpha set below.
        Tweens.Kill(spinnerCanvasGroup);
        spinnerCanvasGroup.Alpha = 1;
        groupBlocker.SetActive(false);
        ClearLabels();
    }

    /// <summary>Changes the background to the picture for loading levels.</summary>
    public void UpdateLevel()
    {
        if (!_backgroundImage.Exists())
            return;
        _backgroundImage.Color = Color.White;
        // Before the first level the picture appears at once, later it fades in.
        if (CoreLevelBase.instance.Exists())
        {
            _backgroundImage.Color = Color.White with { A = 0 };
            _backgroundImage.TweenColor(Color.White, StateFade).On(TweenTime.Unscaled);
        }
        _backgroundImage.Sprite = _loadingCityUlmora;
    }

    public UI_ProgressState State
    {
        get => _state;
        set
        {
            if (_state == value)
                return;
            _state = value;
            // Empties the lines of both lists, so texts for the new state must be set after the
            // state.
            ClearLabels();
            if (value == UI_ProgressState.ProgressBar)
            {
                // Progress given before the switch to the bar is lost here. Callers set the state
                // first, then the progress.
                _toProgressBarValue = 0;
                progressBarSlider.SetSilently(0);
                Swap(spinnerCanvasGroup, progressBarGroup);
            }
            else
                Swap(progressBarGroup, spinnerCanvasGroup);
        }
    }

    private static void Swap(AlphaGroup from, AlphaGroup to)
    {
        // If this group was still fading out, that fade would work against the new one and switch
        // the group off at its end. The new fade starts from the alpha reached so far, so a quick
        // change back doesn't jump.
        Tweens.Kill(to);
        to.SceneObject.SetActive(true);
        to.TweenAlpha(1, StateFade).On(TweenTime.Unscaled);
        if (!from.SceneObject.Active)
            return;
        Tweens.Kill(from);
        from.TweenAlpha(0, StateFade).On(TweenTime.Unscaled).OnComplete(() => from.SceneObject.SetActive(false));
    }

    /// <param name="inProgress">In percent. Up to 0 and from 100 on, the spinner shows instead of the bar.</param>
    public void SetProgressBar(float inProgress)
    {
        // Also true for NaN, which therefore leads to the spinner too.
        if (inProgress is not (> 0 and < 100))
        {
            State = UI_ProgressState.Spinner;
            // Fills the bar at once, since OnUpdate no longer moves it in the spinner state and it
            // would fade out partly empty.
            if (inProgress >= 100)
                progressBarSlider.SetSilently(100);
        }
        _toProgressBarValue = inProgress;
    }

    public void SetProgressLabelWithIndex(int inIndex, string inString) => SetLabel(labelListProgressBar, "Progress Bar", inIndex, inString);

    public void SetSpinnerLabelWithIndex(int inIndex, string inString) => SetLabel(labelListSpinner, "Spinner", inIndex, inString);

    private static void SetLabel(List<Label> labels, string list, int index, string text)
    {
        // A wrong index is logged and otherwise ignored, so a missing label doesn't interrupt
        // loading.
        if (index < 0 || index >= labels.Count)
        {
            Dbg.LogError($"Unable to find {list} label with index {index} for string {text}");
            return;
        }
        var label = labels[index];
        if (label.Text == text)
            return;
        // Must be read before the text is replaced below. A label that is active but empty counts
        // as not shown, so its first text fades in.
        bool wasShown = label.SceneObject.ActiveSelf && label.Text.Length > 0;
        label.Text = text;
        if (string.IsNullOrEmpty(text))
        {
            Tweens.Kill(label);
            label.SceneObject.SetActive(false);
            return;
        }
        // Clear switches the parent off, and the label would stay invisible if only its own object
        // were switched on.
        label.SceneObject.Parent.OrNull()?.SetActive(true);
        label.SceneObject.SetActive(true);
        // Only a new line fades in. A number that changes each frame would otherwise never become visible.
        if (wasShown)
            return;
        Tweens.Kill(label);
        label.Color = label.Color with { A = 0 };
        label.TweenAlpha(1, StateFade).On(TweenTime.Unscaled);
    }

    public void ClearLabels()
    {
        Clear(labelListProgressBar);
        Clear(labelListSpinner);
    }

    private static void Clear(List<Label> labels)
    {
        foreach (var label in labels)
        {
            label.Text = "";
            label.SceneObject.SetActive(false);
        }
        // Only the first label's parent is switched off, so the labels of a list are expected to
        // share one parent.
        if (labels.Count > 0)
            labels[0].SceneObject.Parent.OrNull()?.SetActive(false);
    }
}
