/// <summary>The settings of one quality level of the device.</summary>
public class CoreDeviceQualitySettingsEntry
{
    private int? _engineQualityLevel;
    private string _engineQualityName = "Low";

    /// <summary>Frames per second; -1 for the screen's own rate.</summary>
    public int TargetFrameRate { get; set; } = 30;

    /// <summary>How many refreshes of the screen each frame lasts.</summary>
    public int TargetVSyncCount => TargetFrameRate is 60 or -1 ? 1 : 2;

    /// <summary>Whether the game may drop to 30 frames per second when the battery is low.</summary>
    public bool UseLowPowerMode { get; set; }

    /// <summary>Whether fewer frames are drawn while nothing moves.</summary>
    public bool UseFrameRateControl { get; set; }

    public ThreadPriority EngineBackgroundLoadingPriority { get; set; } = ThreadPriority.Normal;

    /// <summary>Whether to collect garbage every 30 frames, which avoids longer pauses.</summary>
    public bool UseConstantCollection { get; set; }

    /// <summary>How many creatures of other players are animated per frame; -1 for all.</summary>
    public int AnimationUpdatePerFrame { get; set; } = -1;

    /// <summary>The greatest length of the picture's shorter side, in pixels. No limit if 0 or less.</summary>
    public int MaxResolution { get; set; } = -1;

    public string EngineQualityName
    {
        get => _engineQualityName;
        set
        {
            _engineQualityName = value;
            _engineQualityLevel = null;
        }
    }

    /// <summary>The index of <see cref="EngineQualityName"/> in the engine's list of levels.</summary>
    public int EngineQualityLevel => _engineQualityLevel ??= DrawQuality.Levels.ToList().IndexOf(EngineQualityName);

    // These effects can be set, but are switched off on all devices.
    public bool ColorGrading { private get; set; }
    public bool Occlusion { private get; set; }
    public bool Bloom { private get; set; }
    public bool MotionBlur { private get; set; }
    public bool Shadows { private get; set; }
    public bool AA { private get; set; }

    public bool UsePostProcessingColorGrading => false;
    public bool UsePostProcessingOcclusion => false;
    public bool UsePostProcessingBloom => false;
    public bool UsePostProcessingMotionBlur => false;
    public bool UseShadows => false;
    public bool UseAA => false;

    public AudioQualityLevel AudioQualityLevel { get; set; } = AudioQualityLevel.High;

    /// <summary>The end of the paths of sound bundles.</summary>
    public string AudioQualityPostfix => AudioQualityLevel == AudioQualityLevel.Low ? "/LQ" : "/HQ";

    /// <summary>The quality that is really loaded, for each quality that is asked for.</summary>
    public Dictionary<AssetQualityLevel, AssetQualityLevel> AssetQualityMap { get; set; } = [];

    public AssetQualityLevel GetAdjustedAssetQualityLevel(AssetQualityLevel inQualityLevel)
    {
        if (AssetQualityMap.TryGetValue(inQualityLevel, out var adjusted))
            return adjusted;
        CorePlatformManager.coreInstance.OrNull()?.LogError(
            $"Issue with quality level mapping for device quality: {CorePlatformManager.DeviceQuality} and target quality {inQualityLevel}");
        return inQualityLevel;
    }
}
