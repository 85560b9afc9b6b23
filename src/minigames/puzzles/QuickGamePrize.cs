/// <summary>
/// Tells the server that a game at a place in the world begins, or that the player has won it. The server pays for a win if the game has lasted
/// long enough, as often as the day's limit allows.
/// </summary>
public sealed class QuickGamePrize : ActionTask
{
    /// <summary>The definition of what players do there.</summary>
    [ChartDef("Interactable", Needs = typeof(QuickGameDefComponent))] public string game = "";
    public bool isWon;

    /// <summary>1 for bronze, 2 for silver, 3 for gold.</summary>
    public int tier = 1;

    public override string Info => isWon ? $"Prize for a won game: tier {tier}" : "A game that may bring a prize begins";

    protected override void OnExecute()
    {
        if (isWon)
            GameReport.End(game, tier, 0);
        else
            GameReport.Begin(game);
        EndAction();
    }
}
