/// <summary>Tells when an object comes into the player's view, and when it is no longer there.</summary>
public class InMainCameraView : ManagedBehaviour
{
    public enum EState { OFFSCREEN = 0, ONSCREEN = 1 }

    [Authored] private Visual? _triggerer;
    public WiredEvent OnOnScreen = new();
    public WiredEvent OnOffScreen = new();

    /// <summary>
    /// Starting off screen means that an object already in view raises OnOnScreen at the first
    /// check, while one out of view raises nothing.
    /// </summary>
    private EState _state = EState.OFFSCREEN;

    protected override void MUpdate()
    {
        // Without a visual or a camera, the last state stays and no event is raised.
        if (!_triggerer.Exists() || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            return;
        bool isVisible = camera.Frustum.Sees(_triggerer.Bounds);
        if (isVisible == (_state == EState.ONSCREEN))
            return;
        if (isVisible)
            OnScreen();
        else
            OffScreen();
        _state = isVisible ? EState.ONSCREEN : EState.OFFSCREEN;
    }

    /// <summary>
    /// Calling this directly raises the event but leaves _state alone.
    /// </summary>
    [Callable] public void OnScreen() => OnOnScreen.Invoke();

    [Callable] public void OffScreen() => OnOffScreen.Invoke();
}
