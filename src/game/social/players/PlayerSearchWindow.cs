/// <summary>Base of the windows that search for a player by name.</summary>
public abstract class PlayerSearchWindow : UI_Window
{
    private const float FadeSeconds = 0.25f;

    /// <summary>The waiting symbol shows for at least this many seconds. A shorter one would only flicker.</summary>
    private const float ShortestSearch = 0.25f;

    /// <summary>After so many seconds, the same name is searched for again. Its player may have joined meanwhile.</summary>
    private const double SecondsUntilSameSearch = 2;

    [Authored] private InputField _searchInputField;
    [Authored] private AlphaGroup _groupInitial;
    [Authored] private AlphaGroup? _groupPlayerFound;
    [Authored] private AlphaGroup _groupPlayerNotFound;
    [Authored] private SceneObject _waitingGroup;

    private string _previousSearch = "";
    private double _answeredAt;

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;

    [Callable]
    public void OnSearchSubmit(string inSearch)
    {
        if (IsClosing)
            return;
        if (inSearch.Length > 0 && (inSearch != _previousSearch || Clock.RealTime - _answeredAt >= SecondsUntilSameSearch))
            Search(inSearch).FireAndForget();
        else
        {
            // Players go on typing. Without this, their letters would be lost.
            _searchInputField.Activate();
        }
    }

    private async Task Search(string name)
    {
        _previousSearch = name;
        _searchInputField.Interactable = false;
        Hide(_groupInitial);
        Hide(_groupPlayerFound);
        Hide(_groupPlayerNotFound);
        _waitingGroup.SetActive(true);
        double begin = Clock.RealTime;
        string? uuid = await RelationshipManager.SearchForPlayer(name);
        await Pause.Until(() => Clock.RealTime - begin >= ShortestSearch);
        if (!this.Exists())
            return;
        _waitingGroup.SetActive(false);
        _answeredAt = Clock.RealTime;
        OnSearchResult(uuid);
        _searchInputField.Interactable = true;
        TamselInputManager.instance.OrFail().SetSelectedObject(_searchInputField.SceneObject);
    }

    public void OnSearchResult(string? inUUID)
    {
        if (IsClosing)
            return;
        if (!string.IsNullOrEmpty(inUUID) && inUUID != UserManager.Me?.UUID)
        {
            OnFound(inUUID);
            Close();
            return;
        }
        Hide(_groupInitial);
        Hide(_groupPlayerFound);
        Tweens.Kill(_groupPlayerNotFound);
        _groupPlayerNotFound.Alpha = 0;
        _groupPlayerNotFound.SceneObject.SetActive(true);
        _groupPlayerNotFound.TweenAlpha(1, FadeSeconds);
    }

    /// <summary>Called with the player that was found, just before the window closes.</summary>
    protected virtual void OnFound(string uuid) { }

    private static void Hide(AlphaGroup? group)
    {
        if (!group.Exists())
            return;
        Tweens.Kill(group);
        group.TweenAlpha(0, FadeSeconds).OnComplete(() => group.OrNull()?.SceneObject.SetActive(false));
    }
}
