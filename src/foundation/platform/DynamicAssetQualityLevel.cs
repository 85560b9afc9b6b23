/// <summary>The asset quality that something wants, adjusted to what the device's tier allows.</summary>
public class DynamicAssetQualityLevel
{
    private AssetQualityLevel _target = AssetQualityLevel.High;
    private bool _forced;

    /// <param name="inForced">Takes the quality whatever the tier says.</param>
    public void Set(AssetQualityLevel inTargetQualityLevel, bool inForced) => (_target, _forced) = (inTargetQualityLevel, inForced);

    public AssetQualityLevel QualityLevel => _forced || !CorePlatformManager.coreInstance.Exists()
        ? _target
        : CorePlatformManager.coreInstance.CurrentDeviceQualitySettings.GetAdjustedAssetQualityLevel(_target);
}
