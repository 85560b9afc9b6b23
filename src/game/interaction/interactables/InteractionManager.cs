using EInteractableMessage = Interactable.EInteractableMessage;

/// <summary>
/// Chooses which interactable the player can use now: the one in the middle of the view. Sends the player's requests to it, and
/// handles the answers of the server.
/// </summary>
public class InteractionManager : SingletonManagerBase<InteractionManager>
{
    private readonly List<Interactable> _currentInteractables = [];
    private readonly List<FallbackInteraction> _fallbackInteractions = [];
    private Interactable? _primaryInteractable;

    /// <summary>Counts what the player has wanted to finish.</summary>
    private int _finishes;

    /// <summary>False after an interaction until the server has answered, and while something else needs the player's attention.</summary>
    [Runtime] public bool CanInteract = true;

    /// <summary>True until the server says whether the player has finished with <see cref="CurrentInteractable"/>.</summary>
    internal bool AwaitsFinish { get; private set; }

    /// <summary>True until the server has confirmed that the player has let go of <see cref="CurrentInteractable"/>.</summary>
    internal bool AwaitsCancel { get; set; }

    /// <summary>The interactable that the player has used last.</summary>
    public Interactable? CurrentInteractable { get; set; }

    /// <summary>When the player has begun to use <see cref="CurrentInteractable"/>. See <see cref="TimedRequests"/>.</summary>
    internal long BegunAt { get; set; }

