/// <summary>Something begins or ends to offer itself to the player.</summary>
public class InteractableItemInRangeMessage : Message
{
    public bool IsInRange { get; private init; }
    public required Interactable Target { get; init; }

    public static InteractableItemInRangeMessage Create(bool isInRange, Interactable target) => new() { IsInRange = isInRange, Target = target };
}

/// <summary>The player's creature begins to act on something, or ends.</summary>
public class InteractablePointMessage(Interactable? interactablePoint, Avatar_Local? localAvatar, bool doInteract) : Message
{
    public readonly Interactable? interactablePoint = interactablePoint;
    public readonly Avatar_Local? localAvatar = localAvatar;
    public readonly bool doInteract = doInteract;
}

/// <summary>The player has got something out of the world.</summary>
public class InteractableHarvestedMessage(int quantity, Vector3 worldPosition, string defId) : Message
{
    public readonly int Quantity = quantity;
    public readonly Vector3 WorldPosition = worldPosition;
    public readonly string DefId = defId;
}

/// <summary>Something else is now what the player would act on.</summary>
public class PrimaryInteractableUpdatedMessage(Interactable? prevInteractable, Interactable? currentInteractable) : Message
{
    public readonly Interactable? PrevInteractable = prevInteractable;
    public readonly Interactable? CurrentInteractable = currentInteractable;
}

/// <summary>What the interact key does while nothing is near has changed.</summary>
public class FallbackInteractionChangedMessage(FallbackInteraction? fallbackInteraction) : Message
{
    public readonly FallbackInteraction? FallbackInteraction = fallbackInteraction;
}

/// <summary>What the player does has begun, was given up or is done: the server says so.</summary>
public class InteractableInteractedMessage(Interactable.EInteractableMessage interactableMessage) : Message
{
    public readonly Interactable.EInteractableMessage InteractableMessage = interactableMessage;
}
