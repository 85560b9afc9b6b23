// Games move things by fixed amounts. So they run in steps of their own, whatever the frame rate.
public partial class QuickGamesBase
{
    protected const float StepSeconds = 1 / 60f;

    /// <summary>After a long frame the game goes on a little later instead of jumping ahead.</summary>
    private const float MostSeconds = 0.1f;

    private float _left;

    /// <summary>True in the first step after the player has pressed the main button or the key for acting.</summary>
    protected bool WasTapped { get; private set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (QuickGamesState != EQuickGamesState.PLAYING)
        {
            (_left, WasTapped) = (0, false);
            return;
        }
        WasTapped |= GameKeys.Act.WasPressed || Mouse.WasPressed(MouseButton.Left);
        _left = MathF.Min(_left + Clock.DeltaTime, MostSeconds);
        while (_left >= StepSeconds && QuickGamesState == EQuickGamesState.PLAYING)
        {
            _left -= StepSeconds;
            QuickGameUpdate();
            WasTapped = false;
        }
    }

    /// <summary>One step of the play, 60 times a second.</summary>
    protected virtual void QuickGameUpdate() { }
}
