public enum EInteractableType { NONE = 0, DIG = 1, DIVE = 2, CUT = 3, NET = 4, BASH = 5 }

/// <summary>Something in the world that the player's creature can act on.</summary>
public partial class Interactable : ManagedBehaviour
{
    /// <summary>How far an interaction has come.</summary>
    public enum EInteractableMessage { Start = 0, Cancel = 1, Finish = 2 }

    public EInteractableType interactableType;
}

/// <summary>The player's creature has come to something that it can act on, or acts on it.</summary>
public partial class InteractablePointMessage(Interactable? interactablePoint, Avatar_Local? localAvatar, bool doInteract) : Message
{
    public readonly Interactable? interactablePoint = interactablePoint;
    public readonly Avatar_Local? localAvatar = localAvatar;
    public readonly bool doInteract = doInteract;
}
