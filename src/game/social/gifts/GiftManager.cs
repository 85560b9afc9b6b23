using Kx.Debug;

/// <summary>
/// Shows the gifts that the player gets, and those that have come while the player was away. The player usually owns the content at once, and the
/// popup tells of it when the moment suits.
/// </summary>
public partial class GiftManager : SingletonManagerBase<GiftManager>
{
    private const int MinimapTimeout = 10000;

    /// <summary>
    /// How long the HUD must have been there before gifts show, in seconds. Talks go on after a moment without a window, and what players get
    /// for a talk may come before its window is open.
    /// </summary>
    private const float QuietSeconds = 0.5f;

    private bool _firstRoomJoin = true;

    /// <summary>How many effects are running that no popup may interrupt.</summary>
    [DebugField("Gift Deferment Requests", "GiftManager", inReadonly: true)] private int _deferGiftRequests;
    private readonly List<GiftInfo> _deferedGifts = [];

    private bool _isHudHidden;

    public bool DeferGifts => _deferGiftRequests > 0;

    public override void Init()
    {
        base.Init();
        this.Listen<RoomJoinSuccessMessage>(_ => ShowPendingGifts().FireAndForget());
        this.Listen<ItemsRefreshedMessage>(OnItemsRefreshed);
        this.Listen<GiftPushMessage>(OnGiftPush);
        this.Listen<GiftRedeemResponse>(OnGiftOpened);
        this.Listen<HideHUDCommand>(OnHideHUD);
        DebugConsole.AddDebugButtons(this);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
        _firstRoomJoin = true;
    }

    [DebugButton("Gift Item", "Inventory")]
    private static void GiftItem(string defId) => GiftXtHandler.RequestGiveGiftDEBUG(UserManager.Me?.UUID ?? "", defId, ItemType.None);

    private static GiftItemComponent? FindGift(string itemId) => UserManager.Me?.Inventory.GetById(itemId)?.GetComponent<GiftItemComponent>();

    /// <summary>Without the HUD the player is busy with a talk, a game or a shop. Gifts wait until that is over.</summary>
    private void OnHideHUD(HideHUDCommand command)
    {
        if (_isHudHidden == HideHUDCommand.Hidden)
            return;
        _isHudHidden = HideHUDCommand.Hidden;
        if (_isHudHidden)
            RequestGiftDeferment(true);
        else
            EndDefermentSoon().FireAndForget();
    }

    private async Task EndDefermentSoon()
    {
        await Pause.Seconds(QuietSeconds);
        if (this.Exists())
            RequestGiftDeferment(false);
    }

    /// <summary>Shows what waits for the player, once after the start.</summary>
    private async Task ShowPendingGifts()
    {
        if (UserManager.Me is null || !_firstRoomJoin)
            return;
        await CoreMessageManager.AwaitTaggedMessage<WindowOpenCompleteMessage>(nameof(UI_Window_Minimap), MinimapTimeout);
        await ShowUnopenedGifts();
    }

    /// <summary>Shows gifts whose message was lost with a connection.</summary>
    private void OnItemsRefreshed(ItemsRefreshedMessage message)
    {
        if (!_firstRoomJoin)
            ShowUnopenedGifts().FireAndForget();
    }

    private async Task ShowUnopenedGifts()
    {
        // A game may have begun meanwhile.
        await Pause.Until(() => !this.Exists() || !DeferGifts && PlayerAttention.IsFree);
        if (!this.Exists() || UserManager.Me is null)
            return;
        _firstRoomJoin = false;
        GiftItemComponent[] waiting = [.. UserManager.Me.Inventory.GetAllWithComponentAs<GiftItemComponent>()
            .Where(static gift => gift is { IsRedeemed: false, isQueuedForRedemption: false } && IsInGame(gift) && !IsOwnedAlready(gift))];
        if (waiting.Length > 0)
        {
            ShowAndRedeem(new GiftInfo(waiting.Length, [.. waiting.Select(static gift => gift.item.Id)],
                [.. waiting.Select(static gift => gift.count)]));
        }
    }

    /// <summary>Gifts with something that an author has taken out of the game wait until it comes back.</summary>
    private static bool IsInGame(GiftItemComponent gift) => BaseDef.GetDef(gift.giftItemDefId) is not null;

    /// <summary>Such gifts can't be opened. They wait in case the player gives the thing away.</summary>
    private static bool IsOwnedAlready(GiftItemComponent gift) => !gift.isEmpty && BaseDef.GetDef(gift.giftItemDefId) is { } thing
        && thing.HasComponent<UniqueDefComponent>() && UserManager.Me?.Inventory.GetItemByDefId(thing.defID) is not null;

