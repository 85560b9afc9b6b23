namespace Prototype;

/// <summary>An ingredient that a <see cref="PickupSpawn"/> has put into a level.</summary>
public class CraftIngredient : HarvestPoint
{
    private const string Template = "interaction/pickups/CraftIngredient";

    private static SceneObject? _craftIngredient;

    /// <summary>What players get for it.</summary>
    public string DefId { get; private set; } = "";

    /// <summary>The template of such an ingredient. It has no look of its own.</summary>
    public static SceneObject? Get() => _craftIngredient.Exists() ? _craftIngredient : _craftIngredient = Assets.Load<SceneObject>(Template);

    public void Setup(string defId, string quickGame) => (DefId, _quickGame) = (defId, quickGame);
}
