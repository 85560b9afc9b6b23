namespace Kx.Debug;

/// <summary>Marks a button or field as favourite. It can only be seen while favourites are edited.</summary>
public class DebugFavoriteToggle : BehaviourBase
{
    [Authored] private Toggle _toggle;

    internal void Setup(DebugButtonPanel panel, bool isFavorite, Action<bool> change)
    {
        _toggle.SetSilently(isFavorite);
        _toggle.onChange.Add(change);
        panel.OnEditFavoritesChanged += SceneObject.SetActive;
        SceneObject.SetActive(panel.EditFavorites);
    }
}
