/// <summary>
/// Base of screens that cover the game while it is busy. They appear at once and fade out. Each class has one instance, which
/// survives scene changes.
/// </summary>
public abstract class CoveringScreen<T> : BehaviourBase where T : CoveringScreen<T>
{
    private const float HideFade = 0.5f;

    /// <summary>
    /// A static field of a generic class exists once per type argument, so each screen class has
    /// its own instance.
    /// </summary>
    private static T? _instance;

    public static T? instance => _instance.OrNull();

    public AlphaGroup mainCanvasGroup;

    public WiredEvent OnShowEvent = new();
    public WiredEvent OnHideEvent = new();
    public WiredEvent OnShowCompleteEvent = new();
    public WiredEvent OnHideCompleteEvent = new();

    /// <summary>
    /// Turns false as soon as the fade-out starts. IsFading then keeps IsVisibleOrFading true until
    /// the screen is gone.
    /// </summary>
    public bool IsVisible { get; private set; }
    public bool IsFading { get; private set; }
    public bool IsVisibleOrFading => IsVisible || IsFading;

    protected override void OnCreate()
    {
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = (T)this;
        SceneObject.KeepAcrossScenes();
        ResetToHidden();
    }

    protected override void OnDestroy()
    {
        // A duplicate destroyed by OnCreate also gets here and must not clear the reference to the
        // first screen.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    public abstract void Hide();

    [NotYetUsed("The covering screens stay for the next time: use Hide.")]
    public void HideAndDestroy()
    {
        Hide();
        // Waits 0.6 seconds, a little longer than the 0.5 of FadeOut.
        SceneObject.Destroy(HideFade + 0.1f);
    }

    protected void Appear()
    {
        OnShowEvent.Invoke();
        mainCanvasGroup.SceneObject.SetActive(true);
        IsFading = IsVisible = true;
        // A fade-out that is still running would lower the alpha again and finally hide the screen
        // through ResetToHidden.
        Tweens.Kill(mainCanvasGroup);
        // No fade: not even one frame may show the game behind the screen.
        mainCanvasGroup.Alpha = 1;
        mainCanvasGroup.TweenAlpha(1, 0).On(TweenTime.Unscaled).OnComplete(() =>
        {
            IsFading = false;
            OnShowCompleteEvent.Invoke();
        });
    }

    protected void FadeOut()
    {
        OnHideEvent.Invoke();
        IsFading = true;
        IsVisible = false;
        Tweens.Kill(mainCanvasGroup);
        // Unscaled time lets the fade finish even while the game's time is stopped.
        mainCanvasGroup.TweenAlpha(0, HideFade).On(TweenTime.Unscaled).OnComplete(() =>
        {
            // Resets first, so listeners of OnHideCompleteEvent find the screen inactive and
            // IsVisibleOrFading false.
            ResetToHidden();
            OnHideCompleteEvent.Invoke();
        });
    }

    protected virtual void ResetToHidden()
    {
        IsFading = false;
        mainCanvasGroup.Alpha = 0;
        mainCanvasGroup.SceneObject.SetActive(false);
    }
}
