namespace World_Challenge.Parlor_Game.Roulette;

/// <summary>A pocket of the wheel.</summary>
public class RouletteTriggerController : BehaviourBase
{
    /// <summary>1 or 2.</summary>
    public int colorId;
}
