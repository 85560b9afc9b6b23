/// <summary>Shows some objects while something loads, and others afterwards.</summary>
public class UI_LoadingGroup : BehaviourBase
{
    [Authored] private List<SceneObject> _loadingObjectsOn = [];
    [Authored] private List<SceneObject> _loadingObjectsOff = [];

    /// <summary>Takes the place of the other objects if loading has failed. Its button calls <see cref="Retry"/>.</summary>
    [Authored] private SceneObject? _failedObject;

    private bool _isLoading;
    private Func<Task<bool>>? _load;
    private bool _awaitsLoad;

    /// <summary>Counts the calls of <see cref="Load"/>. Only the end of the latest one is shown.</summary>
    private int _attempts;

    protected override void OnEnable() => _isLoading = _awaitsLoad;

    [Callable]
    public void SetIsLoading(bool inIsLoading)
    {
        if (_isLoading == inIsLoading)
            return;
        _isLoading = inIsLoading;
        Show(isLoading: inIsLoading, isLoaded: !inIsLoading);
    }

    /// <summary>Shows that something loads, until it has loaded. If that fails, the player can try again.</summary>
    /// <param name="load">Returns false if it has failed.</param>
    public async Task Load(Func<Task<bool>> load)
    {
        _load = load;
        int attempt = ++_attempts;
        _awaitsLoad = true;
        SetIsLoading(true);
        bool isLoaded = false;
        try
        {
            isLoaded = await load();
        }
        finally
        {
            if (this.Exists() && attempt == _attempts)
            {
                _awaitsLoad = false;
                if (isLoaded)
                    SetIsLoading(false);
                else
                    ShowFailure();
            }
        }
    }

    /// <summary>Loads again. Does nothing while it still loads.</summary>
    [Callable]
    public void Retry()
    {
        if (_load is not null && !_awaitsLoad)
            Load(_load).FireAndForget();
    }

    private void ShowFailure()
    {
        _isLoading = false;
        Show(isLoading: false, isLoaded: false);
    }

    private void Show(bool isLoading, bool isLoaded)
    {
        foreach (var target in _loadingObjectsOn)
            target.OrNull()?.SetActive(isLoading);
        foreach (var target in _loadingObjectsOff)
            target.OrNull()?.SetActive(isLoaded);
        _failedObject.OrNull()?.SetActive(!isLoading && !isLoaded);
    }
}
