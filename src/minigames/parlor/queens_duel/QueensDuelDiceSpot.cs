/// <summary>A place for a die on the board of Deruri Dure. Its object is a light that shows where the die in the hand may lie.</summary>
public class QueensDuelDiceSpot : BehaviourBase
{
    [Runtime] public QueensDuelDice? OccupyingDice;
}
