/// <summary>For recording the game's sound. Not built yet.</summary>
public class AudioOutputRecorderManager : SingletonManagerBase<AudioOutputRecorderManager>;
