/// <summary>What the player can act on.</summary>
public partial class InteractionManager : SingletonManagerBase<InteractionManager>
{
    /// <summary>Off while something else has the player's attention.</summary>
    [Runtime] public bool CanInteract = true;

    /// <summary>Somebody in the room has begun, given up or ended to act on something.</summary>
    public void OnInteracted(Interactable? inInteractable, Interactable.EInteractableMessage inMessage, InteractableState inState, string? inUserUUID = null)
    {
        if (!inInteractable.Exists() || inMessage != Interactable.EInteractableMessage.Finish || inState == InteractableState.Active)
            return;
        inInteractable.isSnoozing = inState == InteractableState.Snooze;
        GCR.instance.OrNull()?.StartRoutine(inInteractable.FinalizeInteractablePoint(inState == InteractableState.Inactive));
    }
}
