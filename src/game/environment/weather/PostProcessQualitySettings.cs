/// <summary>Switches off the effects on a level's finished picture that the device's quality doesn't allow.</summary>
public class PostProcessQualitySettings : ManagedBehaviour
{
    private PictureFinish? _volume;
    private bool _hasColorGradingLayer, _hasBloomLayer;
    private (bool ColorGrading, bool Bloom)? _lastUsed;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _volume = Get<PictureFinish>();
        _hasColorGradingLayer = _volume.OrNull()?.Grading is { IsOn: true };
        _hasBloomLayer = _volume.OrNull()?.Bloom is { IsOn: true };
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (CorePlatformManager.coreInstance.OrNull()?.CurrentDeviceQualitySettings is not { } quality)
            return;
        var used = (_hasColorGradingLayer && quality.UsePostProcessingColorGrading, _hasBloomLayer && quality.UsePostProcessingBloom);
        if (_lastUsed == used)
            return;
        _lastUsed = used;
        UpdateQualitySettings(used.Item1, used.Item2);
    }

    /// <summary>Switches the effects that the picture has on or off.</summary>
    public void UpdateQualitySettings(bool inUseColorGradingLayer, bool inUseBloomLayer)
    {
        _volume.OrNull()?.Grading?.IsOn = inUseColorGradingLayer;
        _volume.OrNull()?.Bloom?.IsOn = inUseBloomLayer;
    }
}
