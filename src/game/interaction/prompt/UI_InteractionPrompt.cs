using EInteractableMessage = Interactable.EInteractableMessage;

/// <summary>
/// A prompt above the interactable that the player can use. While the player holds the key, a ring fills up, as soon as the server
/// has agreed. When the ring is full, the interaction is finished.
/// </summary>
public class UI_InteractionPrompt : BehaviourBase
{
    private const float Fade = 0.25f;
    private const float Grow = 0.15f;
    private const float FinishSeconds = 1;
    private const float PunchSeconds = 0.4f;

    /// <summary>How far the prompt with its key reaches from its middle. Some languages have longer words for the key.</summary>
    private const float ReachDown = 84, ReachUp = 58, LeastReachAside = 68, Margin = 6;

    private enum EFillState { NONE = 0, STARTED = 1, FILLING = 2 }

    private enum EButtonState { NONE = 0, BUTTON_DOWN = 1, BUTTON_UP = 2, UI_DOWN = 3, UI_UP = 4 }

    [Authored] private float _fillTimer = 2;
    [Authored] private Rect _mainRectTransform;
    [Authored] private Rect _panelRectTransform;
    [Authored] private AlphaGroup _canvasGroup;

    /// <summary>The prompt moves out of their way.</summary>
    [Authored] private HudObstacles? _obstacles;

    /// <summary>Shows which key to press or to hold. On touch screens, it only appears after a tap where players have to hold.</summary>
    [Authored] private Rect? _keyHint;
    [Authored] private KxTextLabel? _keyText;
    [Authored] private Transform _actionGroup;
    [Authored] private KxImage _actionIcon;
    [Authored] private UI_Tooltip? _actionTooltip;

    /// <summary>The ring that shows the progress.</summary>
    [Authored] private Picture _progressImage;
    [Authored] private WiredEvent _onProgressStart = new();
    [Authored] private WiredEvent _onProgressFinish = new();
    [Authored] private WiredEvent _onProgressCancel = new();

    /// <summary>An effect at the end of the filled part of the ring.</summary>
    [Authored] private SceneObject? _fxWheelRotate;

    /// <summary>An effect for the end of the interaction.</summary>
    [Authored] private SceneObject? _fxWheelFinish;

    private Interactable? _interactable;
    private EFillState _fillState;
    private EButtonState _desiredButtonState, _currentButtonState;
    private bool _continuePressFromUI, _showsGamepad;

    /// <summary>The frame in which the player last pressed the prompt itself.</summary>
    private int _pressFrame = -1;

    public static UI_InteractionPrompt? instance { get; private set; }

    /// <summary>True where a held key uses each thing only once, such as at home. The place sets it.</summary>
    [field: CoreResetTarget] public static bool NeedsNewPress { get; set; }

    public Rect mainRectTransform => _mainRectTransform;

    protected override void OnStart()
    {
        instance = this;
        UI_ActorBubble.CoveredArea = AreaIn;
        this.Listen<PrimaryInteractableUpdatedMessage>(OnPrimaryInteractableUpdated);
        this.Listen<InteractableInteractedMessage>(OnInteractableInteracted);
        _panelRectTransform.SceneObject.SetActive(false);
        HideEffects();
        // The player may have been near an interactable before the HUD opened.
        if (InteractionManager.instance.OrNull()?.PrimaryInteractable.OrNull() is { } primary)
            Setup(primary);
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
            (instance, UI_ActorBubble.CoveredArea) = (null, null);
    }

    public void OnPrimaryInteractableUpdated(PrimaryInteractableUpdatedMessage message)
    {
        Setup(message.CurrentInteractable);
        InteractionManager.instance.OrFail().CanInteract = true;
    }

