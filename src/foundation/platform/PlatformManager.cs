/// <summary>The settings of the game's quality levels.</summary>
public class PlatformManager : CorePlatformManager
{
    /// <summary>
    /// Can be null, so check it before use. Code that needs only the base class, such as
    /// ResolutionChecker, goes through coreInstance instead.
    /// </summary>
    [SetInstance] public static PlatformManager? instance;

    public override bool HasFinishRoutine() => true;

    /// <summary>
    /// Replaces the whole map on each call. Default and Unsupported have no entry, so a level must
    /// be one of the five below before it is looked up. A property that an entry doesn't name keeps
    /// the default of the settings class, as Occlusion does from Medium downwards. Asset maps can
    /// raise a quality as well as lower it: a wanted Low becomes High on Highest, stays Low on
    /// High, and a wanted Medium becomes Low on Medium. Low and Lowest share the engine quality
    /// "Low" and differ in other values, such as 30 against 15 for the frame rate.
    /// </summary>
    protected override void SetDeviceQualitySettingsMap() => DeviceQualitySettingsMap = new()
    {
        [DeviceQualityLevel.Highest] = new()
        {
            TargetFrameRate = 60,
            EngineQualityName = "Epic",
            UseFrameRateControl = true,
            MaxResolution = 1080,
            ColorGrading = true,
            Occlusion = true,
            Bloom = true,
            Shadows = true,
            AA = true,
            AssetQualityMap = Map(AssetQualityLevel.High, AssetQualityLevel.High, AssetQualityLevel.High),
        },
        [DeviceQualityLevel.High] = new()
        {
            TargetFrameRate = 60,
            EngineQualityName = "High",
            UseFrameRateControl = true,
            MaxResolution = 1080,
            AnimationUpdatePerFrame = 20,
            ColorGrading = true,
            Occlusion = true,
            Bloom = true,
            Shadows = true,
            AA = true,
            AssetQualityMap = Map(AssetQualityLevel.High, AssetQualityLevel.Medium, AssetQualityLevel.Low),
        },
        [DeviceQualityLevel.Medium] = new()
        {
            TargetFrameRate = 60,
            EngineQualityName = "Medium",
            UseFrameRateControl = true,
            MaxResolution = 1080,
            AnimationUpdatePerFrame = 15,
            UseLowPowerMode = true,
            ColorGrading = true,
            Bloom = true,
            Shadows = true,
            AssetQualityMap = Map(AssetQualityLevel.High, AssetQualityLevel.Low, AssetQualityLevel.Low),
            AudioQualityLevel = AudioQualityLevel.Low,
        },
        [DeviceQualityLevel.Low] = new()
        {
            TargetFrameRate = 30,
            EngineQualityName = "Low",
            UseFrameRateControl = true,
            MaxResolution = 1080,
            AnimationUpdatePerFrame = 10,
            UseLowPowerMode = true,
            ColorGrading = true,
            EngineBackgroundLoadingPriority = ThreadPriority.Lowest,
            AssetQualityMap = Map(AssetQualityLevel.Low, AssetQualityLevel.Low, AssetQualityLevel.Low),
            AudioQualityLevel = AudioQualityLevel.Low,
        },
        [DeviceQualityLevel.Lowest] = new()
        {
            TargetFrameRate = 15,
            EngineQualityName = "Low",
            UseFrameRateControl = true,
            MaxResolution = 720,
            AnimationUpdatePerFrame = 5,
            UseLowPowerMode = true,
            UseConstantCollection = true,
            EngineBackgroundLoadingPriority = ThreadPriority.Lowest,
            AssetQualityMap = Map(AssetQualityLevel.Low, AssetQualityLevel.Low, AssetQualityLevel.Low),
            AudioQualityLevel = AudioQualityLevel.Low,
        },
    };

    /// <summary>Lists the quality that is really loaded when high, medium or low quality is asked for.</summary>
    private static Dictionary<AssetQualityLevel, AssetQualityLevel> Map(AssetQualityLevel high, AssetQualityLevel medium, AssetQualityLevel low) =>
        new() { [AssetQualityLevel.High] = high, [AssetQualityLevel.Medium] = medium, [AssetQualityLevel.Low] = low };
}
