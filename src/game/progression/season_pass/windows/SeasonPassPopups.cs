using System.Globalization;

// The small windows around the season.

/// <summary>Explains the season.</summary>
public class UI_Window_SeasonPassFAQ : UI_Window
{
    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SeasonPassFAQ>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_SeasonPassFAQ>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SeasonPassFAQ>();
}

/// <summary>Offers the season's pass to players who need it for what they want to do.</summary>
public class UI_Window_SeasonPassUpsell : UI_Window
{
    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SeasonPassUpsell>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_SeasonPassUpsell>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SeasonPassUpsell>();

    [Callable] public void BtnClicked_Ok() => Close();

    [Callable]
    public void BtnClicked_GetThePass()
    {
        Close();
        SeasonPassWindow.OpenShopDetails();
    }
}

/// <summary>Warns that the season ends soon.</summary>
public class UI_Window_SeasonPassExpirationWarning : UI_Window
{
    [Authored] private KxTextLabel _daysLeftText;
    [Authored] private KxTextLabel _availableUntilText;

    /// <summary>What players without the season's pass see.</summary>
    [Authored] private SceneObject _buyPassButton;
    [Authored] private SceneObject _buyPassGroup;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SeasonPassExpirationWarning>();

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_SeasonPassExpirationWarning>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SeasonPassExpirationWarning>();

    public override void OnOpen()
    {
        base.OnOpen();
        if (SeasonPassManager.instance.OrFail().SeasonPass is not { } season)
        {
            // The season has ended while this window waited for its turn.
            Close(true, false);
            return;
        }
        _daysLeftText.Text = SeasonPassWindow.DaysLeft(season);
        // The season ends at midnight, perhaps that of another time zone. Its last day is the one before.
        _availableUntilText.Text = LocalizationChartData.Format(LocalizationDefDefines.SEASON_AVAILABLEUNTIL,
            Day(season.EndDate.ToLocalTime().AddHours(-12)));
        _buyPassButton.SetActive(!season.HasPremium);
        _buyPassGroup.SetActive(!season.HasPremium);
    }

    /// <summary>"January 05" in English; other languages write a day in their own way.</summary>
    private static string Day(DateTime date) => LocalizationChartData.GetCurrentSystemLanguage() == Language.English
        ? date.ToString("MMMM dd", CultureInfo.InvariantCulture)
        : date.ToString("M", CultureInfo.GetCultureInfo(LocalizationChartData.GetCurrentLanguageAbbreviation()));

    [Callable]
    public void BtnClicked_BuyPass()
    {
        SeasonPassWindow.OpenShopDetails();
        Close();
    }
}

/// <summary>A button that leads to the season's pass. Hidden for players who have it.</summary>
public class UI_GetThePass : BehaviourBase
{
    [Authored] private UI_TimeRemainingBadge _timeRemainingBadge;

    protected override void OnStart()
    {
        this.Listen<SeasonPassPurchasedMessage>(_ => Refresh());
        this.Listen<SeasonPassProgressMessage>(_ => Refresh());
        Refresh();
    }

    private void Refresh()
    {
        SceneObject.SetActive(IsOffered);
        _timeRemainingBadge.Setup(SeasonPassManager.instance.OrNull()?.SeasonPass?.PurchaseDef);
    }

    protected virtual bool IsOffered => SeasonPassManager.instance.OrNull()?.SeasonPass is { HasPremium: false };

    [Callable] public virtual void BtnClicked() => UI_Window_AstralShop_v2.OpenWindow(false);
}
