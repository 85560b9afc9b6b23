/// <summary>
/// The loading screen: covers everything from the start of the program on, with a spinner or a progress bar, lines of text and a
/// picture.
/// </summary>
public partial class UI_ProgressScreen : BehaviourBase
{
    public enum UI_ProgressState { Spinner = 0, ProgressBar = 1 }

    /// <summary>
    /// In percent per second: a full bar takes at least half a second.
    /// </summary>
    private const float BarSpeed = 200;
    private const float StateFade = 0.25f;
    private const float HideFade = 0.5f;

    private static UI_ProgressScreen? _instance;

    public static UI_ProgressScreen? instance => _instance.OrNull();

    /// <summary>Catches what the player presses meanwhile.</summary>
    public SceneObject groupBlocker;
    public AlphaGroup mainCanvasGroup;

    public AlphaGroup progressBarGroup;
    public Slider progressBarSlider;
    public List<Label> labelListProgressBar = [];
    public AlphaGroup spinnerCanvasGroup;
    public List<Label> labelListSpinner = [];

    [Authored] private Picture? _backgroundImage;

    /// <summary>The background while levels load.</summary>
    [Authored] private Sprite? _loadingCityUlmora;

    public WiredEvent OnShowEvent = new();
    public WiredEvent OnHideEvent = new();
    public WiredEvent OnShowCompleteEvent = new();
    public WiredEvent OnHideCompleteEvent = new();

    private UI_ProgressState _state;
    /// <summary>
    /// The value that OnUpdate moves the slider towards. SetProgressBar sets it, and a change to
    /// the progress bar puts it back to 0.
    /// </summary>
    private float _toProgressBarValue;
    /// <summary>
    /// Started by Show and stopped by Hide, so it belongs to the time in which the screen is
    /// visible.
    /// </summary>
    private Routine? _internetConnectionTesterRoutine;

    public bool IsVisible { get; private set; }
    public bool IsFading { get; private set; }
    public bool IsVisibleOrFading => IsVisible || IsFading;

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void OnCreate()
    {
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = this;
        SceneObject.KeepAcrossScenes();
        ResetToHidden();
        // Comes after the reset, which would otherwise switch the screen off again.
        Show();
    }

