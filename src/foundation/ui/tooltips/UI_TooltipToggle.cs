/// <summary>A tooltip with different texts while its button is on or off.</summary>
public class UI_TooltipToggle : UI_Tooltip
{
    [Authored, ChartDef("Localization")] private string _localizationDefIdOn = "";
    [Authored, ChartDef("Localization")] private string _localizationDefIdOff = "";
    [Authored] private TamselButton? _button;

    /// <summary>
    /// The state whose text was applied last. MUpdate compares the button with it, so
    /// OnButtonToggled has to store each state that it applies.
    /// </summary>
    private bool _isOn;

    protected override void MStart()
    {
        base.MStart();
        if (!_button.Exists())
            _button = Get<TamselButton>();
        if (!_button.Exists())
            return;
        _button.toggleEvent.Add(OnButtonToggled);
        // Applies the starting state directly. Because _isOn begins as false, MUpdate sees no
        // difference for a button that is off, and wouldn't set the text for it.
        OnButtonToggled(_button.IsOn);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // There is no button if MStart found none, and it can also be destroyed before this
        // tooltip.
        if (_button.Exists())
            _button.toggleEvent.Remove(OnButtonToggled);
    }

    protected override void MUpdate()
    {
        // Some windows switch the button without raising its event.
        if (_button.Exists() && _button.IsOn != _isOn)
            OnButtonToggled(_button.IsOn);
        base.MUpdate();
    }

    public void OnButtonToggled(bool inIsOn)
    {
        _isOn = inIsOn;
        SetLocalizationDefId(inIsOn ? _localizationDefIdOn : _localizationDefIdOff);
    }
}
