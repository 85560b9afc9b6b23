/// <summary>Base of the windows that show the season. They close when it ends.</summary>
public abstract class SeasonPassWindow : UI_Window
{
    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;

    protected static ISeasonPass? Season => SeasonPassManager.instance.OrNull()?.SeasonPass;

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<SeasonPassExpiredMessage>(_ => CloseInstant());
    }

    /// <summary>Says how many days are left. A day that has begun counts.</summary>
    internal static string DaysLeft(ISeasonPass season) => (int)Math.Ceiling((season.EndDate - CoreDateUtils.Now).TotalDays) is var days && days == 1
        ? LocalizationChartData.GetString(LocalizationDefDefines.SEASON_ONEDAYLEFT)
        : LocalizationChartData.Format(LocalizationDefDefines.SEASON_DAYSLEFT, days);

    /// <summary>Offers the pack that gives the rewards of all tiers.</summary>
    internal static void OpenShopDetails() => UI_Window_AstralShopItemDetails.OpenWindow(Season?.PurchaseDef, null, true);

    internal static string NameOf(BaseDef? thing) => thing?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
}
