/// <summary>Covers the screen during short waits, with a small spinner, and swallows all input. Whoever hides it ends it for all.</summary>
public partial class UI_LoadingBlocker : BehaviourBase
{
    private const float HideFade = 0.5f;

    private static UI_LoadingBlocker? _instance;

    public static UI_LoadingBlocker? instance => _instance.OrNull();

    public AlphaGroup mainCanvasGroup;
    [Authored] private Rect? _loadingSpiral;

    public WiredEvent OnShowEvent = new();
    public WiredEvent OnHideEvent = new();
    public WiredEvent OnShowCompleteEvent = new();
    public WiredEvent OnHideCompleteEvent = new();

    public bool IsVisible { get; private set; }
    public bool IsFading { get; private set; }
    /// <summary>
    /// Stays true through the fade-out, when IsVisible is already false but the cover is still on
    /// the screen.
    /// </summary>
    public bool IsVisibleOrFading => IsVisible || IsFading;

    protected override void OnCreate()
    {
        // A second copy removes itself and leaves the first in charge.
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = this;
        SceneObject.KeepAcrossScenes();
        ResetToHidden();
    }

    protected override void OnDestroy()
    {
        // A duplicate is destroyed too. Without this comparison it would clear the reference to
        // the copy that stays.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    /// <param name="inViewportPosition">Of the spinner, as shares of the screen from the lower left; zero for the middle.</param>
    public void Show(Vector2 inViewportPosition = default)
    {
        // Calls are not counted. A second Show changes nothing, not even the spinner's position,
        // so input is blocked once and released once.
        if (IsVisible)
            return;
        DisableInput(true);
        OnShowEvent.Invoke();
        mainCanvasGroup.SceneObject.SetActive(true);
        IsFading = IsVisible = true;
        if (_loadingSpiral.Exists())
        {
            // Both anchors get the same point and the offset is zero, so the spinner sits right
            // there: (0, 0) becomes (0.5, 0.5), while (0.25, 0.75) is kept.
            var share = inViewportPosition.LengthSquared() < 1e-10f ? new Vector2(0.5f) : inViewportPosition;
            (_loadingSpiral.AnchorMin, _loadingSpiral.AnchorMax, _loadingSpiral.AnchoredPosition) = (share, share, Vector2.Zero);
        }
        // A fade-out may still be running. If it went on, its completion would switch the cover
        // off again.
        Tweens.Kill(mainCanvasGroup);
        mainCanvasGroup.Alpha = 1;
        // The alpha is 1 already. The tween of zero length is there for its completion, which ends
        // IsFading and raises the event.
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
        // Input returns when the fade begins, not when it ends.
        DisableInput(false);
        OnHideEvent.Invoke();
        IsFading = true;
        IsVisible = false;
        Tweens.Kill(mainCanvasGroup);
        mainCanvasGroup.TweenAlpha(0, HideFade).On(TweenTime.Unscaled).OnComplete(() =>
        {
            ResetToHidden();
            OnHideCompleteEvent.Invoke();
        });
    }

    public void HideAndDestroy()
    {
        Hide();
        // The extra 0.1 lets the fade finish and raise OnHideCompleteEvent before the object goes.
        SceneObject.Destroy(HideFade + 0.1f);
    }

    private void ResetToHidden()
    {
        IsFading = false;
        mainCanvasGroup.Alpha = 0;
        mainCanvasGroup.SceneObject.SetActive(false);
    }

    private static void DisableInput(bool disable)
    {
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(disable));
        CoreMessageManager.SendMessage(new DisableUIActionCategoryMessage(disable));
    }
}

public static class UI_LoadingBlockerExtensions
{
    /// <summary>Covers the screen while a task runs. However it ends, the player can go on.</summary>
    public static async Task BlockInputFor(this UI_LoadingBlocker loadingBlocker, Func<Task> action)
    {
        // Shown before the action is called, so that its part before the first await is covered
        // too.
        loadingBlocker.Show();
        try
        {
            await action();
        }
        finally
        {
            // The blocker may have been destroyed while the action ran.
            loadingBlocker.OrNull()?.Hide();
        }
    }

    /// <inheritdoc cref="BlockInputFor(UI_LoadingBlocker, Func{Task})"/>
    public static async Task<T> BlockInputFor<T>(this UI_LoadingBlocker loadingBlocker, Func<Task<T>> action)
    {
        loadingBlocker.Show();
        try
        {
            // The await must stay inside the try. If the task were returned directly, the finally
            // block would hide the cover while the work still runs.
            return await action();
        }
        finally
        {
            loadingBlocker.OrNull()?.Hide();
        }
    }
}
