/// <summary>What the keeper of a table says about a game.</summary>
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
}
