// Messages that switch input off and on. The input manager counts requests: each "disable" needs an "enable" later.

/// <summary>Switches gameplay input off or on, such as walking, interactions and shortcuts.</summary>
public class DisableGameplayActionCategoryMessage(bool requestDisable, bool excludePlayerControl = false) : Message
{
    public bool RequestDisable = requestDisable;

    /// <summary>If true, walking and looking around still work.</summary>
    public bool ExcludePlayerControl = excludePlayerControl;
}

/// <summary>Switches input for the interface off or on.</summary>
public class DisableUIActionCategoryMessage(bool requestDisable) : Message
{
    public bool RequestDisable = requestDisable;
}

/// <summary>Sets whether the player can control the creature. Not counted: the latest message wins.</summary>
public class SetControlsEnabledCommand(bool isEnabled) : Message
{
    public bool isEnabled = isEnabled;
}

/// <summary>Sent when another element of the interface is selected.</summary>
public class SelectedGameObjectChangedMesage(SceneObject? previousSelectedObject, SceneObject? currentlySelectedObject) : Message
{
    public SceneObject? previousSelectedObject = previousSelectedObject;
    public SceneObject? currentlySelectedObject = currentlySelectedObject;
}

/// <summary>Sent when a window in front of the world begins or ends to take keys and gamepads.</summary>
public class WindowTakesKeysMessage(bool takes) : Message
{
    public bool Takes = takes;
}
