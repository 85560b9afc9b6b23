using Kx.Waiters;

// Marks on the buttons behind which there is something new.
public partial class UI_Window_HUD
{
    private const string SeasonPassContent = "UI_Window_SeasonPass";
    private const string ShopContent = "UI_Window_AstralShop_v2";
    private const string StarFragmentShop = "30550";

    [Authored] private UI_TimeRemainingBadge? _seasonPassNewBadge;
    [Authored] private UI_TimeRemainingBadge? _astralShopNewBadge;

    /// <summary>Once the player has arrived in the world.</summary>
    private void UpdateBadgesInWorld()
    {
        WaitController.CancelWaitersWithID(_badgeWait);
        WaitController.DoAfter(HasArrived, () =>
        {
            if (this.Exists() && IsOpenOrOpening)
                UpdateNewBadges(null);
        }).SetID(_badgeWait);
    }

    private readonly object _badgeWait = new();

    private bool HasArrived() => !this.Exists() || !IsOpenOrOpening
        || RoomManager.instance.OrNull() is { CurrentLevelDef.levelType: ELevelType.WORLD, IsLevelFinishedLoading: true }
        && !OnboardingOutroController.OnboardingOutroInProgress;

    /// <param name="inMessage">What was visited; none for all of it.</param>
    private void UpdateNewBadges(ContentVisitedMessage? inMessage)
    {
        if (inMessage is null || inMessage.ContentName == SeasonPassContent)
            UpdateSeasonPassBadge();
        if (inMessage is null || inMessage.ContentName == ShopContent)
            _ = UpdateShopBadge();
    }

    private void UpdateSeasonPassBadge()
    {
        if (!_seasonPassNewBadge.Exists())
            return;
        var pass = SeasonPassManager.instance.OrNull()?.SeasonPass;
        _seasonPassNewBadge.SceneObject.SetActive(pass is { HasPremium: false } && !SeasonPassManager.instance!.HasSeasonPassBeenVisitedSinceNewPass());
        _seasonPassNewBadge.Setup(pass?.PurchaseDef);
    }

    private async Task UpdateShopBadge()
    {
        if (!_astralShopNewBadge.Exists())
            return;
        var shops = ShopManager.instance;
        var lastVisit = shops?.AstralShopWindowVisitRecord?.LastVisitTime;
        var newest = shops is null ? null : await shops.GetNewestItemStartTimeInShop(StarFragmentShop);
        if (!_astralShopNewBadge.Exists())
            return;
        bool isYetToCome = newest > CoreDateUtils.Now;
        bool isKnown = newest is not null && lastVisit > newest;
        _astralShopNewBadge.SceneObject.SetActive(!isYetToCome && !isKnown);
        _astralShopNewBadge.Setup(newest, null);
    }
}
