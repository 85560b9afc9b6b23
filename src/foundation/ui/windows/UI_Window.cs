/// <summary>An event of a window, with the window.</summary>
[Authored]
public class UIWindowEvent : WiredEvent<UI_Window>;

/// <summary>
/// A screen that the window manager opens. It sits on the root of the window's template, which has a canvas of its own.
/// What opening and closing show are tweens that carry the window's ids.
/// </summary>
[ManagedBehaviourManager("WindowManager")]
public partial class UI_Window : UI_Panel
{
    public enum WindowState { Open = 0, Opening = 1, Closed = 2, Closing = 3 }

    public enum BackButtonBehavior
    {
        /// <summary>The back button goes to the window behind.</summary>
        None = 0,
        Close = 1,

        /// <summary>Only what <see cref="OnBackButton"/> and its event do.</summary>
        Custom = 2,
    }

    /// <summary>Stands for no animation, as an empty id does; an empty close id plays the open animation backward.</summary>
    private const string NoTween = "0";

    [Authored] protected Canvas? _canvas;
    [Authored] protected bool _focusOnOpen = true;
    [Authored] protected string _openTweenID = NoTween;
    [Authored] protected string _closeTweenID = NoTween;

    /// <summary>Gives contents that are laid out late two frames before they are seen moving.</summary>
    [Authored] protected bool _delayOpenAnimation;
    [Authored] protected BackButtonBehavior _backButtonBehavior = BackButtonBehavior.Close;
    [Authored] protected bool _clearAssetsOnClose = true;

    /// <summary>Off keeps the closed window loaded, so that it opens at once the next time.</summary>
    [Authored] protected bool _destroyOnClose = true;
    [Authored] protected CoreWindowManager.UILayer _uiLayer = CoreWindowManager.UILayer.Window;

    public UIWindowEvent OnOpenEvent = new();
    public UIWindowEvent OnOpenAnimationDelayCompleteEvent = new();
    public UIWindowEvent OnOpenCompleteEvent = new();
    public UIWindowEvent OnCloseEvent = new();
    public UIWindowEvent OnCloseCompleteEvent = new();
    [Authored] protected UIWindowEvent _onBackButtonEvent = new();

    private bool _assetsCleared;
    private WindowState _currentState = WindowState.Closed;

    /// <summary>Its own canvas; <see cref="Hide"/> switches it off.</summary>
    public Canvas? canvas => _canvas.OrNull() ?? Get<Canvas>();

    public string OpenTweenID => _openTweenID;
    public string CloseTweenID => _closeTweenID;
    public bool DelayOpenAnimation => _delayOpenAnimation;
    public CoreWindowManager.UILayer UILayer => _uiLayer;

    public WindowState CurrentState => _currentState;
    public bool IsOpen => _currentState == WindowState.Open;
    public bool IsOpening => _currentState == WindowState.Opening;
    public bool IsClosing => _currentState == WindowState.Closing;
    public bool IsOpenOrOpening => _currentState is WindowState.Open or WindowState.Opening;
    public bool CanClose => IsOpenOrOpening;
    public bool CanOpen => !IsOpenOrOpening;

    [Callable]
    public void Open() => Open(false);

    /// <param name="force">Also if it is open already.</param>
    public void Open(bool force, bool inAnimate = true)
    {
        if (!force && !CanOpen)
            return;
        // It may be asked to open in the frame in which it was made, before its manager has seen it.
        AwakeInternal();
        try
        {
            OnOpen(inAnimate);
        }
        catch (Exception exception)
        {
            Dbg.LogError($"Error during window OnOpen: {exception}", this);
        }
    }

    public virtual void OnOpen(bool inAnimate)
    {
        _useOpenAnimation = inAnimate;
        OnOpen();
    }

    public virtual void OnOpen()
    {
        _assetsCleared = false;
        SceneObject.SetActive(true);
        _longestCloseTween?.Pause();
        ListenForBack(_backButtonBehavior != BackButtonBehavior.None);
        _currentState = WindowState.Opening;
        _openAnimationIsDelaying = _delayOpenAnimation;
        OnOpenEvent.Invoke(this);
        Send(WindowOpenedMessage.Create);
        if (_delayOpenAnimation)
            DoDelayedOpenAnimation();
        else
            PlayOpenAnimation();
    }

