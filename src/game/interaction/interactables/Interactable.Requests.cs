// Requests of the player. For interactables of the server, the client waits for the answer. Others react at once.
public partial class Interactable
{
    private const int FramesUntilConfirmed = 3;
    private const float GlideDelay = 0.25f;
    private const string PlayerTag = "Player";

    /// <summary>Set after the client has told the server that the player has started.</summary>
    [Runtime] public bool interacting;

    /// <summary>The player keeps standing here during the interaction.</summary>
    public bool isSocialExpanseDigSpot;

    public virtual void RequestInteraction(EInteractableMessage inMessage)
    {
        if (InteractionManager.instance.OrNull() is not { } manager)
            return;
        if (!networkedObjectInfo.Exists())
            DoAtOnce(manager, inMessage);
        else if (networkedObjectInfo.uuid.Length > 0)
            AskServer(manager, networkedObjectInfo, inMessage);
    }

    private void DoAtOnce(InteractionManager manager, EInteractableMessage message)
    {
        if (message == EInteractableMessage.Start)
            manager.CurrentInteractable = this;
        manager.OnInteracted(this, message, InteractableState.Active);
        switch (message)
        {
            case EInteractableMessage.Start: OnInteractionStart(); break;
            case EInteractableMessage.Cancel: OnInteractionCancel(); break;
            case EInteractableMessage.Finish: Interact(); break;
        }
    }

    private void AskServer(InteractionManager manager, NetworkedObjectInfo info, EInteractableMessage message)
    {
        if (message == EInteractableMessage.Start)
        {
            if (interacting)
            {
                StartRoutine(ConfirmLater(manager));
                return;
            }
            interacting = true;
            manager.AwaitsCancel = false;
            WorldXtHandler.RequestWorldObjectInteractionStart(info.uuid);
            (manager.CurrentInteractable, manager.BegunAt) = (this, TimedRequests.Now);
            return;
        }
        interacting = false;
        // The player has begun with something else, for example in the moment in which a bolt hit this.
        if (!ReferenceEquals(manager.CurrentInteractable, this))
            return;
        if (message == EInteractableMessage.Cancel)
        {
            manager.AwaitsCancel = true;
            WorldXtHandler.RequestWorldObjectInteractionCancel(info.uuid);
            return;
        }
        manager.AwaitFinish().FireAndForget();
        WorldXtHandler.RequestWorldObjectInteractionFinish(info.uuid);
        info.UpdateState(info.State);
        PlayAudioAndFX();
        if (IsHarvestItem && this is Interaction)
            Interact();
    }

    /// <summary>Confirms the start a few frames later, if the player still holds the key.</summary>
    private IEnumerator ConfirmLater(InteractionManager manager)
    {
        for (int frame = 0; frame < FramesUntilConfirmed; frame++)
            yield return null;
        if (!TamselInputManager.InputPlayer.IsHeld(InputMapConsts.Interact))
            yield break;
        interacting = false;
        manager.OnInteracted(this, EInteractableMessage.Start, InteractableState.Active);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (isGlideCollectable && !isSnoozing && other.SceneObject.Tag == PlayerTag && GlidingManager.instance.OrNull() is { IsGlidingEnabled: true })
            InteractImmediately();
    }

    public void InteractImmediately()
    {
        if (networkedObjectInfo.OrNull()?.uuid is not { Length: > 0 } uuid)
            return;
        isSnoozing = true;
        WorldXtHandler.RequestWorldObjectInteractionStart(uuid);
        PlayAudioAndFX();
        Tweens.Call(GlideDelay, () =>
        {
            CoreMessageManager.SendMessage(InteractableItemInRangeMessage.Create(true, this));
            WorldXtHandler.RequestWorldObjectInteractionFinish(uuid);
        }, this);
    }

    /// <summary>Shows the item that the player has found here.</summary>
    public virtual void GiveToPlayer(string inDefId, int inAmount)
    {
        PickupsController.Collect(inDefId, true, inAmount);
        CoreMessageManager.SendMessage(new InteractableHarvestedMessage(1, Transform.Position + interactImageOffset, inDefId));
    }
}
