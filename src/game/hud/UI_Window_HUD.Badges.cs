/*
 * Opening the HUD starts a wait that ends once the player is logged in and free in the world, and
 * then both badges are updated. While the HUD is open, a message about visited content updates
 * just the badge of that content. The season pass badge is set at once, but the shop's badge first
 * awaits the start time of the newest item.
 */
using Kx.Waiters;

// The "new" badges on the buttons of the shop and the season pass.
public partial class UI_Window_HUD
{
    private const string SeasonPassContent = nameof(UI_Window_SeasonPass);
    private const string ShopContent = nameof(UI_Window_AstralShop_v2);

    [Authored] private UI_TimeRemainingBadge? _seasonPassNewBadge;
    [Authored] private UI_TimeRemainingBadge? _astralShopNewBadge;
    private readonly object _badgeWait = new();

    /// <summary>Updates the badges as soon as the player has arrived in the world.</summary>
    private void UpdateBadgesInWorld()
    {
        // Opening the HUD again before the wait has ended would leave two waits, so the earlier
        // one is cancelled by its id.
        WaitController.CancelWaitersWithID(_badgeWait);
        WaitController.DoAfter(HasArrived, () =>
        {
            if (this.Exists() && IsOpenOrOpening)
                UpdateNewBadges(null);
        }).SetID(_badgeWait);
    }

    /// <summary>
    /// Also true when the HUD is gone or closed, so that the wait ends then. The callback checks
    /// the same again and does nothing.
    /// </summary>
    private bool HasArrived() => !this.Exists() || !IsOpenOrOpening
        || NetworkManager.IsLoggedIn && PlayerAttention.IsFreeInWorld;

    /// <summary>Updates the badge of a window that the player has visited.</summary>
    /// <param name="message">Null updates all badges.</param>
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
        // Without a pass the pattern fails first, so the manager is not used when it is null.
        bool isNew = pass is { HasPremium: false } && !SeasonPassManager.instance!.HasSeasonPassBeenVisitedSinceNewPass();
        _seasonPassNewBadge.SceneObject.SetActive(isNew);
        _seasonPassNewBadge.Setup(SeasonPassManager.instance.OrNull()?.NewPassDate,
            pass?.PurchaseDef?.GetComponent<AvailabilityDefComponent>()?.Dates.LatestTurn.End);
    }

    private async Task UpdateShopBadge()
    {
        if (!_astralShopNewBadge.Exists())
            return;
        var shops = ShopManager.Instance;
        var newest = await shops.GetNewestItemStartTimeInShop(ShopDefDefines.ASTRALSHOP_V2);
        // The HUD can be destroyed during the await, so the badge is checked again.
        if (!_astralShopNewBadge.Exists())
            return;
        bool isInFuture = newest > CoreDateUtils.Now;
        // For example, an item from day 5 gets a badge if the last visit was on day 3, but not if
        // it was on day 6.
        bool isAlreadySeen = newest is not null && shops.AstralShopWindowVisitRecord.LastVisitTime > newest;
        _astralShopNewBadge.SceneObject.SetActive(!isInFuture && !isAlreadySeen);
        _astralShopNewBadge.Setup(newest, null);
    }
}
