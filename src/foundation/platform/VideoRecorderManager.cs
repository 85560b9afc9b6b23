/// <summary>Records videos.</summary>
public class VideoRecorderManager : SingletonManagerBase<VideoRecorderManager>
{
    /// <summary>The cursor looks different now: a recording shows it too.</summary>
    public void SyncCursorTexture(Texture? texture) { }
}
