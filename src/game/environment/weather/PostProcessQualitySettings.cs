/// <summary>Belongs on a camera. Turns its colour grading and bloom off on devices of low quality.</summary>
public class PostProcessQualitySettings : ManagedBehaviour
{
    private PictureFinish? _volume;
    private bool _hasColorGradingLayer;
    private bool? _lastUseColorGradingLayer = false;
    private bool _hasBloomLayer;
    private bool? _lastUseBloomLayer;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        // Only the first time do the switches say what the camera has. Later, they say what the quality allows.
        if (_volume.Exists())
            return;
        _volume = SceneObject.Get<PictureFinish>();
        _hasColorGradingLayer = _volume.OrNull()?.Grading is { IsOn: true };
        _hasBloomLayer = _volume.OrNull()?.Bloom is { IsOn: true };
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        var quality = CorePlatformManager.coreInstance.OrNull()?.CurrentDeviceQualitySettings;
        bool grading = _hasColorGradingLayer && quality is { UsePostProcessingColorGrading: true };
        bool bloom = _hasBloomLayer && quality is { UsePostProcessingBloom: true };
        if (grading == _lastUseColorGradingLayer && bloom == _lastUseBloomLayer)
            return;
        (_lastUseColorGradingLayer, _lastUseBloomLayer) = (grading, bloom);
        UpdateQualitySettings(grading, bloom);
    }

    public void UpdateQualitySettings(bool inUseColorGradingLayer, bool inUseBloomLayer)
    {
        if (_volume.OrNull()?.Grading is { } grading)
            grading.IsOn = inUseColorGradingLayer;
        if (_volume.OrNull()?.Bloom is { } bloom)
            bloom.IsOn = inUseBloomLayer;
    }
}
