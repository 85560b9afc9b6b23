using System.Globalization;

namespace Kx.Debug;

/// <summary>Shows the value of a field or property, and changes it unless it is read-only.</summary>
public class DebugButton_Field : BehaviourBase
{
    /// <summary>The place for a new value is at least this wide. It grows with the value that it shows.</summary>
    private const float LeastWidth = 75, Margin = 22;

    [Authored] private Label _fieldName;
    [Authored] private DebugFavoriteToggle _favoriteToggle;
    [Authored] private Toggle _valueToggle;
    [Authored] private Label _readonlyFieldValueText;
    [Authored] private InputField _fieldValueInput;
    [Authored] private Label _fieldValueHint;
    [Authored] private SceneObject _SetButton;

    private ConsoleFieldInfo? _info;
    private bool _isBoolean;

    /// <summary>The field's value, which is shown faintly in the place where a new one is typed.</summary>
    private Label ValueLabel => _info!.Readonly ? _readonlyFieldValueText : _fieldValueHint;

    public void Setup(ConsoleFieldInfo field, DebugButtonPanel panel)
    {
        (_info, _isBoolean) = (field, field.Type == typeof(bool));
        _fieldName.Text = field.Name + ":";
        _valueToggle.SceneObject.SetActive(_isBoolean);
        _valueToggle.Interactable = !field.Readonly;
        _readonlyFieldValueText.SceneObject.SetActive(!_isBoolean && field.Readonly);
        _fieldValueInput.SceneObject.SetActive(!_isBoolean && !field.Readonly);
        _SetButton.SetActive(!_isBoolean && !field.Readonly);
        ShowValue();
        _valueToggle.onChange.Add(SetBoolean);
        _favoriteToggle.Setup(panel, panel.IsFavorite(field), isOn => panel.SetFavorite(field, isOn));
    }

    protected override void OnUpdate() => ShowValue();

    private void ShowValue()
    {
        if (_info is null)
            return;
        object? value = _info.GetValue();
        if (_isBoolean)
        {
            _valueToggle.SetSilently(value is true);
            return;
        }
        string text = Convert.ToString(value, CultureInfo.CurrentCulture) ?? "";
        if (ValueLabel.Text == text)
            return;
        ValueLabel.Text = text;
        _fieldValueInput.Get<LayoutItem>()!.MinWidth = MathF.Max(LeastWidth, ValueLabel.PreferredSize(text).X + Margin);
    }

    private void SetBoolean(bool isOn)
    {
        if (_info is { Readonly: false })
            _info.SetValue(isOn);
    }

    /// <summary>Takes the typed value.</summary>
    [Callable]
    public void BtnClicked_Set()
    {
        if (_info is not { Readonly: false } || !DebugConsole.TryParse(_fieldValueInput.Text.Trim(), _info.Type, out object? value))
            return;
        _info.SetValue(value);
        _fieldValueInput.Text = "";
    }
}
