/// <summary>The game's level manager.</summary>
public class LevelManager : CoreLevelManager;
