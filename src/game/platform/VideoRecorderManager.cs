/// <summary>Records videos.</summary>
public partial class VideoRecorderManager : SingletonManagerBase<VideoRecorderManager>;
