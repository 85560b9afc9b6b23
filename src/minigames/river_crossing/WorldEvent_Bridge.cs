/*
 * Turns the result of a river game into the state of a bridge: OnWorldEvent filters the message,
 * then a win starts the clip animation and the delayed effect, and a loss stops the animation and
 * hides the effect. MStart looks the animation up, and without one neither result changes
 * anything.
 */
using EQuickGamesResults = QuickGamesBase.EQuickGamesResults;

/// <summary>A bridge that rises when somebody has won the game at its river, and sinks when they lose.</summary>
public class WorldEvent_Bridge : WorldEvent
{
    /// <summary>Seconds after the bridge has begun to rise.</summary>
    public float bridgeFxDelay;
    public SceneObject? bridgeFx;

    private ClipAnimation? _animation;

    protected override void MStart()
    {
        base.MStart();
        _animation = Get<ClipAnimation>();
    }

    protected override void OnWorldEvent(WorldEventMessage inWorldEventMessage)
    {
        // The message must hold exactly these three values in this order. An id of -1 never
        // matches, even if _id is -1 too.
        if (inWorldEventMessage.m_params is not [int id and not -1, RiverCrossController game, EQuickGamesResults result]
            || id != _id || !game.Exists())
            return;
        if (result == EQuickGamesResults.WIN)
            ActivateBridge();
        else if (result == EQuickGamesResults.LOSE)
            DeactivateBridge();
    }

    public void ActivateBridge()
    {
        if (!_animation.Exists())
            return;
        _animation.Play();
        StartRoutine(PlayBridgeFx());
    }

    public void DeactivateBridge()
    {
        if (!_animation.Exists())
            return;
        _animation.Stop();
        StopBridgeFx();
    }

    public IEnumerator PlayBridgeFx()
    {
        // Hidden first, so that a repeated win shows the effect anew after the delay.
        bridgeFx.OrNull()?.SetActive(false);
        if (bridgeFxDelay > 0)
            yield return Wait.Seconds(bridgeFxDelay);
        bridgeFx.OrNull()?.SetActive(true);
    }

    public void StopBridgeFx() => bridgeFx.OrNull()?.SetActive(false);
}
