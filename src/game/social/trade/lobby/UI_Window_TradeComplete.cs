/// <summary>Shows what the player has got in a trade.</summary>
public class UI_Window_TradeComplete : UI_Window, IMessageWindow
{
    [Authored] private UI_LazyItemList_ReadonlyItemList _itemList;
    [Authored] private LayoutItem _itemListRoom;
    [Authored] private KxTextLabel _gotItemsText;
    [Authored] private SceneObject _noItemsText;

    /// <summary>
    /// Listens statically, because no instance of the window exists yet when a trade completes. The
    /// window is queued with the lowest priority instead of being opened at once.
    /// </summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<TradeCompletedMessage>(static message => QueueWindow(message.trade));

    public static void OpenWindow(Trade inTrade) => CoreWindowManager.OpenWindow<UI_Window_TradeComplete>(window => window.Setup(inTrade));

    public static void QueueWindow(Trade inTrade) =>
        CoreWindowManager.QueueWindow<UI_Window_TradeComplete>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inTrade));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_TradeComplete>();

    public void Setup(Trade inTrade)
    {
        // Exactly one of the two views shows. If nothing was received, only _noItemsText is
        // active, and the list and the heading are left unfilled.
        bool gotItems = inTrade.itemsToReceive.Count > 0;
        _itemListRoom.SceneObject.SetActive(gotItems);
        _gotItemsText.SceneObject.SetActive(gotItems);
        _noItemsText.SetActive(!gotItems);
        if (!gotItems)
            return;
        // Passes a copy, so the list control does not hold the trade's own collection.
        _itemList.Setup([.. inTrade.itemsToReceive]);
        // Read only after the list has its items, since the room is to be as high as the filled
        // list.
        _itemListRoom.PreferredHeight = _itemList.Rect.Height;
        _gotItemsText.Text = TradeText.Of(LocalizationDefDefines.TRADE_GOTFROM, inTrade.targetUser);
    }
}
