/// <summary>Tries the touch controls on a desktop, with the mouse as the fingers.</summary>
public static class TouchTrial
{
    public static bool IsOn
    {
        get => CorePlatformManager.TriesTouch;
        set => CorePlatformManager.TriesTouch = MouseFingers.IsOn = value;
    }
}
