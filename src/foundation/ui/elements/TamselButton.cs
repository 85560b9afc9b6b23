/// <summary>The game's standard button. It can work as a switch. A colour set defines its colours.</summary>
public partial class TamselButton : KxButton
{
    [Authored] private AlphaGroup? _canvasGroup;
    [Authored] private bool _isOn;

    /// <summary>Whether clicks switch the button on and off.</summary>
    [Authored] private bool _toggleOnClick = true;

    /// <summary>If true, clicks don't switch the button, even if <see cref="_toggleOnClick"/> is true.</summary>
    [Authored] private bool _isLocked;

    /// <summary>Raised after each switch, with the new state.</summary>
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
        if (eventData.Button != PointerButton.Primary || IsInClosingWindow)
            return;
        if (_toggleOnClick && !_isLocked)
            IsOn = !IsOn;
        base.DoClick(eventData);
    }

    /// <summary>Clicks the button, even if other buttons were clicked a moment ago.</summary>
    [Callable]
    public void SimulateClick() => DoClick(new PointerEvent { Button = PointerButton.Primary });

    public override void OnSubmit()
    {
        if (base.IsOn && CanBeUsed && AcceptsKeys)
            SimulateClick();
    }
}
