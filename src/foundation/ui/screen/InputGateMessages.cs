// How features switch input off and on. Whoever asks to disable must release too: the input manager counts.

/// <summary>The player shall not act in the world meanwhile.</summary>
public class DisableGameplayActionCategoryMessage(bool requestDisable, bool excludePlayerControl = false) : Message
{
    public bool RequestDisable = requestDisable;

    /// <summary>Walking and looking around go on.</summary>
    public bool ExcludePlayerControl = excludePlayerControl;
}

/// <summary>Nothing on the screen shall answer meanwhile.</summary>
public class DisableUIActionCategoryMessage(bool requestDisable) : Message
{
    public bool RequestDisable = requestDisable;
}

/// <summary>Whether the player steers the creature at all. The latest command holds; it is not counted.</summary>
public class SetControlsEnabledCommand(bool isEnabled) : Message
{
    public bool isEnabled = isEnabled;
}

/// <summary>Another element of the interface is selected.</summary>
public class SelectedGameObjectChangedMesage(SceneObject? previousSelectedObject, SceneObject? currentlySelectedObject) : Message
{
    public SceneObject? previousSelectedObject = previousSelectedObject;
    public SceneObject? currentlySelectedObject = currentlySelectedObject;
}
