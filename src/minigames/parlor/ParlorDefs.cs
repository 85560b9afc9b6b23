/// <summary>
/// Holds the parlor games on offer as a list on the game's template, each with its highest bet and
/// extra numbers.
/// </summary>
[Authored]
public class ParlorGameListEntry
{
    [ChartEnum] public ParlorManager.EParlorGame parlorGame;
    [ChartInt] public int maxBet;
    [ChartList, ChartInt] public List<int> additionalParameters = [];
}

/// <summary>The tables of a parlor. The server reads them.</summary>
[ChartComponent("Parlor")]
public class ParlorDefComponent : DefComponent
{
    [ChartList] public List<ParlorGameListEntry> parlorGames = [];
}

[ChartTemplate("Parlor Game", "", "Level")]
public class ParlorGameTemplate : CasualGameTemplate
{
    /// <summary>
    /// Null if the template has no parlor tables.
    /// </summary>
    public ParlorDefComponent? parlorDefComponent;
}
