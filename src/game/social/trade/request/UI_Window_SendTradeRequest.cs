/// <summary>Shows what another player would trade, and asks them for a trade.</summary>
public class UI_Window_SendTradeRequest : UI_Window
{
    [Authored] private KxTextLabel _nameText;
    [Authored] private UI_LazyItemList_ReadonlyItemList _itemList;
    [Authored] private SceneObject _noItemsGroup;
    [Authored] private KxTextLabel _noItemsText;
    [Authored] private UI_LoadingGroup _loading;

    /// <summary>The player whom the window is for. Their name may not be known yet.</summary>
    private string _uuid = "";
    /// <summary>
    /// Null from Setup until LoadItems has the user's data. Until then, BtnClicked_InviteToTrade
    /// does nothing.
    /// </summary>
    private UserInfo? _targetUser;

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow(string inTargetUUID) =>
        CoreWindowManager.OpenWindow<UI_Window_SendTradeRequest>(window => window.Setup(inTargetUUID).FireAndForget());

    public static void QueueWindow(string inTargetUUID) => CoreWindowManager.QueueWindow<UI_Window_SendTradeRequest>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inTargetUUID).FireAndForget());

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SendTradeRequest>();

    /// <summary>
    /// Both fields change before loading begins. The new _uuid makes a load that still runs for
    /// another player give up, and the null keeps the button from inviting the previous one.
    /// </summary>
    public Task Setup(string inTargetUUID)
    {
        (_uuid, _targetUser) = (inTargetUUID, null);
        return _loading.Load(() => LoadItems(inTargetUUID));
    }

    /// <returns>False if the server has not answered.</returns>
    private async Task<bool> LoadItems(string uuid)
    {
        var user = await UserManager.GetUserInfoAsync(uuid);
        // During the wait, the window may have been destroyed or set up for somebody else. A late
        // answer must not overwrite the newer player's name.
        if (!this.Exists() || uuid != _uuid)
            return false;
        // Set before the list is requested, so the player can already invite while the items load,
        // or if they never arrive.
        _targetUser = user;
        _nameText.Text = TradeText.Of(LocalizationDefDefines.TRADE_THEIRLIST, user);
        var items = (await TradeXtHandler.TradeListRequest(uuid))?.Items;
        // Null items mean that no list came, which counts as a failed load. An empty list is a
        // valid answer and goes on to the text below.
        if (!this.Exists() || uuid != _uuid || items is null)
            return false;
        _noItemsGroup.SetActive(items.Count == 0);
        _itemList.SceneObject.SetActive(items.Count > 0);
        if (items.Count > 0)
            _itemList.Setup(items);
        else
            _noItemsText.Text = TradeText.Of(LocalizationDefDefines.TRADE_EMPTYLIST, user);
        return true;
    }

    /// <summary>Sends the request. If the other player has asked already, this accepts.</summary>
    [Callable]
    public void BtnClicked_InviteToTrade()
    {
        if (_targetUser is not { } target)
            return;
        var manager = TradeManager.instance.OrFail();
        // Accepting needs a current trade that the other side began, with this same player. Any
        // other case leads to a new invitation.
        if (manager.CurrentTrade is { IsInitiatedByMe: false } asked && asked.targetUser.UUID == target.UUID)
            manager.AcceptTradeRequest();
        else
        {
            // A request from somebody else that has not started is declined before the new one
            // goes out. A started trade, or one that this player began, is not rejected here.
            if (manager.CurrentTrade is { IsInitiatedByMe: false, isStarted: false })
                manager.RejectTradeRequest();
            // Nothing waits for the result, so the window closes at once.
            manager.InviteUserToTrade(target.UUID).FireAndForget();
        }
        Close();
    }
}
