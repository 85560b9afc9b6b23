namespace World_Challenge.Parlor_Game.Roulette;

/// <summary>Tells the game into which pockets the ball falls.</summary>
public class RouletteBallController : BehaviourBase
{
    public RouletteController? ParentController { get; set; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<RouletteTriggerController>().OrNull() is { } pocket)
            ParentController.OrNull()?.BallEnteredColor(pocket.colorId);
    }
}
