/// <summary>Base of the settings that players change with an arrow button on each side.</summary>
public abstract class UI_SettingsControl : BehaviourBase
{
    [Authored] protected KxTextLabel _valueText;

    protected abstract string Text { get; }

    protected abstract void Step(int by);

    [Callable]
    public void BtnClicked_Next()
    {
        Step(1);
        Refresh();
    }

    [Callable]
    public void BtnClicked_Previous()
    {
        Step(-1);
        Refresh();
    }

    protected override void OnStart() => Refresh();

    internal void Refresh() => _valueText.Text = Text;
}

/// <summary>A setting with a list of values. After the last value comes the first one.</summary>
public abstract class UI_SettingsControlList<T> : UI_SettingsControl where T : struct, Enum
{
    protected abstract T[] Values { get; }
    public abstract T Value { get; set; }

    protected override void Step(int by)
    {
        int index = Array.IndexOf(Values, Value);
        if (index >= 0)
        {
            Value = Values[(index + by + Values.Length) % Values.Length];
            return;
        }
        // The current value isn't in the list. "Next" starts at the first value, "previous" at the third, the usual one.
        Value = Values[by > 0 ? 0 : Math.Min(2, Values.Length - 1)];
    }
}

public class UI_SettingsControl_ScreenMode : UI_SettingsControl
{
    /// <summary>What the player has chosen here. Null if nothing: the window then keeps its mode, whatever it is.</summary>
    private bool? _chosen;

    public bool IsFullscreen => _chosen ?? Screen.IsFullScreen;

    protected override string Text => ResolutionChecker.ScreenModeText(IsFullscreen);

    protected override void Step(int by) => _chosen = !IsFullscreen;
}

public class UI_SettingsControl_GraphicsQuality : UI_SettingsControlList<DeviceQualityLevel>
{
    private static readonly DeviceQualityLevel[] _levels =
        [DeviceQualityLevel.Low, DeviceQualityLevel.Medium, DeviceQualityLevel.High, DeviceQualityLevel.Highest];
    private DeviceQualityLevel? _level;

    protected override DeviceQualityLevel[] Values => _levels;

    public override DeviceQualityLevel Value
    {
        get => _level ??= ResolutionChecker.QualityLevel;
        set => _level = value;
    }

    protected override string Text => Value switch
    {
        DeviceQualityLevel.Low => LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_QUALITY_LOW),
        DeviceQualityLevel.Medium => LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_QUALITY_MEDIUM),
        DeviceQualityLevel.High => LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_QUALITY_HIGH),
        DeviceQualityLevel.Highest => LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_QUALITY_HIGHEST),
        var other => other.ToString(),
    };
}

/// <summary>Smooths the edges of things. The choice is applied when the settings window closes.</summary>
public class UI_SettingsControl_AntiAliasing : UI_SettingsControl
{
    private static readonly int[] _samples = [0, 2, 4, 8];
    private int? _value;

    public int Value => _value ??= ResolutionChecker.AntiAliasing;

    protected override string Text => ResolutionChecker.AntiAliasingText(Value);

    protected override void Step(int by) => _value = _samples[(Array.IndexOf(_samples, Value) + by + _samples.Length) % _samples.Length];
}

/// <summary>How the player controls the creature. A button opens an explanation.</summary>
public class UI_SettingsControl_ControlSetting : UI_SettingsControlList<GameSettingsManager.ControlSetting>
{
    private static readonly GameSettingsManager.ControlSetting[] _settings = Enum.GetValues<GameSettingsManager.ControlSetting>();

    protected override GameSettingsManager.ControlSetting[] Values => _settings;

    public override GameSettingsManager.ControlSetting Value
    {
        get => GameSettingsManager.instance.OrNull()?.ChosenControlMode ?? GameSettingsManager.ControlSetting.Standard;
        set => GameSettingsManager.instance!.ControlMode = value;
    }

    protected override string Text => UI_SettingsUtils.ControlSettingToLabel(Value);

    [Callable]
    public void BtnClicked_Info() => UI_Window_ControlTypesInfo.OpenWindow();
}

public class UI_SettingsControl_CameraFollow : UI_SettingsControl
{
    protected override string Text => UI_SettingsUtils.BooleanToLabel(GameSettingsManager.instance.OrNull()?.CameraFollowSetting == true);

    protected override void Step(int by) => GameSettingsManager.instance!.CameraFollowSetting = !GameSettingsManager.instance.CameraFollowSetting;
}

public class UI_SettingsControl_CameraOrbit : UI_SettingsControl
{
    protected override string Text
    {
        get
        {
            bool toggles = GameSettingsManager.instance.OrNull()?.CameraOrbitToggleModeSetting == true;
            return LocalizationChartData.GetString(
                toggles ? LocalizationDefDefines.SETTINGS_ORBIT_TOGGLE : LocalizationDefDefines.SETTINGS_ORBIT_HOLD);
        }
    }

    protected override void Step(int by) =>
        GameSettingsManager.instance!.CameraOrbitToggleModeSetting = !GameSettingsManager.instance.CameraOrbitToggleModeSetting;
}

/// <summary>Chooses who may do something, such as visit the player's home. Has a tab for each level of privacy.</summary>
public class UI_SettingsControl_Privacy : BehaviourBase
{
    [Authored] private UI_TabGroup _tabGroup;

    public void Setup(PrivacySetting.PrivacyLevel inLevel, Action<PrivacySetting.PrivacyLevel> inSetter)
    {
        // Only a click may change the setting. The tabs also report the level that they show at first.
        bool isSetup = false;
        _tabGroup.Setup((int)inLevel, index =>
        {
            if (isSetup)
                inSetter((PrivacySetting.PrivacyLevel)index);
        });
        isSetup = true;
    }
}
