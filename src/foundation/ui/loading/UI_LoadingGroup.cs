/// <summary>Shows some objects while something loads, and others afterwards.</summary>
public class UI_LoadingGroup : BehaviourBase
{
    [Authored] private List<SceneObject> _loadingObjectsOn = [];
    [Authored] private List<SceneObject> _loadingObjectsOff = [];
    private bool _isLoading;

    protected override void OnEnable() => _isLoading = false;

    [Callable]
    public void SetIsLoading(bool inIsLoading)
    {
        if (_isLoading == inIsLoading)
            return;
        _isLoading = inIsLoading;
        foreach (var target in _loadingObjectsOn)
            target.OrNull()?.SetActive(inIsLoading);
        foreach (var target in _loadingObjectsOff)
            target.OrNull()?.SetActive(!inIsLoading);
    }
}
