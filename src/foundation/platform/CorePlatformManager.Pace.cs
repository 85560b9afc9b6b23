// Saves power: fewer frames while the battery is low.
public partial class CorePlatformManager
{
    private const float LowBattery = 0.3f, GoodBattery = 0.4f, BatterySeconds = 60;
    private const int LowPowerRate = 30, FullRate = 60, FramesPerCollection = 30;
    private const float MeasureSeconds = 0.1f, TerribleRate = 10, DecentRate = 20;

    private static float _accumulated, _timeLeft;
    private static int _frames;

    /// <summary>Null until the settings of the game have loaded.</summary>
    private bool? _followsBattery;

    private float _battery = -1;
    private double _nextBatteryReading;

    public enum PerformanceLevel { Good = 0, Decent = 10, Terrible = 20 }

    /// <summary>The frames per second, without short jumps.</summary>
    public static float CurrentFPS { get; set; }

    public static string FPSCurrentString => $"{(int)CurrentFPS}";

    public static PerformanceLevel CurrentPerformance =>
        CurrentFPS <= TerribleRate ? PerformanceLevel.Terrible : CurrentFPS <= DecentRate ? PerformanceLevel.Decent : PerformanceLevel.Good;

    /// <summary>True while the game runs with half of its frames to spare the battery.</summary>
    public bool IsInLowPowerMode { get; private set; }

    public override void MUpdate()
    {
        base.MUpdate();
        MeasureRate();
        var settings = CurrentDeviceQualitySettings;
        if (settings.UseConstantCollection && Clock.FrameCount % FramesPerCollection == 0)
            GC.Collect();
        if (_followsBattery is null && GlobalChartData.instance.Exists())
            _followsBattery = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.ENABLEFRAMERATECONTROL);
        if (_followsBattery is not true)
            return;
        if (Clock.Time >= _nextBatteryReading)
        {
            _nextBatteryReading = Clock.Time + BatterySeconds;
            _battery = Device.Battery;
        }
        FollowBattery(settings, _battery);
    }

    private static void MeasureRate()
    {
        _timeLeft -= Clock.DeltaTime;
        _accumulated += Clock.DeltaTime > 0 ? Clock.TimeScale / Clock.DeltaTime : 0;
        _frames++;
        if (_timeLeft > 0)
            return;
        CurrentFPS = (_accumulated / _frames + CurrentFPS) * 0.5f;
        (_timeLeft, _accumulated, _frames) = (MeasureSeconds, 0, 0);
    }

    /// <param name="battery">From 0 to 1. Machines without a battery have -1.</param>
    public void FollowBattery(CoreDeviceQualitySettingsEntry settings, float battery)
    {
        if (IsInLowPowerMode && battery >= GoodBattery)
        {
            IsInLowPowerMode = false;
            FramePace.TargetRate = settings.TargetFrameRate;
            FramePace.VerticalSyncs = settings.TargetVSyncCount;
        }
        else if (!IsInLowPowerMode && settings.UseLowPowerMode && settings.TargetFrameRate >= FullRate && FramePace.TargetRate == FullRate
            && battery is >= 0 and <= LowBattery)
        {
            IsInLowPowerMode = true;
            FramePace.TargetRate = LowPowerRate;
            FramePace.VerticalSyncs = 2;
        }
    }
}