    public virtual void OnOpenComplete()
    {
        _currentState = WindowState.Open;
        if (_focusOnOpen)
            CoreWindowManager.FocusPanel(this);
        OnOpenCompleteEvent.Invoke(this);
        Send(WindowOpenCompleteMessage.Create);
    }

    [Callable]
    public void Close() => Close(false);

    /// <param name="inForceClose">Whatever state it is in.</param>
    public void Close(bool inForceClose, bool inAnimate = true)
    {
        if (inForceClose || CanClose)
            OnClose(inAnimate);
    }

    public void CloseInstant(bool inForceClose = false) => Close(inForceClose, false);

    public void Toggle(bool inAnimate = true)
    {
        if (CanOpen)
            Open(false, inAnimate);
        else
            OnClose(inAnimate);
    }

    public virtual void OnClose(bool inAnimate)
    {
        _currentState = WindowState.Closing;
        OnCloseEvent.Invoke(this);
        Send(WindowClosedMessage.Create);
        if (inAnimate)
            PlayCloseAnimation();
        else
            OnCloseComplete();
    }

    public virtual void OnCloseComplete()
    {
        if (!SceneObject.Exists())
        {
            CoreWindowManager.coreInstance.OrNull()?.LogError("OnCloseComplete called on null object");
            return;
        }
        CancelWaiters();
        ListenForBack(false);
        _currentState = WindowState.Closed;
        // Whoever opens it again from here on gets a new one.
        if (_destroyOnClose)
            CoreWindowManager.RemoveWindow(this);
        OnCloseCompleteEvent.Invoke(this);
        CoreWindowManager.DefocusPanel(this);
        Send(WindowCloseCompleteMessage.Create);
        if (_destroyOnClose)
            SceneObject.Destroy();
        else if (_currentState == WindowState.Closed)
            SceneObject.SetActive(false);
    }

    public void Show()
    {
        SetShown(true, "show");
        Rect.Fill();
        Rect.LocalPosition = Vector3.Zero;
        Rect.LocalScale = Vector3.One;
        OnShow();
    }

    public void Hide()
    {
        SetShown(false, "hide");
        OnHide();
    }

    private void SetShown(bool shown, string purpose)
    {
        if (canvas.Exists())
            canvas.Enabled = shown;
        else
            Dbg.LogError($"No Canvas assigned to {Name}! Cannot {purpose} properly", this);
    }

    public virtual void OnShow() => Send(WindowShownMessage.Create);

    public virtual void OnHide() => Send(WindowHiddenMessage.Create);

    /// <summary>Listeners name the window's class as the tag.</summary>
    private void Send<T>(Func<string, UI_Window, T> create) where T : WindowMessage
    {
        if (CoreMessageManager.coreInstance.Exists())
            CoreMessageManager.SendTaggedMessage(create(GetType().Name, this));
    }

    public void BackButtonPressed()
    {
        if (IsOpening || IsClosing)
            return;
        OnBackButton();
        _onBackButtonEvent.Invoke(this);
        if (_backButtonBehavior == BackButtonBehavior.Close && IsOpen)
            OnClose(true);
    }

    public virtual void OnBackButton() { }

    /// <summary>On top of all windows that listen already: for the key, and for the gamepad's button.</summary>
    private void ListenForBack(bool listens)
    {
        BackButtonHandler.Pop(BackButtonPressed);
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UIBack, OnBackAction);
        if (!listens)
            return;
        BackButtonHandler.Push(BackButtonPressed);
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, OnBackAction);
    }

    private void OnBackAction() => BackButtonHandler.instance.OrNull()?.Press();

    protected override void MAwake()
    {
        base.MAwake();
        _assetsCleared = false;
        InitTweens();
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        ClearAssets();
    }

    protected override void MOnDestroy()
    {
        if (IsOpenOrOpening)
            OnClose(false);
        else if (IsClosing)
            OnCloseComplete(); // else its back action would stay on top for good
        CancelWaiters();
        base.MOnDestroy();
        CoreWindowManager.RemoveWindow(this);
        ClearAssets();
    }

    /// <summary>Frees what only this window used.</summary>
    public void ClearAssets()
    {
        if (!_clearAssetsOnClose || _assetsCleared)
            return;
        CoreSharedUtils.ClearAssets();
        _assetsCleared = true;
    }
}
