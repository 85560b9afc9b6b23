/// <summary>The kind of definition for a small game. It is a level of its own.</summary>
[ChartTemplate("Casual Game", "", "Level")]
public class CasualGameTemplate : LevelTemplate
{
    public MinigameRewardDefComponent? minigameRewardDefComponent;
    public MinigameDefComponent? minigameDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public ClassNameDefComponent? classNameDefComponent;
}
