// Games move things by fixed amounts. So they run in steps of their own, whatever the frame rate.
public partial class QuickGamesBase
{
    private GameSteps _steps;

    /// <summary>The name of this game in the server's answers. Null until the player has begun.</summary>
    internal int? ReportedName { get; private set; }

    /// <summary>True in the first step after the player has pressed the main button or the key for acting.</summary>
    protected bool WasTapped { get; private set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        // Nobody can play behind a message, such as one from the server's owner.
        _time.Set(QuickGameRoom.InputBlocked && QuickGamesState != EQuickGamesState.RESULTS);
        if (QuickGamesState != EQuickGamesState.PLAYING)
        {
            WasTapped = false;
            if (QuickGamesState != EQuickGamesState.RESULTS)
                _steps = default;
            _steps.AddFrame();
            while (QuickGamesState == EQuickGamesState.RESULTS && _steps.Next())
                MoveOn();
            return;
        }
        ReportStart();
        WasTapped |= IsTapping();
        _steps.AddFrame();
        while (QuickGamesState == EQuickGamesState.PLAYING && _steps.Next())
        {
            QuickGameUpdate();
            WasTapped = false;
        }
    }

    /// <summary>Whether the player has pressed the main button or the key for acting since the last frame.</summary>
    protected static bool IsTapping()
    {
        // Players who press the close button don't play.
        bool isOnButton = Pointers.Find(PointerEvent.MouseId)?.Pressed.Exists() ?? false;
        foreach (var touch in Touches.All)
            isOnButton |= Pointers.Find(touch.Finger)?.Pressed.Exists() ?? false;
        return GameKeys.Act.WasPressed || GameKeys.WasMousePressed && !isOnButton;
    }

    /// <summary>Tells the server that the player has begun, because it gives no prize for games that were won too soon.</summary>
    internal void ReportStart()
    {
        if (ReportedName is null && gameDefId.Length > 0)
            ReportedName = GameReport.Begin(gameDefId);
    }

    /// <summary>One step of the play, 60 times a second.</summary>
    protected virtual void QuickGameUpdate() { }

    /// <summary>One step after the end. What flies or falls doesn't stop in the air, but it no longer counts.</summary>
    protected virtual void MoveOn() { }
}
