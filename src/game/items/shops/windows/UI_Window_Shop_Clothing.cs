/// <summary>A shop for clothing. The player's creature tries on what is chosen. Its own look doesn't change.</summary>
public class UI_Window_Shop_Clothing : UI_Window_Shop_CraftableItem
{
    private UI_Stage_Avatar? _avatarStage;

    /// <summary>The clothes that had to make room for the one that the creature tries on.</summary>
    private List<ActorInfoClothingItem> _removedItems = [];
    private ActorInfoClothingItem? _attachedItem;

    /// <summary>The body part that had to make room for one that the creature tries on.</summary>
    private ActorBodyPartDefComponent? _removedPart;

    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_Clothing>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_Clothing>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_Clothing>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<UIAvatarStageLoadedMessage>(OnStageLoaded);
        this.Listen<UIAvatarStageInitializedMessage>(OnStageInitialized);
    }

    private void OnStageLoaded(UIAvatarStageLoadedMessage message)
    {
        _uiStage = _avatarStage = message.avatarStage;
        _avatarStage.Setup(null);
    }

    private void OnStageInitialized(UIAvatarStageInitializedMessage message)
    {
        _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.avatarStage);
        // The player may have been faster than the creature.
        if (_itemList.CurrentlySelectedData is { } chosen)
            OnItemSelected(chosen);
    }

    protected override void OnItemSelected(BaseDef? thing)
    {
        if (_avatarStage.OrNull()?.CurrentLook?.ClonedInfo is not { } look)
            return;
        if (_attachedItem is not null)
            look.RemoveClothingItem(_attachedItem);
        _removedItems.ForEach(look.AddClothingItem);
        if (_removedPart is not null)
            look.SetBodyPart(_removedPart);
        (_attachedItem, _removedItems, _removedPart) = (null, [], null);
        if (thing is null)
            return;
        if (BodyPartFor(look, thing) is { } part)
        {
            _removedPart = look.GetAttachedBodyPartForNode(part.bodyPartNodeDefID)?.BodyPartDefComponent;
            look.SetBodyPart(part);
            _avatarStage.OrNull()?.TurnCreature(part.bodyPartNodeDefID == ActorBodyPartNodeDefDefines.TAIL);
            return;
        }
        var (added, removed) = look.AddClothingItem(ColorableItemComponent.CreateFromDef(thing).item);
        (_attachedItem, _removedItems) = (added, removed ?? []);
    }

    /// <summary>The body part that an offer has for the player's species. Null for clothes.</summary>
    private static ActorBodyPartDefComponent? BodyPartFor(ActorInfo look, BaseDef offer) => offer.GetComponent<PurchaseableDefComponent>()?.Yields
        .Select(static yield => BaseDef.GetDefComponent<ActorBodyPartDefComponent>(yield.itemDefID))
        .FirstOrDefault(part => part is not null && part.actorClassDef.DefID == look.actorClassDefID);
}
