/// <summary>The game's standard button: it can stay switched on, and a colour set gives it its look.</summary>
public partial class TamselButton : KxButton
{
    [Authored] private AlphaGroup? _canvasGroup;
    [Authored] private bool _isOn;

    /// <summary>A click switches it.</summary>
    [Authored] private bool _toggleOnClick = true;

    /// <summary>Clicks do not switch it, whatever <see cref="_toggleOnClick"/> says.</summary>
    [Authored] private bool _isLocked;

    /// <summary>After each switch, with the new state.</summary>
    public WiredEvent<bool> toggleEvent = new();

    public AlphaGroup? CanvasGroup => _canvasGroup.OrNull();

    public virtual new bool IsOn
    {
        get => _isOn;
        set
        {
            if (_isOn == value)
                return;
            _isOn = value;
            OnToggleChanged();
        }
    }

    public virtual void OnToggleChanged()
    {
        toggleEvent.Invoke(_isOn);
        ShowState(State, instant: false);
    }

    public void SetIsOnNoNotify(bool inIsOn)
    {
        if (_isOn == inIsOn)
            return;
        _isOn = inIsOn;
        ShowState(State, instant: false);
    }

    public override void DoClick(PointerEvent eventData)
    {
        if (eventData.Button != PointerButton.Primary)
            return;
        if (_toggleOnClick && !_isLocked)
            IsOn = !IsOn;
        base.DoClick(eventData);
    }

    /// <summary>A click that no pause holds back.</summary>
    [Callable]
    public void SimulateClick() => DoClick(new PointerEvent { Button = PointerButton.Primary });

    public override void OnSubmit()
    {
        if (base.IsOn && CanBeUsed)
            SimulateClick();
    }
}
