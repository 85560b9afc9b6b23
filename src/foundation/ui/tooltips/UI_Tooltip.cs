/// <summary>Says what an element is for while the pointer rests on it; on phones while a button is held.</summary>
public class UI_Tooltip : ManagedBehaviour, IPointerEnter, IPointerExit, IPointerDown
{
    public const float HOVER_TIME = 0.5f;

    [Authored] private UI_TooltipController.Side _side = UI_TooltipController.Side.Top;
    [Authored, ChartDef("Localization")] private string _localizationDefId = "";
    [Authored] private string _default = "???";
    [Authored] private string _overrideText = "";
    [Authored] private int _additionalOffset;

    /// <summary>What it points at; its own element unless another is set.</summary>
    [Authored] private Rect? _target;
    [Authored] private TamselButton? _longPressButton;

    private string _text = "";
    private bool _isMobile, _hovered, _isShowing;
    private float _hoverTimer;

    public UI_TooltipController.Side Side => _side;
    public int AdditionalOffset => _additionalOffset;
    public Rect? Target => _target.Exists() ? _target : _target = Transform as Rect;

    public string Text
    {
        get
        {
            if (_overrideText.Length > 0)
                _text = _overrideText;
            if (_text.Length == 0)
                _text = LocalizationChartData.GetDefWithDefID(_localizationDefId, false) is null ? _default : LocalizationChartData.GetString(_localizationDefId);
            return _text;
        }
    }

    public void SetOverridingText(string inText)
    {
        if (!UI_TooltipController.instance.Exists())
            return;
        _overrideText = inText;
        UI_TooltipController.instance.NotifyTooltipTextChanged(this);
    }

    public void SetLocalizationDefId(string inDefId)
    {
        (_localizationDefId, _text) = (inDefId, "");
        UI_TooltipController.instance.OrNull()?.NotifyTooltipTextChanged(this);
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _isMobile = CorePlatformManager.IsMobilePlatform();
        if (_isMobile && _longPressButton.Exists())
        {
            _longPressButton.onLongPress.Add(Show);
            _longPressButton.onLongPressEnd.Add(Hide);
        }
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        _hovered = false;
        Hide();
        if (_isMobile && _longPressButton.Exists())
        {
            _longPressButton.onLongPress.Remove(Show);
            _longPressButton.onLongPressEnd.Remove(Hide);
        }
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (!_isMobile)
            (_hovered, _hoverTimer) = (true, HOVER_TIME);
    }

    public void OnPointerExit(PointerEvent pointer) => Leave();

    public void OnPointerDown(PointerEvent pointer) => Leave();

    private void Leave()
    {
        if (_isMobile)
            return;
        _hovered = false;
        Hide();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (_hoverTimer <= 0 || !_hovered || _isMobile)
            return;
        _hoverTimer -= Clock.DeltaTime;
        if (_hoverTimer <= 0)
            Show();
    }

    public void Show()
    {
        if (_isShowing || !UI_TooltipController.instance.Exists())
            return;
        _isShowing = true;
        UI_TooltipController.instance.AddTooltipTarget(this);
    }

    public void Hide()
    {
        if (!_isShowing)
            return;
        _isShowing = false;
        UI_TooltipController.instance.OrNull()?.RemoveTooltipTarget(this);
    }
}

/// <summary>Says something else while its button is on.</summary>
public class UI_TooltipToggle : UI_Tooltip
{
    [Authored, ChartDef("Localization")] private string _localizationDefIdOn = "";
    [Authored, ChartDef("Localization")] private string _localizationDefIdOff = "";
    [Authored] private TamselButton? _button;

    protected override void MStart()
    {
        base.MStart();
        if (!_button.Exists())
            _button = Get<TamselButton>();
        if (!_button.Exists())
            return;
        _button.toggleEvent.Add(OnButtonToggled);
        OnButtonToggled(_button.IsOn);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (_button.Exists())
            _button.toggleEvent.Remove(OnButtonToggled);
    }

    public void OnButtonToggled(bool inIsOn) => SetLocalizationDefId(inIsOn ? _localizationDefIdOn : _localizationDefIdOff);
}
