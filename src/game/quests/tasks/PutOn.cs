/// <summary>
/// Puts a piece of clothing on the player's creature as soon as the server has given it. It stays in the bag if the creature wears something else
/// in its place.
/// </summary>
public sealed class PutOn : ActionTask
{
    /// <summary>How long to wait for the server, in seconds.</summary>
    private const float Timeout = 3;

    [ChartDef("CraftableItem")] public string clothingDefId = "";

    private float _left;

    protected override void OnExecute() => _left = Timeout;

    protected override void OnUpdate()
    {
        if (UserManager.Me is { ActiveAvatarLookItem: { } look } me && me.Inventory.GetItemByDefId(clothingDefId) is { } given)
        {
            if (look.info.IsFree(given))
            {
                look.info.AddClothingItem(ColorableItemComponent.CopyOf(given).item);
                look.SaveAndApply(ActorInfoDirtyType.ClothingItems).FireAndForget();
            }
            EndAction();
        }
        else if ((_left -= Clock.DeltaTime) <= 0)
            EndAction();
    }
}
