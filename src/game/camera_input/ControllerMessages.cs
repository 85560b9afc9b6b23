/// <summary>Something about a device that steers actions.</summary>
public abstract class ControllerStatusMessage(string name, int controllerId, ControllerKind controllerType) : Message
{
    public readonly string name = name;

    /// <summary>Unique among the devices of its kind.</summary>
    public readonly int controllerId = controllerId;
    public readonly ControllerKind controllerType = controllerType;
}

public class ControllerConnectedMessage(string name, int controllerId, ControllerKind controllerType) : ControllerStatusMessage(name, controllerId, controllerType);

public class ControllerDisconnectedMessage(string name, int controllerId, ControllerKind controllerType) : ControllerStatusMessage(name, controllerId, controllerType);

/// <summary>It is still there, but not for long.</summary>
public class ControllerPreDisconnectedMessage(string name, int controllerId, ControllerKind controllerType) : ControllerStatusMessage(name, controllerId, controllerType);
