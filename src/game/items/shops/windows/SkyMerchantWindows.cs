// The shops on Gale's balloon.

/// <summary>Clothing and wings. The player's creature tries them on.</summary>
public class UI_Window_Shop_SkyMerchant_Clothing : UI_Window_Shop_Clothing
{
    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_SkyMerchant_Clothing>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_SkyMerchant_Clothing>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_SkyMerchant_Clothing>();
}

/// <summary>Furniture, which stands on the balloon's deck.</summary>
public class UI_Window_Shop_SkyMerchant_Furniture : UI_Window_Shop_CraftableItem
{
    private UI_Stage_3DItem_SkyMerchant? _itemStage;

    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_SkyMerchant_Furniture>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_SkyMerchant_Furniture>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_SkyMerchant_Furniture>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<UI3DItemStageSkyMerchantLoadedMessage>(message =>
        {
            _uiStage = _itemStage = message.stage;
            _itemStage.Setup(null);
        });
        this.Listen<UI3DItemStageSkyMerchantInitializedMessage>(message =>
        {
            _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.stage);
            // The player may have chosen something before the stage had loaded.
            OnItemSelected(_itemList.CurrentlySelectedData);
        });
    }

    protected override void OnItemSelected(BaseDef? thing) => _itemStage.OrNull()?.SetItemWithDef(GoodOf(thing)).FireAndForget();
}

/// <summary>Dyes. The window shows a large picture of the chosen one in front of the sky.</summary>
public class UI_Window_Shop_SkyMerchant_Dye : UI_Window_Shop_CraftableItem
{
    /// <summary>Softens the sky behind the picture.</summary>
    [Authored] private SceneObject _blurBackGround;
    [Authored] private KxImage _iconImage;

    private BaseDef? _shown;

    public UI_Stage_DyeShop_SkyMerchant? Stage => _uiStage.OrNull() as UI_Stage_DyeShop_SkyMerchant;

    public static new void OpenWindow(ShopContentDefComponent? inShopDef) => Open<UI_Window_Shop_SkyMerchant_Dye>(inShopDef);
    public static new void QueueWindow(ShopContentDefComponent? inShopDef) => Queue<UI_Window_Shop_SkyMerchant_Dye>(inShopDef);
    public static new void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_SkyMerchant_Dye>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<UIDyeShopSkyMerchantStageLoadedMessage>(message =>
        {
            _uiStage = message.stage;
            _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.stage);
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        _blurBackGround.SetActive(false);
    }

    /// <summary>Shows the dye's picture. It stays if the player chooses nothing.</summary>
    protected override void OnItemSelected(BaseDef? thing)
    {
        if (GoodOf(thing) is not { } dye)
            return;
        _shown = dye;
        _blurBackGround.SetActive(true);
        dye.GetComponent<Icon2DDefComponent>()?.Get2DIconSprite(SceneObject, sprite =>
        {
            // The player may have chosen another dye meanwhile.
            if (_iconImage.Exists() && _shown == dye && sprite.Exists())
                _iconImage.Sprite = sprite;
        });
    }
}
