/// <summary>Base of the windows in which the player chooses what to offer in a trade. They are open only while offers can change.</summary>
public abstract class OfferingWindow : UI_Window
{
    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<TradeEndedMessage>(_ => Close());
        this.Listen<TradeConfirmationInitiatedMessage>(_ => Close());
    }

    public override void OnOpen()
    {
        base.OnOpen();
        // The trade may have ended while the window was loading.
        if (TradeManager.instance.OrNull() is { CurrentTrade: not { isStarted: true, isConfirming: false } })
            Close();
    }
}
