/// <summary>What the keeper of a table says about a game, and what one can win.</summary>
public class TableTexts : BehaviourBase
{
    [ChartDef("Localization")] public string gameName = "";

    /// <summary>The game in two sentences.</summary>
    [ChartDef("Localization")] public string rules = "";

    /// <summary>What the player may choose before each game, with the question for it. Empty if there is nothing to choose.</summary>
    [ChartDef("Localization")] public string wagerQuestion = "";
    [ChartDef("Localization")] public List<string> wagers = [];

    /// <summary>What the keeper says when the player has won, and when not.</summary>
    [ChartDef("Localization")] public List<string> aboutWins = [];
    [ChartDef("Localization")] public List<string> aboutLosses = [];

    /// <summary>The name under which the server knows the game: one of the <see cref="TableGames"/>.</summary>
    public string prizeName = "";

    /// <summary>The tier of a win for each wager: 1 for bronze, 2 for silver, 3 for gold. Empty if all wins are equal.</summary>
    public List<int> tiers = [];

    public int TierOf(int wager) => wager < tiers.Count ? tiers[wager] : 1;
}
