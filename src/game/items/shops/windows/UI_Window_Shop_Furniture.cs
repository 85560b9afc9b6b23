/// <summary>A shop whose things stand on the stage themselves.</summary>
public class UI_Window_Shop_Furniture : UI_Window_Shop_CraftableItem
{
    private UI_Stage_3DItem? _itemStage;

    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_Furniture>(inShopDef);

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<UI3DItemStageLoadedMessage>(OnStageLoaded);
        this.Listen<UI3DItemStageInitializedMessage>(OnStageInitialized);
    }

    private void OnStageLoaded(UI3DItemStageLoadedMessage message)
    {
        _uiStage = _itemStage = message.stage;
        _itemStage.Setup(null);
    }

    private void OnStageInitialized(UI3DItemStageInitializedMessage message) =>
        _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.stage);

    protected override void OnItemSelected(BaseDef? thing) =>
        _itemStage.OrNull()?.SetItemWithDef(thing?.GetComponent<PurchaseableDefComponent>()?.Good ?? thing).FireAndForget();
}

/// <summary>A shop for what things are made of.</summary>
public class UI_Window_Shop_Ingredient : UI_Window_Shop_Furniture
{
    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_Ingredient>(inShopDef);
}
