/// <summary>A shop whose things stand on the stage themselves.</summary>
public class UI_Window_Shop_Furniture : UI_Window_Shop_CraftableItem
{
    private ItemStage? _stage;

    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_Furniture>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_Furniture>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_Furniture>();

    public override void OnOpen()
    {
        base.OnOpen();
        // Expect only listens for the stage; the base's Setup loads the level. Once the stage is
        // initialized, the callback fills _uiStage, which the base's opening routine waits for
        // before it plays the animation.
        _stage = ItemStage.Expect(this, _stagePositioner, () => _uiStage = _stage?.Stage);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // Only stops the listening here, since the stage came from Expect and not from Load.
        // Removing the scene is the job of the base's OnClose.
        _stage?.Leave();
    }

    /// <summary>
    /// Does nothing while the stage hasn't loaded.
    /// </summary>
    protected override void OnItemSelected(BaseDef? thing) =>
        _stage?.Stage.OrNull()?.SetItemWithDef(GoodOf(thing)).FireAndForget();
}

/// <summary>A shop for what things are made of.</summary>
public class UI_Window_Shop_Ingredient : UI_Window_Shop_Furniture
{
    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_Ingredient>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_Ingredient>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_Ingredient>();
}
