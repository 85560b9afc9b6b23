/// <summary>Sends requests about homes to the game server, and handles its answers.</summary>
[MessageRouteHandler]
public static partial class SanctuaryXtHandler
{
    /// <summary>Saves changes of the player's home.</summary>
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.SanctuaryStateUpdate)]
    public static Task<DenStateUpdateResponse?> RequestUpdateDenState(UpdateItem[]? itemsToUpdate, RemoveItem[]? itemsToRemove,
        List<RoomData>? roomData)
    {
        // Each room is written to JSON by itself, so the request carries an array of texts, one
        // for each room. If roomData is null, the whole chain gives null and not an empty array.
        NetworkManager.SendServerMessage(XtCmd.SanctuaryStateUpdate, new DenStateUpdateRequest(itemsToUpdate, itemsToRemove,
            roomData?.Select(static room => FieldJson.Write(room)).ToArray()));
        // Listeners in the game hear of the request before any answer is awaited. The message
        // names the items but not the rooms.
        CoreMessageManager.SendMessage(new DenStateUpdateRequestedMessage(itemsToUpdate, itemsToRemove));
        // The answer is picked by its type alone, so each kind of request needs a response class
        // of its own.
        return ServerAnswers.Await<DenStateUpdateResponse>();
    }

    /// <summary>
    /// Changes nothing itself. The answer goes on as a message, and SanctuaryController listens for
    /// that type to bring the home up to date.
    /// </summary>
    [MessageRoute(XtCmd.SanctuaryStateUpdate)]
    public static void HandleSanctuaryStateUpdateRequest(DenStateUpdateResponse response) => CoreMessageManager.SendMessage(response);

    /// <summary>Lets a worker begin, or switches rooms on and off.</summary>
    /// <param name="stage">The last room that the house shall have.</param>
    /// <param name="enlargedAreaIndexes">For each room 1 if it shall be large, else 0.</param>
    [MessageSender(XtCmd.SanctuaryUpgradeStart)]
    public static void RequestSanctuaryUpgradeStart(int stage, List<int> enlargedAreaIndexes,
        Action<SanctuaryUpgradeStartSuccessMessage>? onSuccess = null, Action<SanctuaryUpgradeStartFailedMessage>? onFailed = null,
        Action? onUnanswered = null)
    {
        // The spread copies the list, so a caller who changes it afterwards doesn't change the
        // request. Stage 2 with [0, 1, 0] asks for rooms 0 to 2, with room 1 large.
        NetworkManager.SendServerMessage(XtCmd.SanctuaryUpgradeStart, new SanctuaryUpgradeStartRequest(stage, [.. enlargedAreaIndexes]));
        CoreMessageManager.SendMessage(new SanctuaryUpgradeStartRequestedMessage(stage, [.. enlargedAreaIndexes]));
        // Nobody waits for this task. The method returns without a result, and callers learn the
        // outcome only through the callbacks.
        TellOfStart().FireAndForget();

        async Task TellOfStart()
        {
            switch (await ServerAnswers.Await<HandleSanctuaryUpgradeStart>())
            {
                // Null has to be caught before the default case, which would otherwise report a
                // missing answer as a refusal.
                case null: onUnanswered?.Invoke(); break;
                // The callbacks get messages of their own, which aren't sent to other listeners.
                // Those are told by OnUpgradeStart, so nobody hears of the same start twice.
                case { status: true }: onSuccess?.Invoke(new SanctuaryUpgradeStartSuccessMessage()); break;
                default: onFailed?.Invoke(new SanctuaryUpgradeStartFailedMessage()); break;
            }
        }
    }

    /// <summary>Takes over what a worker has finished.</summary>
    [MessageSender(XtCmd.SanctuaryUpgradeComplete)]
    public static void RequestSanctuaryUpgradeComplete(string vazozorId, Action<SanctuaryUpgradeCompleteSuccessMessage>? onSuccess = null,
        Action<SanctuaryUpgradeCompleteFailedMessage>? onFailed = null)
    {
        NetworkManager.SendServerMessage(XtCmd.SanctuaryUpgradeComplete, new SanctuaryItemRequest(vazozorId));
        CoreMessageManager.SendMessage(new SanctuaryUpgradeCompleteRequestedMessage(vazozorId));
        TellOfEnd().FireAndForget();

        async Task TellOfEnd()
        {
            // Without an answer neither callback runs. Callers must not take the silence for a
            // failure, and must not rely on a callback to end a wait.
            if (await ServerAnswers.Await<HandleSanctuaryUpgradeComplete>() is not { } answer)
                return;
            if (answer.status)
                onSuccess?.Invoke(new SanctuaryUpgradeCompleteSuccessMessage());
            else
                onFailed?.Invoke(new SanctuaryUpgradeCompleteFailedMessage());
        }
    }

    [MessageRoute(XtCmd.SanctuaryUpgradeStart)]
    public static void OnUpgradeStart(HandleSanctuaryUpgradeStart answer)
    {
        // The answer itself goes out first, whatever its status, and then a second message for the
        // outcome. Listeners can thus subscribe to success or failure alone and needn't look at
        // the status.
        CoreMessageManager.SendMessage(answer);
        if (answer.status)
            CoreMessageManager.SendMessage(new SanctuaryUpgradeStartSuccessMessage());
        else
            CoreMessageManager.SendMessage(new SanctuaryUpgradeStartFailedMessage());
    }

    /// <summary>
    /// Works like OnUpgradeStart: one message with the answer, then one without data that stands
    /// for the outcome.
    /// </summary>
    [MessageRoute(XtCmd.SanctuaryUpgradeComplete)]
    public static void OnUpgradeComplete(HandleSanctuaryUpgradeComplete answer)
    {
        CoreMessageManager.SendMessage(answer);
        if (answer.status)
            CoreMessageManager.SendMessage(new SanctuaryUpgradeCompleteSuccessMessage());
        else
            CoreMessageManager.SendMessage(new SanctuaryUpgradeCompleteFailedMessage());
    }

    /// <summary>Buys another home.</summary>
    /// <param name="purchaseableDefId">The definition of the home or of its house.</param>
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.SanctuaryPurchase)]
    public static Task<SanctuaryPurchaseResponse?> RequestSanctuaryPurchase(string purchaseableDefId) =>
        Request<SanctuaryPurchaseResponse>(XtCmd.SanctuaryPurchase, new SanctuaryItemRequest(purchaseableDefId));

    /// <summary>Moves the player into another of their homes.</summary>
    [MessageSender(XtCmd.SanctuarySwitch)]
    public static Task<SanctuarySwitchResponse?> RequestSanctuarySwitch(string lookId) =>
        Request<SanctuarySwitchResponse>(XtCmd.SanctuarySwitch, new SanctuaryItemRequest(lookId));

    [MessageRoute(XtCmd.SanctuarySwitch)]
    public static void OnSwitched(SanctuarySwitchResponse answer)
    {
        // After a refusal, or while no user is known, the active look stays as it was.
        if (answer.Success && UserManager.Me is { } me)
        {
            // Gives null both if the inventory lacks the item and if the item isn't a look. Either
            // way the old look stays active and the error is logged.
            if (me.Inventory.GetById(answer.ItemId)?.GetComponent<SanctuaryLookItemComponent>() is { } look)
                me.ActiveSanctuaryLookItem = look;
            else
                Dbg.LogError($"The server has chosen the home {answer.ItemId}, which the player doesn't have.");
        }
        // Sent last, so that listeners who read the active look already find the new one. It is
        // sent after a refusal too, so they have to check Success.
        CoreMessageManager.SendMessage(answer);
    }

    /// <summary>Saves the home as it is now into the item of a further look.</summary>
    [MessageSender(XtCmd.SanctuaryLookSave)]
    public static Task<SanctuaryLookSaveResponse?> RequestSanctuaryLookSave(SanctuaryLookItemComponent inLook, string? inName = null) =>
        Request<SanctuaryLookSaveResponse>(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveRequest(inLook.item.Id, inName ?? inLook.Name));

    [MessageSender(XtCmd.SanctuaryLookLoad)]
    public static Task<SanctuaryLookLoadResponse?> RequestSanctuaryLookLoad(string lookId) =>
        Request<SanctuaryLookLoadResponse>(XtCmd.SanctuaryLookLoad, new SanctuaryItemRequest(lookId));

    /// <summary>
    /// Sends first and then waits for an answer of type T. T has to be a class, so that null can
    /// stand for no answer. Requests that also announce themselves to listeners do these steps on
    /// their own, since the announcement goes in between.
    /// </summary>
    private static Task<T?> Request<T>(XtCmd command, ServerMessage request) where T : class, IMessage
    {
        NetworkManager.SendServerMessage(command, request);
        return ServerAnswers.Await<T>();
    }
}
