/// <summary>A thing that a shop offers. Its name says by its colour whether the player can pay for it.</summary>
public class UI_LazyListItem_CraftableItem_Shop : UI_LazyListItem<BaseDef>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private TexturePicture _iconImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private SceneObject? _memberGroup;
    [Authored] private UI_RarityBadge? _rarityBadge;
    [Authored] private UI_TimeRemainingBadge? _timeRemainingBadge;
    [Authored] private UI_ShopPrice _price;

    protected override void OnStart()
    {
        base.OnStart();
        // What the player can pay for depends on the inventory, so the colour and the price are
        // renewed after each of these answers.
        this.Listen<InventoryListResponse>(_ => RefreshCanBeCrafted());
        this.Listen<InventoryListRemovedResponse>(_ => RefreshCanBeCrafted());
    }

    protected override void OnEnable()
    {
        // A fade may still be running if the row was switched off and on again within its quarter
        // of a second. It is ended first, so that two don't change the same alpha.
        Tweens.Kill(_canvasGroup);
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    public override void Setup(Action<UI_LazyListItem<BaseDef>> inOnClicked, BaseDef inData, UI_LazyItemList<BaseDef> inItemList)
    {
        // Comes first because RefreshCanBeCrafted reads Data instead of taking the thing as an
        // argument.
        base.Setup(inOnClicked, inData, inItemList);
        _nameText.Text = inData.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? inData.defName;
        RefreshCanBeCrafted();
        // Picture and rarity belong to the good that the player gets, while name, remaining time
        // and member mark come from the offer.
        var shown = inData.GetComponent<PurchaseableDefComponent>()?.Good ?? inData;
        IconManager.instance.OrFail().AssignIconToRawImage(null, shown, null, _iconImage, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        _rarityBadge.OrNull()?.Setup(shown);
        _timeRemainingBadge.OrNull()?.Setup(inData);
        _memberGroup.OrNull()?.SetActive(inData.GetComponent<MemberItemDefComponent>() is not null);
        // Marks the row if its thing is already chosen, without raising the event that a click
        // would.
        Button.OrNull()?.SetIsOnNoNotify(inItemList.CurrentlySelectedData == inData);
    }

    public void RefreshCanBeCrafted()
    {
        // Without data or a price, colour and price stay as they are.
        if (Data?.GetComponent<PurchaseableDefComponent>() is not { } price)
            return;
        _nameText.Color = price.UserHasCraftingRequirements() ? Color.White : RarityColors.Find(ColorDefDefines.UI_NOTENOUGH, Color.Red);
        _price.Setup(price);
    }
}
