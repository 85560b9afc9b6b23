using Kx.Waiters;

/// <summary>Asks whether the player wants to trade with somebody.</summary>
public class UI_Window_ReceiveTradeRequest : UI_Window, IMessageWindow
{
    [Authored] private KxTextLabel _messageText;

    protected override bool HoldsInput => true;

    public override bool ClosesForTrade => true;

    // Players first read that the last request was withdrawn. Behind the offers, that would seem to be about the new trade.
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<TradeRequestReceivedMessage>(static message => WaitController.DoAfter(
        static () => CoreWindowManager.IsGoodMoment && !CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists(), () => Ask(message.trade)));

    private static void Ask(Trade trade)
    {
        // The other player may have withdrawn this request and sent a new one. Each would load the window, but only the first can.
        if (TradeManager.instance.OrNull()?.CurrentTrade != trade || trade.isStarted)
            return;
        trade.isAsked = true;
        OpenWindow(trade);
    }

    public static void OpenWindow(Trade inTrade) =>
        CoreWindowManager.OpenWindow<UI_Window_ReceiveTradeRequest>(window => window.Setup(inTrade));

    public static void QueueWindow(Trade inTrade) =>
        CoreWindowManager.QueueWindow<UI_Window_ReceiveTradeRequest>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inTrade));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ReceiveTradeRequest>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<TradeRequestSentMessage>(_ => Close());
        this.Listen<TradeRequestEndedMessage>(_ => Close());
    }

    public void Setup(Trade inTrade)
    {
        // Both may have asked each other. Then the trade has begun while this window was loading.
        if (TradeManager.instance.OrFail().CurrentTrade != inTrade || inTrade.isStarted)
        {
            Close();
            return;
        }
        _messageText.Text = TradeText.Of(LocalizationDefDefines.TRADE_ASKS, inTrade.targetUser);
    }

    public override void OnBackButton() => BtnClicked_Decline();

    [Callable]
    public void BtnClicked_Accept()
    {
        TradeManager.instance.OrFail().AcceptTradeRequest();
        Close();
    }

    [Callable]
    public void BtnClicked_Decline()
    {
        TradeManager.instance.OrFail().RejectTradeRequest();
        Close();
    }
}
