/// <summary>Belongs on windows that cover the whole screen. While such a window is open, the world is not drawn.</summary>
public class DisableGameCamera : BehaviourBase;

/// <summary>Stops drawing the world, or takes such a request back. The world is drawn if there are no requests.</summary>
public class DisableGameCameraMessage(bool isEnabled) : Message
{
    /// <summary>False to stop drawing, true to take the request back.</summary>
    public readonly bool IsEnabled = isEnabled;
}
