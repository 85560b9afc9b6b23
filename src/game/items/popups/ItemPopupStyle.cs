/// <summary>
/// Gives popups their look: each picks the authored entry with the requested style, which sets
/// outline and effect through IItemPopupStylable.
/// </summary>
public enum ItemPopupStyle { Normal = 0, Premium = 1, LevelUp = 2, ClosedBetaGift = 3 }

/// <summary>The outline and the effects of popups that show new items.</summary>
[Authored]
public struct ItemPopupStyleData
{
    public ItemPopupStyle style;
    public Color outlineColor;
    public bool isShiny;

    public readonly void ApplyStyleTo(IItemPopupStylable inStyleTarget)
    {
        // Both parts are optional, so a popup that lacks one still gets the other.
        inStyleTarget.BodyRectangle.OrNull()?.OutlineColor = outlineColor;
        inStyleTarget.ShinyEffect.OrNull()?.SetActive(isShiny);
    }
}

public interface IItemPopupStylable
{
    Shape? BodyRectangle { get; }
    SceneObject? ShinyEffect { get; }
}
