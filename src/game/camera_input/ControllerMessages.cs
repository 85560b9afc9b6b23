/// <summary>Base of messages about a keyboard, gamepad or other controller.</summary>
public abstract class ControllerStatusMessage(string name, int controllerId, ControllerKind controllerType) : Message
{
    public readonly string name = name;

    /// <summary>Unique among the controllers of the same kind.</summary>
    public readonly int controllerId = controllerId;
    public readonly ControllerKind controllerType = controllerType;
}

public class ControllerConnectedMessage(string name, int controllerId, ControllerKind controllerType)
    : ControllerStatusMessage(name, controllerId, controllerType);

public class ControllerDisconnectedMessage(string name, int controllerId, ControllerKind controllerType)
    : ControllerStatusMessage(name, controllerId, controllerType);

/// <summary>Sent just before a controller is disconnected. It still works when listeners get this message.</summary>
public class ControllerPreDisconnectedMessage(string name, int controllerId, ControllerKind controllerType)
    : ControllerStatusMessage(name, controllerId, controllerType);
