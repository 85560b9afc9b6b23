public enum EInteractableType { NONE = 0, DIG = 1, DIVE = 2, CUT = 3, NET = 4, BASH = 5 }

/// <summary>Something in the world that the player's creature can act on.</summary>
public partial class Interactable : ManagedBehaviour
{
    /// <summary>How far an interaction has come.</summary>
    public enum EInteractableMessage { Start = 0, Cancel = 1, Finish = 2 }

    /// <summary>What is found there.</summary>
    public enum EItemType
    {
        None = 0,
        Enigma = 1,
        SocialExpanseLockpick = 2,
        SocialExpanseChest = 3,
        Inspiration = 4,
        RockFlip = 5,
        DigSpot = 6,
        SocialExpanseBronzeChest = 7,
        SocialExpanseSilverChest = 8,
        SocialExpanseGoldChest = 9,
        DailyQuest = 10,
    }

    public EInteractableType interactableType;

    /// <summary>It has been used and will be there again.</summary>
    [Runtime] public bool isSnoozing;

    /// <summary>It has been used: it vanishes, for a time or for good.</summary>
    public IEnumerator FinalizeInteractablePoint(bool shouldDestroy)
    {
        if (shouldDestroy)
            SceneObject.Destroy();
        else
            SceneObject.SetActive(false);
        yield break;
    }

    public void Respawn()
    {
        isSnoozing = false;
        SceneObject.SetActive(true);
    }
}

/// <summary>The player's creature has come to something that it can act on, or acts on it.</summary>
public partial class InteractablePointMessage(Interactable? interactablePoint, Avatar_Local? localAvatar, bool doInteract) : Message
{
    public readonly Interactable? interactablePoint = interactablePoint;
    public readonly Avatar_Local? localAvatar = localAvatar;
    public readonly bool doInteract = doInteract;
}
