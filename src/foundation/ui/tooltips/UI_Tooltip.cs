/// <summary>
/// Shows a tooltip while the pointer rests on the element, or while it is selected by keyboard or gamepad. On phones, the tooltip
/// shows during a long press.
/// </summary>
public class UI_Tooltip : ManagedBehaviour, IPointerEnter, IPointerExit, IPointerDown, ISelect, IDeselect
{
    public const float HOVER_TIME = 0.5f;

    [Authored] private UI_TooltipController.Side _side = UI_TooltipController.Side.Top;
    [Authored, ChartDef("Localization")] private string _localizationDefId = "";
    [Authored] private string _default = "???";
    [Authored] private string _overrideText = "";
    [Authored] private int _additionalOffset;

    /// <summary>The element that the tooltip's arrow points at. If null, this element.</summary>
    [Authored] private Rect? _target;

    /// <summary>On phones, a long press of this button shows the tooltip. If null, the button on this element.</summary>
    [Authored] private TamselButton? _longPressButton;

    private string _text = "";
    private bool _isMobile, _hovered, _waitsForMove, _isShowing;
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
            {
                bool hasText = LocalizationChartData.GetDefWithDefID(_localizationDefId, false) is not null;
                _text = hasText ? LocalizationChartData.GetString(_localizationDefId) : _default;
            }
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
        _localizationDefId = inDefId;
        _text = "";
        UI_TooltipController.instance.OrNull()?.NotifyTooltipTextChanged(this);
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _isMobile = CorePlatformManager.IsMobilePlatform();
        _longPressButton = _longPressButton.OrNull() ?? Get<TamselButton>();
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

    /// <summary>
    /// After a journey or a closed window, the clicked element comes back below a pointer that hasn't moved. Nobody asks for it before the next
    /// move, and its tooltip would cover what is new.
    /// </summary>
    public void OnPointerEnter(PointerEvent pointer)
    {
        StartHovering();
        _waitsForMove = pointer.Delta == default && pointer.Position == pointer.PressPosition;
    }

    public void OnSelect()
    {
        if (Focus.IsMarked)
            StartHovering();
    }

    public void OnDeselect() => StopHovering();

    private void StartHovering()
    {
        if (_isMobile)
            return;
        (_hovered, _waitsForMove) = (true, false);
        _hoverTimer = HOVER_TIME;
    }

    public void OnPointerExit(PointerEvent pointer) => StopHovering();

    public void OnPointerDown(PointerEvent pointer) => StopHovering();

    private void StopHovering()
    {
        if (_isMobile)
            return;
        _hovered = false;
        Hide();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _waitsForMove &= Mouse.Delta == default;
        if (_hoverTimer <= 0 || !_hovered || _waitsForMove || _isMobile)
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
