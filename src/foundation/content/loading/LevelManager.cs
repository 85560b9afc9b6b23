/// <summary>The game's level manager.</summary>
[NotYetUsed("The code names its base class CoreLevelManager.")]
public class LevelManager : CoreLevelManager;
