// Messages about the home in which the player is.

/// <summary>A home has been loaded.</summary>
public class SanctuaryEnterMessage(bool mySanctuary) : Message
{
    public readonly bool mySanctuary = mySanctuary;
}

/// <summary>The player has left a home.</summary>
public class SanctuaryExitMessage : Message;

/// <summary>The owner has begun or ended a way of changing the home.</summary>
public class SanctuaryStateChangeMessage(SanctuaryController.EState state) : Message
{
    public readonly SanctuaryController.EState state = state;
}

/// <summary>Takes the player to another place of the home, behind a fade.</summary>
public class SanctuaryTeleportMessage(Vector3 position, Quaternion rotation) : Message
{
    public readonly Vector3 position = position;
    public readonly Quaternion rotation = rotation;
}

/// <summary>The player has gone into the house or out of it.</summary>
public class SanctuaryInteriorExteriorChange(bool isInterior) : Message
{
    public readonly bool isInterior = isInterior;
}

/// <summary>The player has entered a room, or has left one if the room is null.</summary>
public class SanctuaryIndoorRoomMessage(SanctuaryIndoorRoom? room) : Message
{
    public readonly SanctuaryIndoorRoom? room = room;
}

/// <summary>The owner has pressed the button that switches a room on or off.</summary>
public class SanctuaryRoomToggleBtnPrssed : Message;

/// <summary>The owner has changed the plan for building rooms.</summary>
public class SanctuaryBuildStateChangedMessage : Message;

/// <summary>A covering now lies on the walls, floors or ceilings of a room.</summary>
public class SanctuaryAddMessage(string itemId, int roomId, SanctuaryItemCategory category) : Message
{
    /// <summary>The covering's id in the inventory, or "-1".</summary>
    public readonly string itemId = itemId;

    /// <summary>The room, or -1 for all rooms.</summary>
    public readonly int roomId = roomId;
    public readonly SanctuaryItemCategory category = category;
}

/// <summary>A covering has been replaced by another one.</summary>
public class SanctuaryRemoveMessage(string itemId, int roomId, SanctuaryItemCategory category) : Message
{
    /// <summary>The covering's id in the inventory, or "-1".</summary>
    public readonly string itemId = itemId;

    /// <summary>The room, or -1 for all rooms.</summary>
    public readonly int roomId = roomId;
    public readonly SanctuaryItemCategory category = category;
}

/// <summary>The owner moves the camera for decorating.</summary>
public class SanctuaryPositionMessage(Vector3 mousePosition, Vector3 mouseDelta) : Message
{
    public readonly Vector3 mousePosition = mousePosition;
    public readonly Vector3 mouseDelta = mouseDelta;
}

/// <summary>The owner turns the camera for decorating.</summary>
public class SanctuaryRotationMessage(Vector3 mousePosition, Vector3 mouseDelta) : Message
{
    public readonly Vector3 mousePosition = mousePosition;
    public readonly Vector3 mouseDelta = mouseDelta;
}

/// <summary>The owner begins to move the camera.</summary>
public class SanctuaryInitialPositionMessage(Vector3 mousePosition) : Message
{
    public readonly Vector3 mousePosition = mousePosition;
}

/// <summary>The owner begins to turn the camera.</summary>
public class SanctuaryInitialRotationMessage(Vector3 mousePosition) : Message
{
    public readonly Vector3 mousePosition = mousePosition;
}

/// <summary>The camera for decorating turns.</summary>
public class SanctuaryCameraRotateMessage(Vector3 desiredRotation) : Message
{
    public readonly Vector3 desiredRotation = desiredRotation;
}
