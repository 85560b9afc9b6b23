/// <summary>
/// The star shop. It sells packs of things for star fragments, and has a tab with the products of the store page. The server says what is
/// on sale, and the definitions decide in which tabs it stands.
/// </summary>
public class UI_Window_AstralShop_v2 : UI_Window_StarShop
{
    /// <summary>The sizes of the places for pictures, in points.</summary>
    private static readonly Vector2 _detailsPicture = new(512), _seasonPassPicture = new(1115, 360), _cellPicture = new(256, 360);

    [Authored, ChartDef("List")] private string _astralShopCategoriestDefId = "-1";
    [Authored, ChartDef("Shop", Needs = typeof(ShopContentDefComponent))] private string _shopDefId = "-1";

    /// <summary>The category that holds the products of the store page.</summary>
    [Authored, ChartDef("CraftableItem")] private string _iapCategoryDefId = "-1";

    /// <summary>The setting that decides whether tabs without any pack are shown.</summary>
    [Authored, ChartDef("Global")] private string _displayEmptyTabsDefId = "-1";
    [Authored] private Transform _tabGrid;
    [Authored] private TamselButton _tabTemplate;
    [Authored] private KxTextLabel _tabTitle;
    [Authored] private UI_LazyItemList_AstralShop_v2 _itemListElements;
    [Authored] private UI_IAPShopItems _shopItems;

    /// <summary>What the keeper says. Each visit has another line.</summary>
    [Authored] private KxTextLabel _keeperText;
    [Authored, ChartDef("Localization")] private List<string> _keeperLines = [];

    private readonly List<Tab> _tabs = [];
    private string[] _shopItemIds = [];
    private Tab? _currentTab;

    /// <summary>A tab with one category of packs.</summary>
    public sealed class Tab
    {
        public required TamselButton button;
        public required AstralShopCategoryDefComponent categoryDefComponent;
        public readonly List<string> content = [];
    }

    public string ShopDefId => _shopDefId;

    /// <param name="inIAP">Whether to show the products of the store page first.</param>
    public static void OpenWindow(bool inIAP)
    {
        if (CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull() is not { IsOpenOrOpening: true } window)
            CoreWindowManager.OpenWindow<UI_Window_AstralShop_v2>(window => window.Setup(inIAP));
        else if (inIAP)
            window.GoToIAP();
    }

