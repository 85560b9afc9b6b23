// Journeys to homes.
public static partial class SanctuaryXtHandler
{
    private const string Transition = "teleport";

    /// <summary>The owner of the home in which the player is, or to which they travel. It stays when the player leaves the home.</summary>
    [CoreResetTarget] public static string? sanctuaryJoinOwnerUUID;

    /// <returns>Whether the player has arrived.</returns>
    public static Task<bool> RequestJoinMySanctuary() => GoToSanctuary(UserManager.Me?.UUID ?? "");

    /// <returns>Whether the player has arrived. Also false if they were there already.</returns>
    public static async Task<bool> GoToSanctuary(string uuid)
    {
        if (RoomManager.instance.OrNull()?.CurrentLevelDef is { levelType: ELevelType.DEN } && sanctuaryJoinOwnerUUID == uuid)
        {
            ShowProblem(LocalizationDefDefines.SANCTUARY_ALREADYTHERE);
            return false;
        }
        bool hasJoined = false;
        await RequestJoinSanctuary(uuid, _ => hasJoined = true, _ => hasJoined = false);
        return hasJoined;
    }

    /// <param name="onFailed">Gets null if the player wants to stay, or the server doesn't answer.</param>
    public static async Task RequestJoinSanctuary(string ownerUUIDStr, Action<RoomJoinSuccessMessage>? onSuccess,
        Action<RoomJoinFailedMessage?>? onFailed)
    {
        if (!await RoomManager.ConfirmLeaveLevel())
        {
            onFailed?.Invoke(null);
            return;
        }
        if (UI_LoadingBlocker.instance.OrNull() is { } blocker)
            await blocker.BlockInputFor(() => Join(ownerUUIDStr, onSuccess, onFailed));
        else
            await Join(ownerUUIDStr, onSuccess, onFailed);
    }

    [MessageSender(XtCmd.SanctuaryJoin)]
    private static async Task Join(string owner, Action<RoomJoinSuccessMessage>? onSuccess, Action<RoomJoinFailedMessage?>? onFailed)
    {
        // From now on the player counts as a visitor, who can't save.
        SanctuaryController.instance.OrNull()?.SaveMySanctuaryState();
        string? former = sanctuaryJoinOwnerUUID;
        sanctuaryJoinOwnerUUID = owner;
        if (Avatar_Local.instance.OrNull() is { } leaving)
        {
            leaving.StartRoutine(leaving.TransitionDeparture(true, true, Transition));
            await Pause.Until(() => leaving.OrNull() is not { IsTransitionDeparting: true });
        }
        await RoomManager.UntilReturned();
        bool isFirstVisit = UserManager.Me is { ActiveSanctuaryLookItem: null } me && me.UUID == owner;
        NetworkManager.SendServerMessage(XtCmd.SanctuaryJoin, new SanctuaryJoinRequest(owner, isFirstVisit));
        RoomJoinSuccessMessage? joined = null;
        RoomJoinFailedMessage? refused = null;
        await CoreMessageManager.AwaitAnyMessage([nameof(RoomJoinSuccessMessage), nameof(RoomJoinFailedMessage)],
            [message => joined = (RoomJoinSuccessMessage)message, message => refused = (RoomJoinFailedMessage)message],
            RoomXtHandler.LongestWaitForJourney);
        // A return after a lost connection leads to the room in which the player was, and not into this home.
        if (joined is { IsReturn: false })
        {
            onSuccess?.Invoke(joined);
            Arrive().FireAndForget();
            return;
        }
        // Otherwise owners who are still at home would count as visitors there.
        if (sanctuaryJoinOwnerUUID == owner)
            sanctuaryJoinOwnerUUID = former;
        onFailed?.Invoke(refused);
        Return(refused).FireAndForget();
    }

    /// <summary>Joins the home in which the player is once more. Needed when the connection was lost. The answer is that of any room.</summary>
    [MessageSender(XtCmd.SanctuaryJoin)]
    public static void RequestReturn(string ownerUUID) =>
        NetworkManager.SendServerMessage(XtCmd.SanctuaryJoin, new SanctuaryJoinRequest(ownerUUID, isOwnFirstVisit: false));

    private static async Task Arrive()
    {
        await Pause.Until(static () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }
            && UI_ProgressScreen.instance.OrNull() is not { IsVisible: true });
        await ShowArrival();
    }

    private static async Task Return(RoomJoinFailedMessage? refusal)
    {
        await Pause.Until(static () => Avatar_Local.instance.OrNull() is not ({ IsTransitionDeparting: true } or { IsTransitionArriving: true }));
        await ShowArrival();
        ShowProblem(refusal?.ErrorDefId == LocalizationDefDefines.CONNECTION_PLACEFULL ? refusal.ErrorDefId
            : LocalizationDefDefines.SANCTUARY_UNREACHABLE);
    }

    private static async Task ShowArrival()
    {
        if (Avatar_Local.instance.OrNull() is not { } arriving)
            return;
        arriving.StartRoutine(arriving.TransitionArrival(true, true, Transition));
        await Pause.Until(() => arriving.OrNull() is not { IsTransitionArriving: true });
    }

    private static void ShowProblem(string textId) => UI_Window_OkPopup.OpenWindow(
        LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_UNREACHABLETITLE), LocalizationChartData.GetString(textId));
}