    public void Setup(Interactable? inTarget)
    {
        HideEffects();
        Tweens.Kill(_canvasGroup);
        if (_interactable.Exists() && !ReferenceEquals(_interactable, inTarget))
            CoreBundleManager2.RemoveAssetBundleReference(_interactable.ActionIconDefIds()[0], _actionIcon.SceneObject);
        if (inTarget.OrNull() is not { isGlideCollectable: false, hideInteractableMessage: false } target)
        {
            _interactable = null;
            _canvasGroup.TweenAlpha(0, Fade).OnComplete(() =>
            {
                ResetButton();
                _panelRectTransform.SceneObject.SetActive(false);
            });
            return;
        }
        ResetButton();
        _interactable = target;
        _fillTimer = target.interactTimer;
        _panelRectTransform.SceneObject.SetActive(true);
        Place();
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, Fade);
        _keyHint.OrNull()?.SceneObject.SetActive(!CorePlatformManager.IsMobilePlatform());
        ShowKey();
        _actionTooltip.OrNull()?.SetLocalizationDefId(target.InteractTooltipDefId);
        Tweens.Kill(_actionGroup);
        _actionGroup.LocalScale = Vector3.Zero;
        var picture = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(target.ActionIconDefIds()[0], true);
        CoreSharedUtils.SetIconUsingImageDefComponent(
            picture, _actionIcon, CoreSharedUtils.EImageQuality.HQ, sprite => ShowIcon(target, sprite), setSprite: false);
    }

    /// <summary>Writes for example "Hold E" for interactions that take time, and "E" for others.</summary>
    private void ShowKey()
    {
        _showsGamepad = ControlHint.ShowsGamepad;
        string key = ControlHint.NameOf(InputMapConsts.Interact);
        if (_keyText.Exists())
            _keyText.Text = CorePlatformManager.IsMobilePlatform() ? LocalizationChartData.GetString(LocalizationDefDefines.INTERACT_HOLDFINGER)
                : _fillTimer > 0 ? LocalizationChartData.Format(LocalizationDefDefines.INTERACT_HOLD, key) : key;
    }

    private void ShowIcon(Interactable target, Sprite? sprite)
    {
        if (!this.Exists() || !ReferenceEquals(_interactable, target) || !sprite.Exists())
            return;
        _actionIcon.Sprite = sprite;
        _actionGroup.TweenScale(1, Grow);
    }

    protected override void OnUpdate()
    {
        // A help card leaves the world visible and takes its keys.
        if (_interactable.Exists() && TamselInputManager.instance.Exists())
            _panelRectTransform.SceneObject.SetActive(_fillState != EFillState.NONE || TamselInputManager.Hears(InputMapConsts.Interact));
        if (!_interactable.Exists() || InteractionManager.instance.OrNull() is not { CanInteract: true } || UI_Window_Dialog.IsInstantiatedAndOpen)
            return;
        // While a gift stands beside the creature, the key answers the gift. So the prompt doesn't name it, but takes clicks. Gamepads have another
        // button for each.
        if (!CorePlatformManager.IsMobilePlatform())
            _keyHint.OrNull()?.SceneObject.SetActive(!CoreWindowManager.IsPopupInFront || ControlHint.ShowsGamepad);
        Place();
        if (_showsGamepad != ControlHint.ShowsGamepad)
            ShowKey();
        ReadInput(!NeedsNewPress && _interactable.ContinuousHarvest());
        // On slow machines and with touchpads, a click begins and ends within one frame.
        if (_desiredButtonState == EButtonState.UI_UP && _pressFrame == Clock.FrameCount)
            StartFill();
        else if (_desiredButtonState != _currentButtonState)
        {
            if (_desiredButtonState is EButtonState.BUTTON_UP or EButtonState.UI_UP)
                CancelFill();
            else if (_desiredButtonState is EButtonState.BUTTON_DOWN or EButtonState.UI_DOWN)
                StartFill();
            _currentButtonState = _desiredButtonState;
        }
        FinishFill();
    }

    /// <summary>Where the prompt is, in the space of another element. Null while it is hidden.</summary>
    public Area? AreaIn(Rect space)
    {
        if (!_panelRectTransform.SceneObject.Active)
            return null;
        return AreaAround(space.AreaOf(_panelRectTransform).Center);
    }

    private Area AreaAround(Vector2 middle)
    {
        float aside = Math.Max(LeastReachAside, _keyHint.Exists() ? _keyHint.Size.X / 2 + Margin : 0);
        return new Area(middle - new Vector2(aside, ReachDown), middle + new Vector2(aside, ReachUp));
    }

    private void Place()
    {
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera || !_interactable.Exists())
            return;
        var place = TamselCamera.FirstPersonModeOrForced ? Vector2.Zero
            : CoreSharedUtils.WorldToCanvasPosition(_mainRectTransform, camera, _interactable.Transform.Position + _interactable.interactImageOffset);
        if (_obstacles.Exists())
            place += _obstacles.WayOut(_mainRectTransform, AreaAround(place));
        _panelRectTransform.AnchoredPosition = place;
    }

    private void ReadInput(bool isContinuous)
    {
        if (!TamselInputManager.instance.Exists())
            _desiredButtonState = EButtonState.BUTTON_UP;
        else if (isContinuous
            ? IsPressedOrHeld
            : TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Interact))
            _desiredButtonState = EButtonState.BUTTON_DOWN;
        else if (_currentButtonState == EButtonState.BUTTON_DOWN && !IsStillHeld)
            _desiredButtonState = EButtonState.BUTTON_UP;
        if (_continuePressFromUI && isContinuous)
            _desiredButtonState = EButtonState.UI_DOWN;
        _continuePressFromUI = false;
    }

    /// <summary>On slow machines, a short press begins and ends within one frame.</summary>
    private static bool IsPressedOrHeld =>
        TamselInputManager.InputPlayer.IsHeld(InputMapConsts.Interact) || TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Interact);

    /// <summary>Somebody else's question switches the key off for new presses, but doesn't interrupt what the player is doing.</summary>
    private static bool IsStillHeld => TamselInputManager.InputPlayer.IsHeld(InputMapConsts.Interact)
        || TamselInputManager.instance.OrFail().IsGameplayActionCategoryEnabled && TamselInputManager.IsButtonHeld(InputMapConsts.Interact);

    /// <summary>The button of the HUD also does what the key does without an interactable, such as throwing.</summary>
    [Callable]
    public void BtnClicked_InteractDown()
    {
        // The button lies below the box of a talk. One tap too many would begin the talk again.
        if (KxButton.IgnoresPresses)
            return;
        if (_interactable.Exists())
            (_desiredButtonState, _pressFrame) = (EButtonState.UI_DOWN, Clock.FrameCount);
        else
            InteractionManager.instance.OrNull()?.DoFallbackInteraction();
    }

    /// <summary>Also counts if the interactable has gone meanwhile. Otherwise the next one would take the button for still pressed.</summary>
    [Callable]
    public void BtnClicked_InteractUp() => _desiredButtonState = EButtonState.UI_UP;

    /// <summary>Does what a press on the prompt does, for somebody whom the player has clicked. The prompt may be over something else.</summary>
    internal void Use(Interactable clicked)
    {
        if (InteractionManager.instance.OrNull() is not { CanInteract: true } manager || !TamselInputManager.Hears(InputMapConsts.Interact))
            return;
        manager.Choose(clicked);
        StartFill();
        // Nobody holds a click, and in the next frame the prompt may be over something else again. Only the server's things still take their time.
        if (_fillState == EFillState.FILLING)
            _progressImage.FillAmount = 1;
        FinishFill();
    }

    public void StartFill()
    {
        if (_fillState != EFillState.NONE)
            return;
        _fillState = EFillState.STARTED;
        _onProgressStart.Invoke();
        InteractionManager.instance.OrFail().RequestInteraction(EInteractableMessage.Start);
    }

    public void OnInteractableInteracted(InteractableInteractedMessage message)
    {
        if (message.InteractableMessage == EInteractableMessage.Cancel)
            ResetButton();
        if (message.InteractableMessage != EInteractableMessage.Start || _fillState != EFillState.STARTED)
            return;
        _actionGroup.TweenScale(1, Grow);
        _progressImage.FillAmount = 0;
        _fillState = EFillState.FILLING;
        _fxWheelRotate.OrNull()?.SetActive(true);
    }

    public void FinishFill()
    {
        if (_fillState != EFillState.FILLING)
            return;
        _progressImage.FillAmount = _fillTimer > 0 ? _progressImage.FillAmount + Clock.DeltaTime / _fillTimer : 1;
        _fxWheelRotate.OrNull()?.Transform.LocalRotation = Rotations.FromAngles(0, 0, 360 - _progressImage.FillAmount * 360);
        if (_progressImage.FillAmount < 1)
            return;
        _onProgressFinish.Invoke();
        InteractionManager.instance.OrFail().RequestInteraction(EInteractableMessage.Finish);
        ResetButton();
    }

    public void CancelFill()
    {
        if (_fillState != EFillState.NONE)
        {
            PunchKeyHint();
            _onProgressCancel.Invoke();
            InteractionManager.instance.OrFail().RequestInteraction(EInteractableMessage.Cancel);
        }
        ResetButton();
    }

    /// <summary>Animates the hint, so that players who only press the key notice that they have to hold it.</summary>
    private void PunchKeyHint()
    {
        if (!_keyHint.Exists())
            return;
        if (_fillTimer > 0)
            _keyHint.SceneObject.SetActive(true);
        Tweens.Kill(_keyHint);
        _keyHint.LocalScale = Vector3.One;
        _keyHint.PunchScale(new Vector3(0.5f), PunchSeconds, 2, 0.3f);
    }

    public void ResetButton()
    {
        if (_fillState == EFillState.FILLING && _progressImage.FillAmount >= 1)
            FinishFX();
        else
            _fxWheelFinish.OrNull()?.SetActive(false);
        _continuePressFromUI = _desiredButtonState == EButtonState.UI_DOWN;
        _desiredButtonState = _currentButtonState = EButtonState.NONE;
        _fillState = EFillState.NONE;
        _progressImage.FillAmount = 0;
        _fxWheelRotate.OrNull()?.SetActive(false);
    }

    public void FinishFX()
    {
        if (!_fxWheelFinish.Exists())
            return;
        Tweens.Kill(_fxWheelFinish);
        _fxWheelFinish.SetActive(true);
        Tweens.Call(FinishSeconds, () => _fxWheelFinish.SetActive(false), _fxWheelFinish);
    }

    private void HideEffects()
    {
        _fxWheelRotate.OrNull()?.SetActive(false);
        _fxWheelFinish.OrNull()?.SetActive(false);
    }
}
