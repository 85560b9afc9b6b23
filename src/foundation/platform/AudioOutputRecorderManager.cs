/// <summary>Records what is heard.</summary>
public partial class AudioOutputRecorderManager : SingletonManagerBase<AudioOutputRecorderManager>;
