/// <summary>Sent when the player can use an interactable, and when they no longer can.</summary>
public class InteractableItemInRangeMessage : Message
{
    public bool IsInRange { get; private init; }
    public required Interactable Target { get; init; }

    public static InteractableItemInRangeMessage Create(bool isInRange, Interactable target) => new() { IsInRange = isInRange, Target = target };
}

/// <summary>Sent when the player's creature starts or ends an interaction.</summary>
public class InteractablePointMessage(Interactable? interactablePoint, Avatar_Local? localAvatar, bool doInteract) : Message
{
    public readonly Interactable? interactablePoint = interactablePoint;
    public readonly Avatar_Local? localAvatar = localAvatar;
    public readonly bool doInteract = doInteract;
}

/// <summary>Sent when the player has harvested an item.</summary>
public class InteractableHarvestedMessage(int quantity, Vector3 worldPosition, string defId) : Message
{
    public readonly int Quantity = quantity;
    public readonly Vector3 WorldPosition = worldPosition;
    public readonly string DefId = defId;
}

/// <summary>Sent when an interactable disappears after its use, for good or for a while.</summary>
public class InteractableUsedUpMessage(Interactable used) : Message
{
    public readonly Interactable Used = used;
}

/// <summary>Sent when the interact key would use another interactable than before.</summary>
public class PrimaryInteractableUpdatedMessage(Interactable? prevInteractable, Interactable? currentInteractable) : Message
{
    public readonly Interactable? PrevInteractable = prevInteractable;
    public readonly Interactable? CurrentInteractable = currentInteractable;
}

/// <summary>Sent when the action of the interact key without an interactable has changed.</summary>
public class FallbackInteractionChangedMessage(FallbackInteraction? fallbackInteraction) : Message
{
    public readonly FallbackInteraction? FallbackInteraction = fallbackInteraction;
}

/// <summary>Sent when the server says that an interaction of the player has started, was cancelled or is finished.</summary>
public class InteractableInteractedMessage(Interactable.EInteractableMessage interactableMessage) : Message
{
    public readonly Interactable.EInteractableMessage InteractableMessage = interactableMessage;
}
