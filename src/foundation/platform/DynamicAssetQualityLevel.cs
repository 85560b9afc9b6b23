/// <summary>A wanted asset quality, reduced to what the device's quality level allows.</summary>
public class DynamicAssetQualityLevel
{
    private AssetQualityLevel _target = AssetQualityLevel.High;
    private bool _forced;

    /// <param name="inTargetQualityLevel">The wanted quality.</param>
    /// <param name="inForced">Uses exactly this quality on all devices.</param>
    [NotYetUsed("For creatures that need another quality than the settings say.")]
    public void Set(AssetQualityLevel inTargetQualityLevel, bool inForced)
    {
        _target = inTargetQualityLevel;
        _forced = inForced;
    }

    public AssetQualityLevel QualityLevel => _forced || !CorePlatformManager.coreInstance.Exists()
        ? _target
        : CorePlatformManager.coreInstance.CurrentDeviceQualitySettings.GetAdjustedAssetQualityLevel(_target);
}
