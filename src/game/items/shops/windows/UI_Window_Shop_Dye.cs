/// <summary>The dye shop. The kettle shows the colour of the chosen dye, and needs some seconds to make it.</summary>
public class UI_Window_Shop_Dye : UI_Window_Shop_CraftableItem
{
    [Authored] private UI_CraftAnimation _animation;

    public UI_Stage_DyeShop? Stage => _uiStage.OrNull() as UI_Stage_DyeShop;

    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_Dye>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_Dye>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_Dye>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<UIDyeShopStageLoadedMessage>(message =>
        {
            _uiStage = message.stage;
            _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.stage);
            OnItemSelected(_itemList.CurrentlySelectedData);
        });
    }

    public override void OnClose(bool inAnimate)
    {
        _animation.GiveUp();
        base.OnClose(inAnimate);
    }

    protected override void OnItemSelected(BaseDef? thing) => Stage.OrNull()?.SetCurrentDye(thing);

    /// <summary>Buys the dye after the kettle's animation, even if the player selects another dye meanwhile.</summary>
    public override void OnItemCraftInitiated(BaseDef inDef, int inQuantity) =>
        _animation.Begin(isCrafting => Stage.OrNull()?.SetIsCrafting(isCrafting), () => base.OnItemCraftInitiated(inDef, inQuantity));
}
