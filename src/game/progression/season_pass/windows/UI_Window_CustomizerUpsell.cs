/// <summary>Offers the season's pass to players who shape their creature, because some of its rewards are clothes.</summary>
public class UI_Window_CustomizerUpsell : UI_Window
{
    /// <summary>How long the customization may take to close. It may ask the player first.</summary>
    private const float CloseTimeout = 10;

    [Authored] private KxTextLabel _costText;
    [Authored] private UI_RarityBadge _rarityBadge;
    [Authored] private UI_TimeRemainingBadge _timeRemainingBadge;
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private UI_ItemImage _itemImage;

    /// <summary>Texts instead of those of the pack. May be empty.</summary>
    [Authored, ChartDef("Localization")] private string _lockedInfoDef = "";
    [Authored, ChartDef("Localization")] private string _detailsInfoDef = "";
    [Authored] private KxTextLabel _lockedInfoText;

    private PurchaseableDefComponent? _price;

    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow(BaseDef inDef) => CoreWindowManager.OpenWindow<UI_Window_CustomizerUpsell>(window => window.Setup(inDef));

    public static void QueueWindow(BaseDef inDef) =>
        CoreWindowManager.QueueWindow<UI_Window_CustomizerUpsell>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inDef));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_CustomizerUpsell>();

    public void Setup(BaseDef inDef)
    {
        if (inDef.GetComponent<BundlePackDefComponent>() is not { } pack || inDef.GetComponent<PurchaseableDefComponent>() is not { } price)
        {
            Close();
            return;
        }
        _price = price;
        if (price.Cost is [{ itemDefID: CraftableItemDefDefines.CURRENCY_STARFRAGMENT } cost])
            _costText.Text = NumberText.Write(cost.count);
        _rarityBadge.Setup(BaseDef.GetDef(pack.GetOnlyItem()?.itemDefID));
        _timeRemainingBadge.Setup(inDef);
        _nameText.Text = SeasonPassWindow.NameOf(inDef);
        _lockedInfoText.Text = TextOf(_lockedInfoDef) ?? inDef.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
        _descriptionText.Text = TextOf(_detailsInfoDef) ?? inDef.GetComponent<LocalizedDetailedDescriptionDefComponent>()?.Description ?? "";
        _itemImage.Setup(inDef);
    }

    private static string? TextOf(string id) =>
        id.Length > 0 && LocalizationChartData.GetDefWithDefID(id)?.localizedString is { Length: > 0 } text ? text : null;

    /// <summary>Players who can't pay yet stay with their creature. They would leave it only to hear that in the shop.</summary>
    [Callable]
    public void BtnClicked_GetSeasonPass()
    {
        if (_price is null || _price.UserHasCraftingRequirements())
            GoTo(SeasonPassWindow.OpenShopDetails);
        else
            UI_Window_AstralShopItemDetails.TellShortfall(_price, () => GoTo(static () => UI_Window_AstralShop_v2.OpenWindow(true)));

        void GoTo(Action openShop) => GCR.instance.OrFail().StartRoutine(GoToShop(openShop));
    }

    /// <summary>Closes this window and the customization, and then opens the shop.</summary>
    private IEnumerator GoToShop(Action open)
    {
        if (this.Exists())
            Close();
        CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull()?.Close();
        double end = Clock.RealTime + CloseTimeout;
        while (CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().Exists())
        {
            if (Clock.RealTime > end)
                yield break;
            yield return null;
        }
        open();
    }
}

/// <summary>The way from the customization to the season's pass.</summary>
public class UI_GetThePass_Customizer : UI_GetThePass
{
    /// <summary>New players can't leave before their first creature is done.</summary>
    protected override bool IsOffered => base.IsOffered && UserManager.Me is { HasCompletedCustomization: true };

    public override void BtnClicked()
    {
        if (SeasonPassManager.instance.OrFail().SeasonPass?.PurchaseDef is { } pack)
            UI_Window_CustomizerUpsell.OpenWindow(pack);
    }
}
