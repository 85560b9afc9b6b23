/// <summary>The offers of the two who trade. Once both are ready, the window hides until both have agreed, or one has not.</summary>
public class UI_Window_TradeLobby : FullScreenWindow
{
    [Authored] private KxTextLabel _titleText;
    [Authored] private KxTextLabel _myNameText;
    [Authored] private KxTextLabel _theirNameText;
    [Authored] private KxTextLabel _theirReadyText;

    /// <summary>The button with which the player says that they are ready, and takes it back.</summary>
    [Authored] private TamselButton _readyToggle;
    [Authored] private TradeSide _mySide;
    [Authored] private TradeSide _theirSide;
    [Authored] private TamselAudioInfo _rejectedAudioInfo = new();
    [Authored] private TamselAudioInfo _acceptedAudioInfo = new();

    /// <summary>
    /// Null until Setup has accepted a trade. Messages can arrive before that, so the methods that
    /// use it check first.
    /// </summary>
    private Trade? _trade;

    /// <summary>
    /// Listens statically, so a trade that starts can open the window when no instance exists.
    /// </summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<TradeStartedMessage>(static message =>
    {
        // Loops over a copy, because closing a window can change the collection. The Exists check
        // covers windows that have gone since the copy was made.
        foreach (var window in CoreWindowManager.Windows.ToArray())
        {
            if (window.Exists() && window.ClosesForTrade)
                window.Close();
        }
        OpenWindow(message.trade);
    });

    public static void OpenWindow(Trade inTrade) =>
        CoreWindowManager.OpenWindow<UI_Window_TradeLobby>(window => window.Setup(inTrade));

    public static void QueueWindow(Trade inTrade) => CoreWindowManager.QueueWindow<UI_Window_TradeLobby>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inTrade));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_TradeLobby>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<TradeEndedMessage>(_ => Close());
        this.Listen<UserReadyStateChangedMessage>(OnReadyStateChanged);
        // Hides instead of closing, so that the same window, with its offers, can return if one of
        // the two rejects.
        this.Listen<TradeConfirmationInitiatedMessage>(_ => Hide());
        this.Listen<TradeConfirmationUpdatedMessage>(OnConfirmationUpdated);
        // Changed offers matter here because the ready button needs items on both sides.
        this.Listen<ItemAddedToTradeMessage>(_ => RefreshReady());
        this.Listen<ItemRemovedFromTradeMessage>(_ => RefreshReady());
    }

    public void Setup(Trade inTrade)
    {
        // Loading takes time, so the trade may have ended or given way to another before this
        // runs. The window then closes without ever taking over the old trade.
        if (TradeManager.instance.OrFail().CurrentTrade != inTrade)
        {
            Close();
            return;
        }
        _trade = inTrade;
        _titleText.Text = _theirNameText.Text = Markup.Literal(inTrade.targetUser.Name);
        _myNameText.Text = Markup.Literal(UserManager.Me?.Name);
        _theirReadyText.Text = TradeText.Of(LocalizationDefDefines.TRADE_THEYAREREADY, inTrade.targetUser);
        RefreshReady();
        // The confirmation may have begun before this window was listening. It would then have
        // missed the message that hides it.
        if (inTrade.isConfirming)
            Hide();
        PlayerFace.Show(_mySide.Portrait, UserManager.Me?.UUID).FireAndForget();
        PlayerFace.Show(_theirSide.Portrait, inTrade.targetUser.UUID).FireAndForget();
    }

    private void RefreshReady()
    {
        if (_trade is not { } trade)
            return;
        // Both sides must offer something: with two items given and none received, the button
        // stays off.
        _readyToggle.Interactable = trade.itemsToGive.Count > 0 && trade.itemsToReceive.Count > 0;
        // The label names what a click will do, not the present state, so a ready player reads the
        // text for taking it back.
        _readyToggle.GetInChildren<KxTextLabel>()!.Text = LocalizationChartData.GetString(
            trade.readyStatusMe ? LocalizationDefDefines.TRADE_NOTREADY : LocalizationDefDefines.TRADE_READY);
        _mySide.ShowReady(trade.readyStatusMe);
        _theirSide.ShowReady(trade.readyStatusThem);
    }

    /// <summary>
    /// Reads both states from the trade and not from the message, so the trade must already hold
    /// the new state when this message is sent.
    /// </summary>
    private void OnReadyStateChanged(UserReadyStateChangedMessage message) => RefreshReady();

    /// <summary>
    /// An update that is neither done nor rejected, such as one player's agreement, changes nothing
    /// here, and the window stays hidden.
    /// </summary>
    private void OnConfirmationUpdated(TradeConfirmationUpdatedMessage message)
    {
        if (message.IsDone)
        {
            _acceptedAudioInfo.Play(SceneObject);
            Close();
        }
        else if (message.IsRejected)
        {
            _rejectedAudioInfo.Play(SceneObject);
            Show();
        }
    }

    /// <summary>
    /// Back and close both leave the trade, so the window cannot be dismissed while the trade goes
    /// on without it.
    /// </summary>
    public override void OnBackButton() => BtnClicked_ExitTrade();

    public override void OnCloseButton() => BtnClicked_ExitTrade();

    [Callable]
    public void BtnClicked_ExitTrade()
    {
        TradeManager.instance.OrFail().ExitTrade();
        Close();
    }

    /// <summary>
    /// Asks for the opposite of the state stored in the trade. Label and sides are not touched
    /// here. They follow when UserReadyStateChangedMessage arrives.
    /// </summary>
    [Callable]
    public void BtnToggled_Ready()
    {
        if (_trade is { } trade)
            TradeManager.instance.OrFail().SetReadyState(!trade.readyStatusMe);
    }
}
