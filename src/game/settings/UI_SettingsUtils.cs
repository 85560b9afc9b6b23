/// <summary>Texts for the values of settings.</summary>
public static class UI_SettingsUtils
{
    /// <summary>
    /// The text is looked up on each call and not kept here.
    /// </summary>
    public static string BooleanToLabel(bool inValue) =>
        LocalizationChartData.GetString(inValue ? LocalizationDefDefines.SETTINGS_ON : LocalizationDefDefines.SETTINGS_OFF);

    /// <summary>
    /// A value without a case of its own doesn't throw but gives a text with its number, such as
    /// "??? 7". A new member of the enum therefore needs a line here and a text.
    /// </summary>
    public static string ControlSettingToLabel(GameSettingsManager.ControlSetting inSetting) => inSetting switch
    {
        GameSettingsManager.ControlSetting.Standard => LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_CONTROL_STANDARD),
        GameSettingsManager.ControlSetting.Simplified => LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_CONTROL_SIMPLIFIED),
        GameSettingsManager.ControlSetting.FirstPerson => LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_CONTROL_FIRSTPERSON),
        _ => $"??? {(int)inSetting}",
    };
}
