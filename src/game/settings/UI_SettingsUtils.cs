/// <summary>Texts for the values of settings.</summary>
public static class UI_SettingsUtils
{
    private const string OnText = "41902", OffText = "41903";

    public static string BooleanToLabel(bool inValue) => LocalizationChartData.GetString(inValue ? OnText : OffText);

    public static string ControlSettingToLabel(GameSettingsManager.ControlSetting inSetting) => inSetting switch
    {
        GameSettingsManager.ControlSetting.Standard => LocalizationChartData.GetString("41904"),
        GameSettingsManager.ControlSetting.Simplified => LocalizationChartData.GetString("41905"),
        GameSettingsManager.ControlSetting.FirstPerson => LocalizationChartData.GetString("41906"),
        _ => $"??? {(int)inSetting}",
    };
}
