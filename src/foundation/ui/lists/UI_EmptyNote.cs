/// <summary>Says why a list shows no entries.</summary>
public class UI_EmptyNote : BehaviourBase
{
    /// <summary>Shown while the list is empty.</summary>
    [Authored] private SceneObject _nothingThere;

    /// <summary>Shown while the list has entries, but none that fits the player's search or filter.</summary>
    [Authored] private SceneObject _nothingFound;

    public void Setup(bool inIsSearched)
    {
        _nothingThere.SetActive(!inIsSearched);
        _nothingFound.SetActive(inIsSearched);
    }
}
