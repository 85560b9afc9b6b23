/// <summary>Records what is heard.</summary>
public class AudioOutputRecorderManager : SingletonManagerBase<AudioOutputRecorderManager>;
