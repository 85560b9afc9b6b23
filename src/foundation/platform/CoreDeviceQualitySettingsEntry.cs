/// <summary>What one quality tier means.</summary>
public class CoreDeviceQualitySettingsEntry
{
    private int? _engineQualityLevel;
    private string _engineQualityName = "Low";

    /// <summary>Frames a second; -1 leaves it to the screen.</summary>
    public int TargetFrameRate { get; set; } = 30;

    /// <summary>Refreshes of the screen for each frame.</summary>
    public int TargetVSyncCount => TargetFrameRate is 60 or -1 ? 1 : 2;

    /// <summary>A low battery may bring it down to 30 frames a second.</summary>
    public bool UseLowPowerMode { get; set; }

    /// <summary>Fewer pictures are drawn while nothing moves.</summary>
    public bool UseFrameRateControl { get; set; }

    public ThreadPriority EngineBackgroundLoadingPriority { get; set; } = ThreadPriority.Normal;

    /// <summary>Collects garbage on every 30th frame.</summary>
    public bool UseConstantCollection { get; set; }

    /// <summary>How many remote creatures are animated in a frame; -1 for all.</summary>
    public int AnimationUpdatePerFrame { get; set; } = -1;

    /// <summary>The shorter side of the picture in pixels is at most this; 0 and less for no limit.</summary>
    public int MaxResolution { get; set; } = -1;

    // --- Picture ------------------------------------------------------------------------------------------------

    public string EngineQualityName
    {
        get => _engineQualityName;
        set => (_engineQualityName, _engineQualityLevel) = (value, null);
    }

    /// <summary>The place of its name in the engine's list.</summary>
    public int EngineQualityLevel => _engineQualityLevel ??= DrawQuality.Levels.ToList().IndexOf(EngineQualityName);

    // What a tier asks for is kept, but none of these effects is ever used.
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

    // --- Assets -------------------------------------------------------------------------------------------------

    public AudioQualityLevel AudioQualityLevel { get; set; } = AudioQualityLevel.High;

    /// <summary>Ends the paths of audio content.</summary>
    public string AudioQualityPostfix => AudioQualityLevel == AudioQualityLevel.Low ? "/LQ" : "/HQ";

    /// <summary>Which quality is loaded when one is asked for.</summary>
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
