/// <summary>On a window that hides the world: the world is not drawn while it is open.</summary>
public class DisableGameCamera : BehaviourBase;

/// <summary>Asks to stop drawing the world, or takes one such request back.</summary>
public class DisableGameCameraMessage(bool isEnabled) : Message
{
    /// <summary>False asks, true takes back.</summary>
    public readonly bool IsEnabled = isEnabled;
}
