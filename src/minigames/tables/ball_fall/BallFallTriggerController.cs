/*
 * Carries the colour that a ball reports to the game, and sparks when one lands.
 */
namespace World_Challenge.Parlor_Game.BallFall;

/// <summary>A bin for balls.</summary>
public class BallFallTriggerController : BehaviourBase
{
    private const int Sparks = 8;

    public BallFallController.TriggerColor color;
    public ParticleEffect particles;

    /// <summary>
    /// The ball calls this itself, after its guard against counting twice.
    /// </summary>
    public void BallEntered() => particles.Emit(Sparks);
}