    /// <summary>Says why a gift is still there. The server keeps those that the player has no room for.</summary>
    private static void OnGiftOpened(GiftRedeemResponse answer)
    {
        if (FindGift(answer.ItemId) is not { IsRedeemed: false } gift || !IsInGame(gift))
            return;
        string name = BaseDef.GetDef(gift.giftItemDefId)?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        UI_Window_OkErrorPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.GIFT_WAITS), LocalizationChartData.Format(
            IsOwnedAlready(gift) ? LocalizationDefDefines.GIFT_OWNEDALREADY : LocalizationDefDefines.GIFT_NOROOM, name));
    }

    private void OnGiftPush(GiftPushMessage message)
    {
        var gifts = new GiftInfo(message);
        // Other features show the gifts from quests and for new levels.
        if (gifts.fromType is not (GiftFromType.IAP or GiftFromType.SeasonPassTier))
            return;
        if (gifts.fromType is GiftFromType.IAP)
        {
            ShowAndRedeem(gifts);
            return;
        }
        _deferedGifts.Add(gifts);
        RequestGiftDeferment(true);
        EndDefermentSoon().FireAndForget();
    }

    /// <summary>Keeps new gifts back during an effect that no popup may interrupt.</summary>
    /// <param name="inDefer">True before the effect, false after it.</param>
    public void RequestGiftDeferment(bool inDefer)
    {
        _deferGiftRequests += inDefer ? 1 : -1;
        if (_deferGiftRequests < 0)
        {
            LogError("Defer Request mismatch!");
            _deferGiftRequests = 0;
        }
        if (DeferGifts)
            return;
        GiftInfo[] waiting = [.. _deferedGifts];
        _deferedGifts.Clear();
        foreach (var gifts in waiting)
            ShowAndRedeem(gifts);
    }

    /// <summary>
    /// Whether the player's creature is in the air, or stands where the air would lift it. A popup would take the keys in the middle of a glide.
    /// </summary>
    private static bool IsPlayerFlying =>
        Avatar_Local.instance.OrNull() is { IsGrounded: false } || GlidingManager.instance.OrNull() is { IsInUpdraft: true };

    private static bool IsInStarShop => CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull() is { IsOpen: true };

    /// <summary>Behind the loading screen, players could close a popup with Escape before they have seen it.</summary>
    private bool MustGiftsWait => DeferGifts || IsPlayerFlying || CoreLoadingManager.ProgressScreenIsVisible;

    /// <summary>
    /// Shows gifts at the next calm moment, and opens each when its popup closes. Players wait for what they have just bought, so that comes at once
    /// in the star shop, and elsewhere as soon as they have landed.
    /// </summary>
    public void ShowAndRedeem(GiftInfo inGifts)
    {
        if (inGifts.fromType is GiftFromType.IAP)
            this.DoAfter(() => IsInStarShop || HasRoom(), () => Show(inGifts));
        else
            CalmMoment.Await(() => Show(inGifts), HasRoom);

        // The player may leave the land in the air, or talk to somebody at once after the landing.
        bool HasRoom() => !MustGiftsWait && Avatar_Local.instance.Exists();
    }

    private static void Show(GiftInfo inGifts)
    {
        if (inGifts.numGifts > 1 && inGifts.fromType is GiftFromType.SeasonPassTier or GiftFromType.LevelUp)
        {
            _ = new GiftDisplayQueue(inGifts);
            return;
        }
        foreach (string id in inGifts.itemIds)
        {
            if (FindGift(id) is
                {
                    isQueuedForRedemption: false, fromType: GiftFromType.IAP or GiftFromType.SeasonPassTier or GiftFromType.LevelUp
                or GiftFromType.ClosedBetaGift
                } gift)
                OpenItemUI(gift, () => GiftXtHandler.RequestRedeemGift(id, true));
        }
    }

    /// <summary>Shows a gift when all windows that wait already have closed.</summary>
    /// <returns>False if the gift holds something that is no longer in the game.</returns>
    public static bool OpenItemUI(GiftItemComponent inGift, Action? inOnClosed, Action? inExtraButtonCallback = null,
        string? inExtraButtonText = null)
    {
        if (BaseDef.GetDef(inGift.giftItemDefId) is not { } thing)
        {
            Dbg.LogError($"Invlaid Gift in inventory! This gift has no valid Def! UUID: {inGift.giftItemDefId}");
            return false;
        }
        var (title, button, style) = inGift.fromType switch
        {
            GiftFromType.ClosedBetaGift => (LocalizationDefDefines.GIFT_FORYOU, LocalizationDefDefines.GIFT_THANKS, ItemPopupStyle.ClosedBetaGift),
            GiftFromType.LevelUp => (LocalizationDefDefines.GIFT_LEVELUP, LocalizationDefDefines.GIFT_COLLECT, ItemPopupStyle.LevelUp),
            GiftFromType.SeasonPassTier => (LocalizationDefDefines.GIFT_TIER, LocalizationDefDefines.GIFT_COLLECT, ItemPopupStyle.Normal),
            GiftFromType.IAP => (LocalizationDefDefines.GIFT_RECEIVED, LocalizationDefDefines.UI_OK, ItemPopupStyle.Premium),
            _ => (LocalizationDefDefines.GIFT_RECEIVED, LocalizationDefDefines.UI_OK, ItemPopupStyle.Normal),
        };
        // A shop hides the HUD. In front of it, the popup must not wait for another gift that has made way for the shop.
        CoreWindowManager.QueueWindow<UI_Window_ItemPopup>(
            HideHUDCommand.Hidden ? CoreWindowManager.QueuePriority.Low : CoreWindowManager.QueuePriority.Aside, popup =>
        {
            popup.Setup(LocalizationChartData.GetString(title), LocalizationChartData.GetString(button), thing, inGift.count, null, "", null, style);
            popup.ShowReason(inGift.fromId);
            if (inExtraButtonCallback is not null && inExtraButtonText is not null)
                popup.SetupBotRightBtn(inExtraButtonCallback, inExtraButtonText);
            popup.OnCloseEvent.Add(OnClosed);

            void OnClosed(UI_Window closed)
            {
                closed.OnCloseEvent.Remove(OnClosed);
                inOnClosed?.Invoke();
            }
        });
        inGift.isQueuedForRedemption = true;
        return true;
    }
}
