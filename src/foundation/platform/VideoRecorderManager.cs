/// <summary>For recording videos. Not built yet.</summary>
public class VideoRecorderManager : SingletonManagerBase<VideoRecorderManager>
{
    /// <summary>Called when the cursor's picture changes, so that a recording can show it.</summary>
    public void SyncCursorTexture(Texture? texture) { }
}
