/// <summary>The root of the level before the world, where the player logs in.</summary>
public partial class LevelBaseLogin : CoreLevelBase;
