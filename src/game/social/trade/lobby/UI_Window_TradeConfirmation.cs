/// <summary>Shows what both give, and asks the player to agree.</summary>
public class UI_Window_TradeConfirmation : UI_Window, IMessageWindow
{
    [Authored] private KxTextLabel _theirOfferText;
    [Authored] private UI_LazyItemList_ReadonlyItemList _myItemList;
    [Authored] private UI_LazyItemList_ReadonlyItemList _theirItemList;

    /// <summary>The buttons to agree or not.</summary>
    [Authored] private SceneObject _initialGroup;

    /// <summary>Shows after the player has agreed, until the other one answers.</summary>
    [Authored] private SceneObject _waitingGroup;
    [Authored] private KxTextLabel _waitingText;

    private Trade? _trade;

    /// <summary>
    /// Whether the player was writing, usually to the other one. The next Enter belongs to that text and must not agree, so no button is
    /// selected until the player chooses one.
    /// </summary>
    private bool _interruptsWriting;

    protected override bool HoldsInput => true;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() =>
        CoreMessageManager.AddStaticListener<TradeConfirmationInitiatedMessage>(static message => OpenWindow(message.trade));

    public static void OpenWindow(Trade inTrade)
    {
        // When the window has loaded, the player's text field has already closed.
        bool isWriting = Typing.IsOn;
        CoreWindowManager.OpenWindow<UI_Window_TradeConfirmation>(window =>
        {
            window._interruptsWriting = isWriting;
            window.Setup(inTrade);
        });
    }

    public static void QueueWindow(Trade inTrade) =>
        CoreWindowManager.QueueWindow<UI_Window_TradeConfirmation>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inTrade));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_TradeConfirmation>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<TradeConfirmationUpdatedMessage>(OnConfirmationUpdated);
        // The server refuses changes that come too late. On a slow line, the player hears of that only when this window is open.
        this.Listen<ItemAddedToTradeMessage>(_ => ShowOffers());
        this.Listen<ItemRemovedFromTradeMessage>(_ => ShowOffers());
        this.Listen<TradeRequestEndedMessage>(OnEnded);
        this.Listen<TradeEndedMessage>(OnEnded);
    }

    public override void OnReceiveFocus()
    {
        if (!_interruptsWriting)
            base.OnReceiveFocus();
    }

    public void Setup(Trade inTrade)
    {
        if (TradeManager.instance.OrFail().CurrentTrade != inTrade || !inTrade.isConfirming)
        {
            Close();
            return;
        }
        _trade = inTrade;
        ShowOffers();
        _theirOfferText.Text = TradeText.Of(LocalizationDefDefines.TRADE_THEYGIVE, inTrade.targetUser);
        _waitingText.Text = TradeText.Of(LocalizationDefDefines.TRADE_WAITINGFORYES, inTrade.targetUser);
        ShowWaiting(false);
    }

    private void ShowOffers()
    {
        if (_trade is not { isConfirming: true } trade)
            return;
        int rows = Math.Max(trade.itemsToGive.Count, trade.itemsToReceive.Count);
        _myItemList.Setup([.. trade.itemsToGive], rows);
        _theirItemList.Setup([.. trade.itemsToReceive], rows);
    }

    private void ShowWaiting(bool isWaiting)
    {
        _initialGroup.SetActive(!isWaiting);
        _waitingGroup.SetActive(isWaiting);
    }

    private void OnConfirmationUpdated(TradeConfirmationUpdatedMessage message)
    {
        if (message.IsDone || message.IsRejected)
            Close();
        else if (message.IsAcceptedByMe == true)
            ShowWaiting(true);
    }

    private void OnEnded(TradeMessage message)
    {
        if (message.trade == _trade)
            Close();
    }

    public override void OnBackButton() => BtnClicked_RejectTrade();

    public override void OnCloseButton() => BtnClicked_RejectTrade();

    [Callable]
    public void BtnClicked_AcceptTrade() => TradeManager.instance.OrFail().AcceptTrade();

    [Callable]
    public void BtnClicked_RejectTrade() => TradeManager.instance.OrFail().RejectTrade();
}
