/// <summary>An event of a window. Passes the window.</summary>
[Authored]
public class UIWindowEvent : WiredEvent<UI_Window>;

/// <summary>
/// Base of all windows. The component belongs on the root of the window's template, which needs a canvas. Tweens with the
/// window's tween ids play when it opens and closes.
/// </summary>
[ManagedBehaviourManager("WindowManager")]
public partial class UI_Window : UI_Panel
{
    public enum WindowState { Open = 0, Opening = 1, Closed = 2, Closing = 3 }

    public enum BackButtonBehavior
    {
        /// <summary>The window ignores the back button. Other windows get it, unless this one has the focus.</summary>
        None = 0,
        Close = 1,

        /// <summary>The window stays open. Only <see cref="OnBackButton"/> and the event are called.</summary>
        Custom = 2,
    }

    /// <summary>
    /// Means "no animation". An empty id for opening means the same; an empty id for closing plays the opening animation
    /// backwards.
    /// </summary>
    private const string NoTween = "0";

    [Authored] protected Canvas? _canvas;
    [Authored] protected bool _focusOnOpen = true;
    [Authored] protected string _openTweenID = NoTween;
    [Authored] protected string _closeTweenID = NoTween;

    /// <summary>Whether the opening animation starts two frames later. For contents whose layout takes a moment.</summary>
    [Authored] protected bool _delayOpenAnimation;
    [Authored] protected BackButtonBehavior _backButtonBehavior = BackButtonBehavior.Close;
    [Authored] protected bool _clearAssetsOnClose = true;

    /// <summary>If false, the closed window stays loaded and opens faster the next time.</summary>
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
    private GameplayInputHold _inputHold;
    private bool _takesKeys;

    /// <summary>Whether players can't move their creature while the window is open and not hidden.</summary>
    protected virtual bool HoldsInput => false;

    /// <summary>
    /// Whether players go on beside the window. It gets the keys only when no other panel wants them, and only those that answer it.
    /// </summary>
    public bool StandsAside { get; internal set; }

    /// <summary>For how many seconds Enter doesn't open the chat after it was pressed in this window.</summary>
    public virtual float SecondsWithoutChat => 1;

    /// <summary>
    /// Whether the window closes when the player leaves the level. Others can take them along at any moment, and they want to see then where
    /// they are. Windows with text that the player has typed stay open.
    /// </summary>
    protected virtual bool ClosesOnJourney => false;

    /// <summary>Whether the window closes when the player begins to trade with another one. Otherwise it would cover the trade.</summary>
    public virtual bool ClosesForTrade => false;

    /// <summary>Whether the window keeps the keys while a later one opens behind it, as popups do.</summary>
    public virtual bool CoversLaterWindows => _uiLayer == CoreWindowManager.UILayer.Popup && !StandsAside;

    internal bool TakesFocus => _focusOnOpen;

    /// <summary>Whether the window keeps the player's creature still while it is open. Most windows take the gamepad, which also moves it.</summary>
    internal bool StopsPlayer => HoldsInput || _focusOnOpen && ControlHint.ShowsGamepad;

    /// <summary>Whether the window keeps the player's creature still now.</summary>
    public bool IsHoldingInput => _inputHold.IsTaken;

    /// <summary>The window's own canvas. <see cref="Hide"/> disables it.</summary>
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

    /// <summary>Opens the window.</summary>
    /// <param name="force">Opens it again even if it is open already.</param>
    /// <param name="inAnimate">Whether to play the opening animation.</param>
    public void Open(bool force, bool inAnimate = true)
    {
        if (!force && !CanOpen)
            return;
        // The window may have been created in this frame, so that its manager hasn't woken it yet.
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
        if (_backButtonBehavior != BackButtonBehavior.None)
            BackButtonHandler.Push(BackButtonPressed);
        _currentState = WindowState.Opening;
        _openAnimationIsDelaying = _delayOpenAnimation;
        HoldInput();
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

    /// <summary>Closes the window.</summary>
    /// <param name="inForceClose">Closes it even if it is not open, or is closing already.</param>
    /// <param name="inAnimate">Whether to play the closing animation.</param>
    public void Close(bool inForceClose, bool inAnimate = true)
    {
        // A window that is closing has given back already what it had taken. It only has to end.
        if (IsClosing)
        {
            if (inForceClose && !inAnimate)
                OnCloseComplete();
        }
        else if (inForceClose || CanClose)
            OnClose(inAnimate);
    }

    public void CloseInstant(bool inForceClose = false) => Close(inForceClose, false);

    public void Toggle(bool inAnimate = true)
    {
        if (CanOpen)
            Open(false, inAnimate);
        else
        {
            OnClose(inAnimate);
            PlayCloseSound();
        }
    }

    public virtual void OnClose(bool inAnimate)
    {
        _currentState = WindowState.Closing;
        ReleaseInput();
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
        BackButtonHandler.Pop(BackButtonPressed);
        _currentState = WindowState.Closed;
        // From here on, opening this window again loads a new copy.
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

    public virtual void OnShow()
    {
        HoldInput();
        Send(WindowShownMessage.Create);
    }

    public virtual void OnHide()
    {
        ReleaseInput();
        Send(WindowHiddenMessage.Create);
    }

    private void HoldInput()
    {
        if (!IsOpenOrOpening)
            return;
        if (HoldsInput)
            _inputHold.Take();
        SetTakesKeys(_focusOnOpen);
    }

    private void ReleaseInput()
    {
        _inputHold.Release();
        SetTakesKeys(false);
    }

    /// <summary>While a window takes keys, they don't also do something in the world behind it.</summary>
    private void SetTakesKeys(bool takes)
    {
        if (takes == _takesKeys)
            return;
        _takesKeys = takes;
        CoreMessageManager.SendMessage(new WindowTakesKeysMessage(takes));
    }

    /// <summary>Sends a message with the window's class as its tag, so that listeners can choose a window.</summary>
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
        if (!IsOpenOrOpening)
            PlayCloseSound();
    }

    /// <summary>
    /// Answers a key that has closed the window. A click is answered by the sound of its button, and windows that close by themselves are silent.
    /// </summary>
    private static void PlayCloseSound()
    {
        if (!KxButton.IsPressedNow)
            UI_CanvasRoot.instance.OrNull()?.PlayCloseSound();
    }

    public virtual void OnBackButton() { }

    /// <summary>The player has pressed the window's close button.</summary>
    public virtual void OnCloseButton() => Close(false);

    protected override void MAwake()
    {
        base.MAwake();
        _assetsCleared = false;
        InitTweens();
        if (ClosesOnJourney)
            this.Listen<Message>(CoreEventID.LevelLoading, _ => Close());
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
        {
            // Otherwise the window would keep catching the back button.
            OnCloseComplete();
        }
        CancelWaiters();
        base.MOnDestroy();
        CoreWindowManager.RemoveWindow(this);
        ClearAssets();
    }

    /// <summary>Unloads assets that only this window has used.</summary>
    public void ClearAssets()
    {
        if (!_clearAssetsOnClose || _assetsCleared)
            return;
        CoreSharedUtils.ClearAssets();
        _assetsCleared = true;
    }
}
