/// <summary>Offers the next home that the player doesn't have yet. They can look at its house before they buy it.</summary>
public class UI_HouseOffer : BehaviourBase
{
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private UI_ItemCraftRequirement _price;
    [Authored] private TamselButton _buyButton;

    /// <summary>
    /// The home on offer; null if none is for sale. Refresh can replace it while Buy waits, so Buy
    /// works on its own copy.
    /// </summary>
    private SanctuaryClassDefComponent? _home;

    private BaseDef? House => BaseDef.GetDef(_home?.serializedSanctuaryInfo.houseDefID ?? "");

    protected override void OnCreate()
    {
        // Once a bought house reaches the inventory, this moves the offer on to the next home.
        this.Listen<InventoryListResponse>(_ => Refresh());
        this.Listen<InventoryListRemovedResponse>(_ => Refresh());
    }

    /// <summary>Hidden if the player has all homes.</summary>
    public void Refresh()
    {
        // The first match in the order of the chart data is offered, so that order decides which
        // home comes next.
        _home = CraftableItemChartData.GetDefsWithComponent<SanctuaryClassDefComponent>().FirstOrDefault(IsForSale);
        SceneObject.SetActive(_home is not null);
        if (House is not { } house || house.GetComponent<PurchaseableDefComponent>() is not { } offer)
            return;
        _nameText.Text = _home!.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _descriptionText.Text = house.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
        // Cost[0] exists, as IsForSale accepts only houses with at least one cost.
        _price.Setup(offer.Cost[0], 1);
        _buyButton.Interactable = offer.UserHasCraftingRequirements();
    }

    /// <summary>
    /// The player owns a home if its house is in the inventory. Without a logged-in user the lookup
    /// gives null, so the home counts as for sale.
    /// </summary>
    private static bool IsForSale(SanctuaryClassDefComponent home)
    {
        string house = home.serializedSanctuaryInfo.houseDefID;
        return BaseDef.GetDef(house)?.GetComponent<PurchaseableDefComponent>() is { Cost.Count: > 0 }
            && UserManager.Me?.Inventory.GetItemByDefId(house) is null;
    }

    [Callable]
    public void BtnClicked_Show()
    {
        if (House is { } house)
            UI_Stage_House.instance.OrNull()?.SetItemWithDef(house).FireAndForget();
    }

    [Callable]
    public void BtnClicked_Buy() => Buy().FireAndForget();

    private async Task Buy()
    {
        if (_home is not { } home || House?.GetComponent<PurchaseableDefComponent>() is not { } offer
            || UI_LoadingBlocker.instance.OrNull() is not { } blocker)
            return;
        string question = LocalizationChartData.Format(LocalizationDefDefines.HOUSE_ASK, offer.Cost[0].count);
        if (!await UI_Window_YesNoPopup.Ask(question, _nameText.Text, prefersNo: true, isSettled: () => !this.Exists()))
            return;
        // The blocker's callback sets this. A missing answer then brings no second message below.
        bool isTold = false;
        var answer = await blocker.BlockInputFor(() => SanctuaryXtHandler.RequestSanctuaryPurchase(home.defID), () => isTold = true);
        // If the answer was lost with the connection, the bag was loaded again since, and has the house if it was bought.
        if (answer is { Success: true } || !IsForSale(home))
        {
            // This element may have been destroyed during the wait, and the window may be closed.
            // The purchase stands in both cases; only the display is skipped.
            if (this.Exists())
                CoreWindowManager.GetWindow<UI_Window_HouseCustomization>().OrNull()?.ShowNewHome(home);
        }
        else if (answer is not null || !isTold)
        {
            // Only a refusal tells for sure that nothing was paid.
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(
                answer is null ? LocalizationDefDefines.UI_NOANSWER : LocalizationDefDefines.HOUSE_NOTBOUGHT));
        }
    }
}
