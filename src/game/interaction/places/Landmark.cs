/// <summary>
/// A building, tree or rock that players remember. It reports when the player comes so near that a photo could show it. The server notices
/// who arrives at it. From then on, the landmark is on that player's maps.
/// </summary>
public class Landmark : BehaviourBase
{
    private const float SecondsBetweenLooks = 0.25f;

    /// <summary>The landmarks that the player has found, by the numbers of their definitions.</summary>
    private static readonly CachedUserVar _found = new(CraftableItemDefDefines.LANDMARKSFOUND);

    [ChartDef("CraftableItem")] public string landmarkDefId = "";

    /// <summary>Its bounds stand for the landmark where a camera looks for it.</summary>
    public Collider? inViewCollider;

    /// <summary>How near players must come to find the landmark, in metres along the ground.</summary>
    public float arrivalRange = 12;

    /// <summary>The mark on the maps. Switched off until the player has found the landmark.</summary>
    [Authored] private MinimapBlip? _blip;

    private SphereCollider? _inRangeCollider;
    private LandmarkDefComponent? _landmarkDef;
    private bool _isFound;
    private double _nextLook;

    public LandmarkDefComponent? LandmarkDef => _landmarkDef ??= BaseDef.GetDefComponent<LandmarkDefComponent>(landmarkDefId);

    /// <summary>Whether the player has been at a landmark.</summary>
    public static bool IsFound(string defId) => UserManager.Me is not null && int.TryParse(defId, out int number) && _found[number] != 0;

    protected override void OnStart()
    {
        SetupRangeCollider();
        _isFound = IsFound(landmarkDefId);
        ShowOnMap();
    }

    public void SetupRangeCollider()
    {
        if (LandmarkDef is { } def && !_inRangeCollider.Exists())
            _inRangeCollider = SceneObject.Add<SphereCollider>(ball => (ball.IsTrigger, ball.Radius) = (true, def.activationDistance));
    }

    protected override void OnUpdate()
    {
        if (_isFound || Clock.Time < _nextLook)
            return;
        _nextLook = Clock.Time + SecondsBetweenLooks;
        _isFound = IsFound(landmarkDefId);
        if (!_isFound)
            return;
        ShowOnMap();
        CoreMessageManager.SendMessage(new LandmarkFoundMessage(this));
    }

    private void ShowOnMap() => _blip.OrNull()?.Enabled = _isFound;

    protected override void OnTriggerEnter(Collider other) => Report(other, enabled: true);

    protected override void OnTriggerExit(Collider other) => Report(other, enabled: false);

    private void Report(Collider other, bool enabled)
    {
        if (other.SceneObject.Tag == "Player")
            CoreMessageManager.SendMessage(new LandmarkMessage(enabled, this));
    }
}