    public override void Init()
    {
        base.Init();
        this.AddDebugButtons();
        this.Listen<InteractableItemInRangeMessage>(OnInteractableItemInRange);
        this.Listen<InventoryItemAddedEvent>(OnInventoryItemAdded);
        this.Listen<RoomJoinSuccessMessage>(OnRoomJoined);
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.Interact, DoFallbackInteraction);
    }

    public override void Deinit()
    {
        base.Deinit();
        this.RemoveDebugButtons();
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.Interact, DoFallbackInteraction);
    }

    public void OnInteractableItemInRange(InteractableItemInRangeMessage message)
    {
        if (message.IsInRange == _currentInteractables.Contains(message.Target))
            return;
        if (message.IsInRange)
            _currentInteractables.Add(message.Target);
        else
            _currentInteractables.Remove(message.Target);
        UpdatePrimaryInteractable();
    }

    /// <summary>Goes on with what the player was doing when the connection was lost.</summary>
    private void OnRoomJoined(RoomJoinSuccessMessage message)
    {
        if (!message.IsReturn || CurrentInteractable.OrNull() is not { } current || !current.interacting && CanInteract && !AwaitsCancel
            || current.networkedObjectInfo.OrNull()?.uuid is not { Length: > 0 } uuid)
            return;
        // The server refuses what it believes has just begun, and the player can try again. Without any answer, they couldn't.
        if (AwaitsFinish)
            WorldXtHandler.RequestWorldObjectInteractionFinish(uuid);
        else if (AwaitsCancel)
            WorldXtHandler.RequestWorldObjectInteractionCancel(uuid);
        else
            TimedRequests.SendLate(BegunAt, () => WorldXtHandler.RequestWorldObjectInteractionStart(uuid));
    }

    public override void MUpdate()
    {
        base.MUpdate();
        UpdatePrimaryInteractable();
    }

    /// <summary>Lets the player use nothing else until the server says whether they have finished with <see cref="CurrentInteractable"/>.</summary>
    internal async Task AwaitFinish()
    {
        int finish = ++_finishes;
        (CanInteract, AwaitsFinish) = (false, true);
        await ServerAnswers.UntilSettled(() => !AwaitsFinish || finish != _finishes);
        if (!AwaitsFinish || finish != _finishes || !this.Exists())
            return;
        LogWarning($"The server hasn't said whether the player has finished with {CurrentInteractable.OrNull()?.Name}. They can try again.");
        (AwaitsFinish, CanInteract) = (false, true);
        OnInteracted(CurrentInteractable, EInteractableMessage.Cancel, InteractableState.Active);
    }

    public Interactable? PrimaryInteractable
    {
        get => _primaryInteractable.OrNull();
        private set
        {
            if (ReferenceEquals(_primaryInteractable, value))
                return;
            var previous = PrimaryInteractable;
            if (previous.OrNull() is { interacting: true } left)
            {
                RequestInteraction(EInteractableMessage.Cancel);
                left.interacting = false;
            }
            _primaryInteractable = value;
            CoreMessageManager.SendMessage(new PrimaryInteractableUpdatedMessage(previous, value));
        }
    }

    /// <summary>Takes an interactable that the player has clicked, whatever is ahead.</summary>
    internal void Choose(Interactable clicked) => PrimaryInteractable = clicked;

    public void UpdatePrimaryInteractable()
    {
        _currentInteractables.RemoveAll(static interactable => !interactable.Exists());
        if (_currentInteractables.Count == 0)
        {
            PrimaryInteractable = null;
            return;
        }
        if (!Avatar_Local.instance.Exists())
        {
            PrimaryInteractable = _currentInteractables[0].OrNull();
            return;
        }
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
        {
            LogError("PlayerCamera is NULL");
            return;
        }
        var ahead = FindAhead(camera.Transform);
        if (ahead.Exists() && PrimaryInteractable.OrNull() is { isSocialExpanseDigSpot: true, interacting: true })
            return;
        PrimaryInteractable = ahead;
    }

    /// <summary>The interactable nearest to the middle of the view. If two are equal, the one nearer to the player.</summary>
    private Interactable? FindAhead(Transform camera)
    {
        Interactable? best = null;
        float most = 0;
        foreach (var interactable in _currentInteractables)
        {
            if (!interactable.Exists())
                continue;
            float straight = Vector3.Dot(camera.Forward, (interactable.Transform.Position - camera.Position).Normalized());
            if (straight > most || straight == most && best.Exists() && interactable.distanceToPlayer < best.distanceToPlayer)
                (best, most) = (interactable, straight);
        }
        return best;
    }

    public void RequestInteraction(EInteractableMessage inMessage)
    {
        PrimaryInteractable.OrNull()?.RequestInteraction(inMessage);
        if (inMessage == EInteractableMessage.Start)
            StartInteraction();
        else
            EndInteraction();
    }

    [Callable] public void StartInteraction() => PrimaryInteractable.OrNull()?.OnInteractionStart();

    [Callable] public void EndInteraction() => PrimaryInteractable.OrNull()?.OnInteractionCancel();

    [Callable]
    public void DoInteraction(int inActionIndex)
    {
        if (PrimaryInteractable.OrNull() is not { } primary)
            return;
        var actions = primary.InteractActions();
        if (actions.Count == 0)
            LogError($"Interactable {primary} has no actions!!! Cannot interact");
        else
            actions[Math.Clamp(inActionIndex, 0, actions.Count - 1)]();
    }

    /// <summary>Called when a player in the room has started, cancelled or finished an interaction.</summary>
    /// <param name="inUserUUID">The player who has started. Null for interactables that exist only on this client.</param>
    public void OnInteracted(Interactable? inInteractable, EInteractableMessage inMessage, InteractableState inState, string? inUserUUID = null)
    {
        if (!inInteractable.Exists())
            return;
        bool isCurrent = ReferenceEquals(CurrentInteractable.OrNull(), inInteractable);
        bool isAwaited = isCurrent && AwaitsFinish;
        // This answers an earlier cancel. The player has begun again meanwhile.
        if (inMessage == EInteractableMessage.Cancel && isCurrent && inInteractable.interacting && !AwaitsCancel)
            return;
        AwaitsFinish &= inMessage == EInteractableMessage.Start || !isCurrent;
        AwaitsCancel &= !isCurrent;
        if (inMessage == EInteractableMessage.Finish)
        {
            // Players don't choose targets. One is offered only for a moment, so that its finds appear in the right place.
            if (inInteractable.isTarget && _currentInteractables.Remove(inInteractable))
                UpdatePrimaryInteractable();
            // The player was still busy, or was told by the server that nothing is left. While the answer to their own end of it was on its way,
            // they may have begun again.
            if (inState == InteractableState.Active ? inInteractable.isSnoozing : inInteractable.interacting && !isAwaited)
                TellThatOthersWereFaster(inInteractable);
            inInteractable.interacting &= inState == InteractableState.Active;
            if (inState != InteractableState.Active)
            {
                inInteractable.isSnoozing = inState == InteractableState.Snooze;
                StartRoutine(inInteractable.FinalizeInteractablePoint(inState == InteractableState.Inactive));
                // Usually, the end of the prompt lets the player use other things again. Targets have no prompt.
                CanInteract |= isCurrent && inInteractable.isTarget;
                return;
            }
            // The server has refused what the player has flown through. It is still there, so they can try again.
            inInteractable.isSnoozing &= !inInteractable.Enabled;
            CanInteract = true;
        }
        // The server has refused what the player wanted to finish.
        if (inMessage == EInteractableMessage.Cancel && isCurrent)
            CanInteract = true;
        // If another player has started, the player's own interaction doesn't change.
        if (inMessage != EInteractableMessage.Start || inUserUUID is null || inUserUUID == UserManager.Me?.UUID)
            SendInteractableInteractedMessage(inInteractable, inMessage);
    }

    private void TellThatOthersWereFaster(Interactable interactable)
    {
        interactable.interacting = false;
        if (interactable.HoldsItems && ReferenceEquals(CurrentInteractable.OrNull(), interactable))
        {
            NotificationManager.instance.OrFail().AddGameplayNotification(
                new Notification(null, null).SetMessageTextByDefId(LocalizationDefDefines.INTERACT_OTHERSFASTER));
        }
    }

    public void SendInteractableInteractedMessage(Interactable inInteractable, EInteractableMessage inMessage)
    {
        if (CurrentInteractable.Exists() && ReferenceEquals(CurrentInteractable, inInteractable))
            CoreMessageManager.SendMessage(new InteractableInteractedMessage(inMessage));
    }

    /// <summary>
    /// Items that arrive before the server has ended an interaction come from there. At other times, they are bought or given, except for those that
    /// the player flies through.
    /// </summary>
    public void OnInventoryItemAdded(InventoryItemAddedEvent inEvent)
    {
        var used = AwaitsFinish ? CurrentInteractable : PrimaryInteractable.OrNull() is { isGlideCollectable: true } caught ? caught : null;
        if (used.OrNull() is { HoldsItems: true } harvested
            && inEvent.Item is { ItemType: ItemType.Ingredient or ItemType.Currency or ItemType.Inspiration, defID: { } found })
        {
            harvested.GiveToPlayer(found, inEvent.Quantity);
        }
    }

    /// <summary>The action of the interact key without an interactable. If there are several, the oldest one counts.</summary>
    public FallbackInteraction? FallbackInteraction => _fallbackInteractions.FirstOrDefault();

    public void RegisterFallbackInteraction(FallbackInteraction inInteraction)
    {
        if (_fallbackInteractions.Contains(inInteraction))
            return;
        _fallbackInteractions.Add(inInteraction);
        CoreMessageManager.SendMessage(new FallbackInteractionChangedMessage(FallbackInteraction));
    }

    public void UnregisterFallbackInteraction(FallbackInteraction inInteraction)
    {
        if (_fallbackInteractions.Remove(inInteraction))
            CoreMessageManager.SendMessage(new FallbackInteractionChangedMessage(FallbackInteraction));
    }

    public void DoFallbackInteraction()
    {
        if (!PrimaryInteractable.Exists())
            FallbackInteraction?.action?.Invoke();
    }
}
