/// <summary>A check box for a setting, with a text that says "On" or "Off".</summary>
[Authored]
public class SwitchRow
{
    public Toggle toggle;
    public KxTextLabel text;

    public void Show(bool isOn)
    {
        toggle.SetSilently(isOn);
        text.Text = UI_SettingsUtils.BooleanToLabel(isOn);
    }
}
