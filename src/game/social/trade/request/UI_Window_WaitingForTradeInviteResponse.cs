/*
 * Opens by itself whenever a TradeRequestSentMessage arrives, through the static listener that
 * Init adds before the first scene. Setup then names the player who was asked, or closes the
 * window if the request is already out of date. After that, the window ends through a message that
 * the trade has started or the request has ended, or through the cancel button.
 */
using Reason = TradeRequestEndedMessage.Reason;

/// <summary>Waits until another player has answered the request for a trade.</summary>
public class UI_Window_WaitingForTradeInviteResponse : UI_Window
{
    [Authored] private KxTextLabel _messageText;
    [Authored] private TamselAudioInfo _rejectedAudioInfo = new();
    [Authored] private TamselAudioInfo _acceptedAudioInfo = new();

    protected override bool HoldsInput => true;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<TradeRequestSentMessage>(static message => OpenWindow(message.trade));

    public static void OpenWindow(Trade inTrade) =>
        CoreWindowManager.OpenWindow<UI_Window_WaitingForTradeInviteResponse>(window => window.Setup(inTrade));

    public static void QueueWindow(Trade inTrade) => CoreWindowManager.QueueWindow<UI_Window_WaitingForTradeInviteResponse>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inTrade));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_WaitingForTradeInviteResponse>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<TradeStartedMessage>(_ => End(_acceptedAudioInfo));
        // A refusal and a timeout sound the same. For other reasons End gets null and closes
        // silently.
        this.Listen<TradeRequestEndedMessage>(message => End(message.reason is Reason.Rejected or Reason.Timeout ? _rejectedAudioInfo : null));
    }

    public void Setup(Trade inTrade)
    {
        // The request may have been answered or replaced while the window was loading. Closing
        // here matters because the message that would have ended the window may have passed
        // already.
        if (TradeManager.instance.OrFail().CurrentTrade != inTrade || inTrade.isStarted)
            Close();
        else
            _messageText.Text = TradeText.Of(LocalizationDefDefines.TRADE_WAITING, inTrade.targetUser);
    }

    /// <summary>
    /// Does nothing once the window is closing, so a further message can't play a second sound.
    /// </summary>
    private void End(TamselAudioInfo? sound)
    {
        if (!IsOpenOrOpening)
            return;
        sound?.Play(SceneObject);
        Close();
    }

    [Callable]
    public void BtnClicked_Cancel()
    {
        // Only this path withdraws the request; the others just close the window.
        TradeManager.instance.OrFail().CancelTradeRequest();
        Close();
    }
}
