/*
 * Does the platform manager's work of each frame in MUpdate: it measures the frame rate, refreshes
 * the dynamic resolution, collects garbage on some levels and adapts FramePace. A low battery
 * lowers the target rate, while a still picture changes how often frames are drawn. Both also set
 * VerticalSyncs, so stillness is looked at only outside low power mode.
 */
using Kx.Debug;

// Saves power: fewer frames while the battery is low, or while nothing moves.
public partial class CorePlatformManager
{
    /// <summary>
    /// The gap between the two limits prevents flicker: the mode begins at 0.3 and ends at 0.4, and
    /// a charge of 0.35 leaves it as it is.
    /// </summary>
    private const float LowBattery = 0.3f, GoodBattery = 0.4f, BatterySeconds = 60;
    private const int LowPowerRate = 30, FullRate = 60, FramesPerCollection = 30;
    private const float TerribleRate = 10, DecentRate = 20, SecondsToThrottle = 3;

    private static readonly FrameRateMeter _meter = new();

    /// <summary>Null until the settings of the game have loaded.</summary>
    private bool? _followsBattery;

    /// <summary>
    /// At -1 FollowBattery neither begins nor ends the mode.
    /// </summary>
    private float _battery = -1;
    private double _nextBatteryReading;
    private float _idleSeconds;

    public enum PerformanceLevel { Good = 0, Decent = 10, Terrible = 20 }

    /// <summary>The frames per second, without short jumps.</summary>
    public static float CurrentFPS => _meter.Rate;

    [DebugField("FPS", "Quality", inReadonly: true, inPersistent: true)]
    public static string FPSCurrentString => $"{(int)CurrentFPS}";

    [DebugField("Performance", "Quality", inReadonly: true, inPersistent: true)]
    public static PerformanceLevel CurrentPerformance =>
        CurrentFPS <= TerribleRate ? PerformanceLevel.Terrible : CurrentFPS <= DecentRate ? PerformanceLevel.Decent : PerformanceLevel.Good;

    /// <summary>True while the game runs with half of its frames to spare the battery.</summary>
    public bool IsInLowPowerMode { get; private set; }

    public override void MUpdate()
    {
        base.MUpdate();
        _meter.Count();
        // Runs until the text is first filled, then only while graphics times are measured.
        if (DrawStats.TimesGraphics || DynamicResolutionText.Length == 0)
            UpdateDynamicResolution();
        var settings = CurrentDeviceQualitySettings;
        if (settings.UseConstantCollection && Clock.FrameCount % FramesPerCollection == 0)
            CoreSharedUtils.GC();
        // Read once, as soon as the data exists. Later changes of the value have no effect.
        if (_followsBattery is null && GlobalChartData.instance.Exists())
            _followsBattery = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.ENABLEFRAMERATECONTROL);
        if (_followsBattery is not true)
            return;
        if (Clock.Time >= _nextBatteryReading)
        {
            _nextBatteryReading = Clock.Time + BatterySeconds;
            _battery = Device.Battery;
        }
        // Runs each frame with the last reading, so the mode returns at once after
        // SetDeviceQuality has cleared it.
        FollowBattery(settings, _battery);
        if (!IsInLowPowerMode && settings.UseFrameRateControl)
            Throttle(settings);
    }

    /// <param name="battery">From 0 to 1. Machines without a battery have -1.</param>
    public void FollowBattery(CoreDeviceQualitySettingsEntry settings, float battery)
    {
        // Begins only from a target of 60, so levels with 30 or -1 are left alone.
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

    /// <summary>Whether the picture stands still, so that fewer frames are enough.</summary>
    public virtual bool AllowFrameRateControlMode() => false;

    private void Throttle(CoreDeviceQualitySettingsEntry settings)
    {
        // FramePace is written only when the idle time crosses 3 seconds or falls back to 0.
        // AllowFrameRateControlMode returns false here, so only an override lets the time grow.
        bool wasThrottled = _idleSeconds >= SecondsToThrottle;
        _idleSeconds = AllowFrameRateControlMode() ? _idleSeconds + Clock.UnscaledDeltaTime : 0;
        bool isThrottled = _idleSeconds >= SecondsToThrottle;
        if (wasThrottled == isThrottled)
            return;
        FramePace.VerticalSyncs = isThrottled ? 0 : settings.TargetVSyncCount;
        // A target of 60 gives 3, while 30 and also -1 give 2.
        FramePace.DrawEvery = !isThrottled ? 0 : settings.TargetFrameRate >= FullRate ? 3 : 2;
    }
}
