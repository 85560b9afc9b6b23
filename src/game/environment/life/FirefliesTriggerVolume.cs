/// <summary>Fireflies that come down to the grass while the player is inside the trigger volume, and rise into the trees otherwise.</summary>
public class FirefliesTriggerVolume : ManagedBehaviour
{
    /// <summary>The effect while the player is inside.</summary>
    [ChartDef("BundleID")] public string lowPosition = "";

    /// <summary>The effect while the player is outside.</summary>
    [ChartDef("BundleID")] public string highPosition = "";
    [Authored] private ParticleEffect? _lowPosition;
    [Authored] private ParticleEffect? _highPosition;

    /// <summary>How often the object was hidden. Effects that were still loading then are no longer wanted.</summary>
    private int _timesHidden;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        // Hiding the object has removed the effects.
        if (managedStarted)
            LoadEffects();
    }

    protected override void MStart()
    {
        base.MStart();
        LoadEffects();
    }

    private void LoadEffects()
    {
        if (!_lowPosition.Exists())
            Load(lowPosition, effect => _lowPosition = effect);
        if (!_highPosition.Exists())
            Load(highPosition, effect => _highPosition = effect);
    }

    private void Load(string defId, Action<ParticleEffect?> take)
    {
        if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(defId, true) is not { } bundle)
            return;
        int request = _timesHidden;
        SceneObject.InstantiateBundledAsset<SceneObject>(bundle.BundleID, Transform, true, made =>
        {
            if (request != _timesHidden)
            {
                made.Destroy();
                return;
            }
            take(made.GetInChildren<ParticleEffect>(inactive: true));
            if (_lowPosition.Exists() && _highPosition.Exists())
                Toggle(false);
        });
    }

    public void Toggle(bool inNear)
    {
        (inNear ? _highPosition : _lowPosition).OrNull()?.Stop();
        (inNear ? _lowPosition : _highPosition).OrNull()?.Play();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (ControllerBase.IsLocalActor(other))
            Toggle(true);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (ControllerBase.IsLocalActor(other))
            Toggle(false);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        _timesHidden++;
        _lowPosition.OrNull()?.SceneObject.Destroy();
        _highPosition.OrNull()?.SceneObject.Destroy();
        (_lowPosition, _highPosition) = (null, null);
    }
}