    public static void QueueWindow(bool inIAP) =>
        CoreWindowManager.QueueWindow<UI_Window_AstralShop_v2>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inIAP));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_AstralShop_v2>();

    public void Setup(bool inIAP)
    {
        _setupCompleted = false;
        if (_keeperLines.Count > 0)
            _keeperText.Text = LocalizationChartData.GetString(_keeperLines[Rng.Range(0, _keeperLines.Count)]);
        SetupAsync(inIAP, Restart()).FireAndForget();
    }

    private async Task SetupAsync(bool isIAP, CancellationToken cancel)
    {
        if (await ShopOffers.LoadFor(this, _shopDefId) is not { } offers || cancel.IsCancellationRequested)
            return;
        _shopItemIds = offers;
        SetupAstralShopCategories();
        SetShopItemIds();
        if ((isIAP ? Find(_iapCategoryDefId) : _tabs.FirstOrDefault()) is { } first)
            BtnClicked_Tab(first);
        _setupCompleted = true;
    }

    private Tab? Find(string category) => _tabs.Find(tab => tab.categoryDefComponent.defID == category);

    private void SetupAstralShopCategories()
    {
        _tabs.ForEach(static tab => tab.button.SceneObject.Destroy());
        _tabs.Clear();
        var categories = ListChartData.GetDefComponentWithDefID<ListDefComponent>(_astralShopCategoriestDefId)?.Defs ?? [];
        for (int i = 0; i < categories.Count; i++)
        {
            if (categories[i].GetComponent<AstralShopCategoryDefComponent>() is { } category && IsShown(category.defID))
                AddTab(category, $"{i}_{category.defName}");
        }
    }

    private bool IsShown(string category) => category == _iapCategoryDefId || GlobalChartData.GetBoolWithDefID(_displayEmptyTabsDefId, true)
        || Array.Exists(_shopItemIds, id => CategoriesOf(BaseDef.GetDef(id)).Contains(category));

    /// <summary>The tabs that list a pack today. A pack is a special offer only on certain days.</summary>
    private static IEnumerable<string> CategoriesOf(BaseDef? pack)
    {
        var categories = pack?.GetComponent<AstralShopCategoryRefDefComponent>()?.astralShopCategory.DefIDs ?? [];
        if (pack?.GetComponent<FeaturedAstralShopCategoryAvailabilityComponent>() is not { } special)
            return categories;
        var usual = categories.Where(static category => category != CraftableItemDefDefines.ASTRALSHOP_FEATURED);
        return special.chartDateAvailability.IsAvailable ? usual.Append(CraftableItemDefDefines.ASTRALSHOP_FEATURED) : usual;
    }

    private void AddTab(AstralShopCategoryDefComponent category, string name)
    {
        var button = _tabTemplate.SceneObject.Copy(_tabGrid.SceneObject, active: true).Get<TamselButton>()!;
        button.SceneObject.Name = name;
        var tab = new Tab { button = button, categoryDefComponent = category };
        button.onClick.Add(() => BtnClicked_Tab(tab));
        button.SceneObject.GetInChildren<UI_Tooltip>()?.SetLocalizationDefId(category.categoryNameDefID);
        var picture = button.SceneObject.FindBelow("Icon")!.Get<Picture>()!;
        picture.Enabled = false;
        var image = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(category.categoryImageDefId);
        CoreSharedUtils.SetIconUsingImageDefComponent(image, picture, sprite => picture.OrNull()?.Enabled = sprite.Exists());
        _tabs.Add(tab);
    }

    /// <summary>Sorts the packs into their tabs. The pack with room for saved looks comes first, except among the special offers.</summary>
    private void SetShopItemIds()
    {
        _tabs.ForEach(static tab => tab.content.Clear());
        foreach (string id in _shopItemIds)
        {
            var pack = BaseDef.GetDef(id);
            var things = pack?.GetComponent<BundlePackDefComponent>()?.CraftableItems;
            bool isLookSlot = things?.Exists(static entry => entry.itemDefID == CraftableItemDefDefines.EXTRALOOKSLOT) == true;
            foreach (var tab in CategoriesOf(pack).Select(Find).OfType<Tab>())
            {
                bool isFirst = isLookSlot && tab.categoryDefComponent.defID != CraftableItemDefDefines.ASTRALSHOP_FEATURED;
                tab.content.Insert(isFirst ? 0 : tab.content.Count, id);
            }
        }
    }

    public void GoToIAP()
    {
        if (Find(_iapCategoryDefId) is { } products)
            BtnClicked_Tab(products);
    }

    private void BtnClicked_Tab(Tab inTab)
    {
        _currentTab = inTab;
        _tabs.ForEach(tab => tab.button.SetIsOnNoNotify(tab == inTab));
        _tabTitle.Text = LocalizationChartData.GetString(inTab.categoryDefComponent.categoryNameDefID);
        bool isIAP = inTab.categoryDefComponent.defID == _iapCategoryDefId;
        _itemListElements.SceneObject.SetActive(!isIAP);
        _shopItems.SceneObject.SetActive(isIAP);
        _itemListElements.Setup(isIAP ? [] : [.. inTab.content]);
        if (isIAP)
            _shopItems.Setup().FireAndForget();
        else
            _shopItems.Clear();
    }

    private async Task Refresh()
    {
        var cancel = Restart();
        var offers = await ShopXtHandler.RequestShopList(_shopDefId);
        if (cancel.IsCancellationRequested)
            return;
        _shopItemIds = offers?.ShopItemIds ?? _shopItemIds;
        SetShopItemIds();
        if (_currentTab is not null)
            BtnClicked_Tab(_currentTab);
    }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<BuyItemResponse>(response =>
        {
            // Before the first offers are there, a refresh would cancel their request, and the window would never open.
            if (_setupCompleted && IsOpenOrOpening && response.Success)
                Refresh().FireAndForget();
        });
        this.Listen<IAPsLoadedMessage>(_ =>
        {
            if (IsOpenOrOpening && _currentTab?.categoryDefComponent.defID == _iapCategoryDefId)
                GoToIAP();
        });
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _shopItems.Clear();
    }

    /// <summary>Shows a thing as large as its place in the shop allows.</summary>
    /// <param name="inImage">Shows the thing.</param>
    /// <param name="inDef">The thing.</param>
    /// <param name="inDetails">Whether the picture stands in the window with details.</param>
    /// <param name="inSeasonPass">Whether the picture may be cut off at the sides, to fill its place.</param>
    /// <param name="inForce3D">Whether to show the model even if there is a picture.</param>
    public static void SetupImage(UI_ItemImage inImage, BaseDef inDef, bool inDetails, bool inSeasonPass, bool inForce3D)
    {
        var room = inDetails ? _detailsPicture : inSeasonPass ? _seasonPassPicture : _cellPicture;
        inImage.iconImage.Texture = null;
        inImage.Setup(inDef, Icon3DTextureSize.Medium, Icon3DAnimationType.None, () =>
        {
            inImage.iconImage.Rect.LocalScale = Vector3.Zero;
            inImage.StartRoutine(Fit(inImage.iconImage, room, inSeasonPass));
        }, inForce3D);
    }

    private static IEnumerator Fit(TexturePicture picture, Vector2 room, bool fills)
    {
        while (!picture.Texture.Exists())
            yield return null;
        picture.UseTextureSize();
        picture.Rect.LocalScale = new Vector3(GetImageScale(picture.Rect, room.X, room.Y, fills));
    }

    /// <summary>How much larger an element must be to fill the shorter side of a place, or to fit into it.</summary>
    public static float GetImageScale(Rect? inRect, float inWidth, float inHeight, bool inSeasonPass)
    {
        if (!inRect.Exists())
            return 1;
        var size = inRect.Size;
        return Math.Min(inWidth, inHeight) / (inSeasonPass ? Math.Min(size.X, size.Y) : Math.Max(size.X, size.Y));
    }
}
