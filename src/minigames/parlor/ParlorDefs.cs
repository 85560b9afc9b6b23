/// <summary>The games at the tables of a parlor.</summary>
public enum EParlorGame { None = 0, QueensDuel = 1, FourCrows = 2, MothsAndFlames = 3, MoonPhases = 4 }

[Authored]
public class ParlorGameListEntry
{
    [ChartEnum] public EParlorGame parlorGame;
    [ChartInt] public int maxBet;
    [ChartList, ChartInt] public List<int> additionalParameters = [];
}

[ChartComponent("Parlor")]
public class ParlorDefComponent : DefComponent
{
    [ChartList] public List<ParlorGameListEntry> parlorGames = [];
}

[ChartTemplate("Parlor Game", "", "Level")]
public class ParlorGameTemplate : CasualGameTemplate
{
    public ParlorDefComponent? parlorDefComponent;
}
