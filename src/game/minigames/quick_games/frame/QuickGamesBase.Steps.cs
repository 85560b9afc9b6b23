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
        if (QuickGamesState != EQuickGamesState.PLAYING)
        {
            (_steps, WasTapped) = (default, false);
            return;
        }
        if (!_hasReportedStart)
        {
            _hasReportedStart = true;
            ReportStart();
            this.Listen<RoomJoinSuccessMessage>(message =>
            {
                if (message.IsReturn)
                    ReportStart();
            });
        }
        WasTapped |= GameKeys.Act.WasPressed || Mouse.WasPressed(MouseButton.Left);
        _steps.AddFrame();
        while (QuickGamesState == EQuickGamesState.PLAYING && _steps.Next())
        {
            QuickGameUpdate();
            WasTapped = false;
        }
    }

    private void ReportStart()
    {
        if (gameDefId.Length > 0)
            MinigameXtHandler.RequestMinigameStart(gameDefId);
    }

    /// <summary>One step of the play, 60 times a second.</summary>
    protected virtual void QuickGameUpdate() { }
}
