using System.Globalization;
using Kx.Waiters;

// The birthday: a list of months, and fields for the day and the year. Players may leave it out.
public partial class UI_Window_AccountCreation
{
    private const string HintColor = "#BFC3E0";

    [Authored] private UI_FieldStatusIndicator _birthdayStatusIndicator;
    [Authored] private UI_Panel_Dropdown _monthDropdown;
    [Authored] private InputField _dayInput;
    [Authored] private InputField _yearInput;
    [Authored] private Label _birthdayErrorText;

    /// <summary>The chosen month, from 1 to 12. 0 before the player has chosen a month.</summary>
    private int _monthCategory;
    private string _birthdayStatus = "";

    /// <summary>Whether the birthday was edited after its last check.</summary>
    private bool _birthdayIsDirty;

    public string Month => $"{_monthCategory:00}";
    public string Day => _dayInput.Text;
    public string Year => _yearInput.Text;
    public string Birthday => $"{Month}/{Day}/{Year}";
    public bool IsValidBirthday => _birthdayStatus.Length == 0;

    [Callable]
    public void OnDropDownItemSelected_Category(int inCategory) => _monthCategory = inCategory;

    /// <summary>An error would be too early before the day and the year are filled.</summary>
    [Callable]
    public void InputFieldValueChanged_Month()
    {
        _birthdayIsDirty = true;
        if (Day.Length > 0 && Year.Length > 0)
            RefreshBirthdayStatus();
    }

    [Callable]
    public void InputFieldValueChanged_Day() => _birthdayIsDirty = true;

    [Callable]
    public void InputFieldValueChanged_Year() => _birthdayIsDirty = true;

    /// <summary>Checks the birthday, unless the player only moves from one part of it to the next.</summary>
    [Callable]
    public void OnFieldDeslected_Birthday() => WaitController.DoAfterFrames(1, () =>
    {
        if (!_birthdayIsDirty || IsInBirthday(Focus.Selected) && (Day.Length == 0 || Year.Length == 0))
            return;
        _birthdayIsDirty = false;
        if (_monthCategory == 0 && Day.Length == 0 && Year.Length == 0)
            MarkNoBirthday();
        else
            RefreshBirthdayStatus();
    }).SetID(this);

    private void MarkNoBirthday()
    {
        MarkEmpty(_birthdayErrorText, _birthdayStatusIndicator);
        _birthdayErrorText.Text = $"<color={HintColor}>{LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_BIRTHDAYHINT)}</color>";
    }

    private bool IsInBirthday(SceneObject? selected) => selected.Exists()
        && (selected.IsBelowOrSame(_monthDropdown.SceneObject) || selected.IsBelowOrSame(_dayInput.SceneObject)
            || selected.IsBelowOrSame(_yearInput.SceneObject));

    private void RefreshBirthdayStatus()
    {
        _birthdayStatusIndicator.SetStatus(UI_FieldStatusIndicator.FieldStatus.Verifying, false);
        Mark(out _birthdayStatus, CheckBirthday(), _birthdayErrorText, _birthdayStatusIndicator);
        if (IsValidBirthday)
            AnalyticsManager.Event_BirthdaySuccess();
        else
            AnalyticsManager.Event_BirthdayError();
    }

    private string CheckBirthday() =>
        _monthCategory == 0 && Day.Length == 0 && Year.Length == 0 ? "birthday_not_present"
        : Day.Length is not (1 or 2) || Year.Length < 4
            || !DateTime.TryParse(Birthday, CultureInfo.GetCultureInfo("en-US"), DateTimeStyles.None, out var date) ? "invalid_date_format"
        : date > CoreDateUtils.Now ? "future_date_not_allowed"
        : date.Year < AccountRules.FirstBirthYear ? "date_out_of_range"
        : "";
}
