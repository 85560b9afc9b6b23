/// <summary>What the player has set.</summary>
public partial class GameSettingsManager : SingletonManagerBase<GameSettingsManager>;