    protected override void OnDestroy()
    {
        // The destruction of a duplicate must not clear the reference to the screen that stays.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    protected override void OnUpdate()
    {
        // The bar climbs by at most BarSpeed and stops at its target. From 10 towards 50, with
        // frames of 0.1 seconds, it shows 30 and then 50. A target below the current value is
        // taken at once, without a slide.
        if (_state == UI_ProgressState.ProgressBar)
            progressBarSlider.SetSilently(MathF.Min(progressBarSlider.Value + BarSpeed * Clock.UnscaledDeltaTime, _toProgressBarValue));
    }

    // --- Showing and hiding -------------------------------------------------------------------------------------

    public void Show()
    {
        if (IsVisible)
            return;
        OnShowEvent.Invoke();
        groupBlocker.SetActive(true);
        mainCanvasGroup.SceneObject.SetActive(true);
        IsFading = IsVisible = true;
        // True for null as well as for a routine that has ended, so a new one starts only if none
        // is running.
        if (_internetConnectionTesterRoutine is not { IsRunning: true })
            _internetConnectionTesterRoutine = StartRoutine(CoreSharedUtils.InternetConnectionTesterRoutine());
        // Ends a fade-out that is still running, whose completion would reset and hide the screen.
        Tweens.Kill(mainCanvasGroup);
        // At once: not one frame may show what is behind.
        mainCanvasGroup.Alpha = 1;
        // Changes nothing visible. Its completion ends IsFading and raises OnShowCompleteEvent.
        mainCanvasGroup.TweenAlpha(1, 0).On(TweenTime.Unscaled).OnComplete(() =>
        {
            IsFading = false;
            OnShowCompleteEvent.Invoke();
        });
    }

    public void Hide()
    {
        if (!IsVisible)
            return;
        _internetConnectionTesterRoutine?.Stop();
        _internetConnectionTesterRoutine = null;
        OnHideEvent.Invoke();
        IsFading = true;
        // Set before the fade ends, so that a Show during the fade is not ignored and can bring
        // the screen back.
        IsVisible = false;
        Tweens.Kill(mainCanvasGroup);
        mainCanvasGroup.TweenAlpha(0, HideFade).On(TweenTime.Unscaled).OnComplete(() =>
        {
            // The reset waits for the end of the fade. Earlier, the texts would vanish and the bar
            // would turn into the spinner while the player can still see them.
            ResetToHidden();
            OnHideCompleteEvent.Invoke();
        });
    }

    public void HideAndDestroy()
    {
        Hide();
        // Destroyed slightly later than the fade ends, so that its completion can still run.
        SceneObject.Destroy(HideFade + 0.1f);
    }

    private void ResetToHidden()
    {
        IsFading = false;
        // Sets the field and not the property, whose setter would start fades. The two groups are
        // therefore switched by hand below.
        _state = UI_ProgressState.Spinner;
        mainCanvasGroup.Alpha = 0;
        progressBarGroup.SceneObject.SetActive(false);
        spinnerCanvasGroup.SceneObject.SetActive(true);
        Tweens.Kill(spinnerCanvasGroup);
        spinnerCanvasGroup.Alpha = 1;
        mainCanvasGroup.SceneObject.SetActive(false);
        // The blocker has its own switch. Left active, it would go on catching input after the
        // screen is gone.
        groupBlocker.SetActive(false);
        ClearLabels();
    }

    /// <summary>Shows the picture of the world.</summary>
    public void UpdateLevel()
    {
        if (!_backgroundImage.Exists())
            return;
        _backgroundImage.Color = Color.White;
        // On the way to the first level it is there at once.
        if (CoreLevelBase.instance.Exists())
        {
            // With a level present, the picture starts out transparent and fades in.
            _backgroundImage.Color = Color.White with { A = 0 };
            _backgroundImage.TweenColor(Color.White, StateFade).On(TweenTime.Unscaled);
        }
        _backgroundImage.Sprite = _loadingCityUlmora;
    }

    // --- Spinner or progress bar --------------------------------------------------------------------------------

    public UI_ProgressState State
    {
        get => _state;
        set
        {
            // Lets a caller set the state each frame without clearing the labels or starting the
            // fades anew.
            if (_state == value)
                return;
            _state = value;
            // A change of state empties both lists, so set the state first and the texts
            // afterwards.
            ClearLabels();
            if (value == UI_ProgressState.ProgressBar)
            {
                // Target and slider both return to 0, or the bar would start from the values of
                // its last use.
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
        // The group may still be fading out from the last swap, and the completion of that fade
        // would deactivate it.
        Tweens.Kill(to);
        to.SceneObject.SetActive(true);
        to.TweenAlpha(1, StateFade).On(TweenTime.Unscaled);
        if (!from.SceneObject.Active)
            return;
        Tweens.Kill(from);
        from.TweenAlpha(0, StateFade).On(TweenTime.Unscaled).OnComplete(() => from.SceneObject.SetActive(false));
    }

    /// <param name="inProgress">In percent. 0 and less, 100 and more show the spinner instead.</param>
    public void SetProgressBar(float inProgress)
    {
        // With 42, only the target changes: the caller must have chosen the progress bar through
        // State. With 100, the spinner returns and the slider is set to its end.
        if (inProgress is not (> 0 and < 100))
        {
            State = UI_ProgressState.Spinner;
            if (inProgress >= 100)
                progressBarSlider.SetSilently(100);
        }
        _toProgressBarValue = inProgress;
    }

    // --- Lines of text ------------------------------------------------------------------------------------------

    public void SetProgressLabelWithIndex(int inIndex, string inString) => SetLabel(labelListProgressBar, "Progress Bar", inIndex, inString);

    public void SetSpinnerLabelWithIndex(int inIndex, string inString) => SetLabel(labelListSpinner, "Spinner", inIndex, inString);

    private static void SetLabel(List<Label> labels, string list, int index, string text)
    {
        if (index < 0 || index >= labels.Count)
        {
            Dbg.LogError($"Unable to find {list} label with index {index} for string {text}");
            return;
        }
        var label = labels[index];
        // Comes before the other steps, so repeating a text each frame costs nothing and leaves a
        // running fade alone.
        if (label.Text == text)
            return;
        // Must be read before the new text is assigned, as it depends on the old one.
        bool wasShown = label.SceneObject.ActiveSelf && label.Text.Length > 0;
        label.Text = text;
        if (string.IsNullOrEmpty(text))
        {
            Tweens.Kill(label);
            label.SceneObject.SetActive(false);
            return;
        }
        // Clear switches the parent off, and a label under an inactive parent would stay
        // invisible.
        label.SceneObject.Parent.OrNull()?.SetActive(true);
        label.SceneObject.SetActive(true);
        // A number that changes each frame must not start to fade in each frame.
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
            // Emptied as well as hidden. Otherwise SetLabel would take the same text for unchanged
            // next time and leave the label hidden.
            label.Text = "";
            label.SceneObject.SetActive(false);
        }
        // Hides the container through the first label, which is enough where the labels share one
        // parent.
        if (labels.Count > 0)
            labels[0].SceneObject.Parent.OrNull()?.SetActive(false);
    }
}
