/// <summary>Volumes, and where the player listens.</summary>
public partial class CoreAudioManager : CoreManagerBase<CoreAudioManager>;
