// Games move things by fixed amounts. So they run in steps of their own, whatever the frame rate.
public partial class QuickGamesBase
{
    private GameSteps _steps;
    private bool _hasReportedStart;

    /// <summary>True in the first step after the player has pressed the main button or the key for acting.</summary>
    protected bool WasTapped { get; private set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        // Nobody can play behind a message, such as one from the server's owner.
        _time.Set(CoreWindowManager.IsPopupInFront && QuickGamesState != EQuickGamesState.RESULTS);
        if (QuickGamesState != EQuickGamesState.PLAYING)
        {
            (_steps, WasTapped) = (default, false);
            return;
        }
        ReportStart();
        // Players who press the close button don't play.
        bool isOnButton = Pointers.Find(PointerEvent.MouseId)?.Pressed.Exists() ?? false;
        foreach (var touch in Touches.All)
            isOnButton |= Pointers.Find(touch.Finger)?.Pressed.Exists() ?? false;
        WasTapped |= GameKeys.Act.WasPressed || GameKeys.WasMousePressed && !isOnButton;
        _steps.AddFrame();
        while (QuickGamesState == EQuickGamesState.PLAYING && _steps.Next())
        {
            QuickGameUpdate();
            WasTapped = false;
        }
    }

    /// <summary>Tells the server that the player has begun, because it gives no prize for games that were won too soon.</summary>
    internal void ReportStart()
    {
        if (_hasReportedStart || gameDefId.Length == 0)
            return;
        _hasReportedStart = true;
        MinigameXtHandler.RequestMinigameStart(gameDefId);
        this.Listen<RoomJoinSuccessMessage>(message =>
        {
            // A game that is over reports its start together with the win.
            if (message.IsReturn && QuickGamesState != EQuickGamesState.RESULTS)
                MinigameXtHandler.RequestMinigameStart(gameDefId);
        });
    }

    /// <summary>One step of the play, 60 times a second.</summary>
    protected virtual void QuickGameUpdate() { }
}
