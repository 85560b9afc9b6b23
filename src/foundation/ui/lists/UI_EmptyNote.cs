/// <summary>Says why a list shows no entries.</summary>
public class UI_EmptyNote : BehaviourBase
{
    /// <summary>Shows while the list has nothing.</summary>
    [Authored] private SceneObject _nothingThere;

    /// <summary>Shows while the list has no entry that the player searches for.</summary>
    [Authored] private SceneObject _nothingFound;

    public void Setup(bool inIsSearched)
    {
        _nothingThere.SetActive(!inIsSearched);
        _nothingFound.SetActive(inIsSearched);
    }
}
