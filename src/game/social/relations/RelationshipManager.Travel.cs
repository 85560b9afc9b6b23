using Kx.Debug;
using Kx.Waiters;

// Travelling to another player.
public partial class RelationshipManager
{
    /// <summary>The player to whom this one is travelling. The value survives the reset during a change of server.</summary>
    public static string? userToJoin;

    /// <summary>A journey to a friend goes on after a change of the server, but not for the next player.</summary>
    [CoreResetTarget]
    private static void ForgetJourney()
    {
        if (NetworkManager.AutoLogin != NetworkManager.AutoLoginState.NodeHopAutoLogin)
            userToJoin = null;
    }

    [DebugButton("Go To User", "Relationships")]
    public static void GoToPlayer(string inUserUUID) => Go(inUserUUID).FireAndForget();

    /// <summary>Takes the player to somebody's home. The windows about people close on the way, so that they don't cover the arrival.</summary>
    public static async Task VisitHome(string inUserUUID)
    {
        if (!await SanctuaryXtHandler.GoToSanctuary(inUserUUID))
            return;
        CoreWindowManager.CloseWindow<UI_Window_PlayerCard>();
        CoreWindowManager.CloseWindow<UI_Window_Social>();
    }

    private static async Task Go(string uuid)
    {
        if (string.IsNullOrEmpty(uuid) || !instance.Exists())
            return;
        if (!WorldObjectManager.GetByUserUUID(uuid).Exists() && !await RoomManager.ConfirmLeaveLevel())
            return;
        userToJoin = uuid;
        if (UI_LoadingBlocker.instance.OrNull() is { } blocker)
            await blocker.BlockInputFor(() => Travel(uuid));
        else
            await Travel(uuid);
    }

    private static async Task Travel(string uuid)
    {
        CoreWindowManager.CloseWindow<UI_Window_PlayerCard>();
        CoreWindowManager.CloseWindow<UI_Window_ExpandedMinimap>();
        CoreWindowManager.CloseWindow<UI_Window_Social>();
        if (Avatar_Local.instance.OrNull() is { } leaving)
        {
            leaving.StartRoutine(leaving.TransitionDeparture(true, true, "teleport"));
            await Pause.Until(() => leaving.OrNull() is not { IsTransitionDeparting: true });
        }
        await RoomManager.UntilReturned();
        await RelationshipOnlineStatusXtHandler.RequestJumpToRoom(uuid,
            [nameof(RoomJoinSuccessMessage), nameof(RoomJoinFailedMessage), nameof(RelationshipFollowerJumpToRoomResponse)],
            [
                static joined =>
                {
                    // The answer was lost with the connection, and the player is back where they were.
                    if (((RoomJoinSuccessMessage)joined).IsReturn)
                        ShowTravelFailed();
                    userToJoin = null;
                },
                static refusal => ShowTravelFailed(((RoomJoinFailedMessage)refusal).ErrorDefId),
                static answer => OnJumpAnswer((RelationshipFollowerJumpToRoomResponse)answer),
            ]);
        await Pause.Until(static () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }
            && UI_ProgressScreen.instance.OrNull() is not { IsVisible: true });
        if (Avatar_Local.instance.OrNull() is not { } arriving)
            return;
        arriving.StartRoutine(arriving.TransitionArrival(true, true, "teleport"));
        await Pause.Until(() => arriving.OrNull() is not { IsTransitionArriving: true });
        await TellIfInGame(uuid);
    }

    /// <summary>Large games have a place of their own. Whoever follows a player there arrives at its door, and would look for them in vain.</summary>
    private static async Task TellIfInGame(string uuid)
    {
        if (WorldObjectManager.GetByUserUUID(uuid).Exists()
            || await RelationshipOnlineStatusXtHandler.RequestOnlineStatus(uuid) is not { levelDefId: { } level }
            || LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(level) is not { levelType: ELevelType.MINIGAME })
            return;
        var user = await UserManager.GetUserInfoAsync(uuid);
        NotificationManager.instance.OrNull()?.AddGameplayNotification(
            new Notification(LocalizationChartData.Format(LocalizationDefDefines.RELATION_PLAYSHERE, Markup.Literal(user?.Name)), null));
    }

    private static void OnJumpAnswer(RelationshipFollowerJumpToRoomResponse answer)
    {
        if (!answer.success)
        {
            ShowTravelFailed();
            return;
        }
        var target = WorldObjectManager.GetByUserUUID(userToJoin ?? "");
        if (answer.roomIssId != -1 && !string.IsNullOrEmpty(answer.otherNode))
        {
            // Keep userToJoin: the journey continues when the client has connected to the other server.
            RoomXtHandler.reconnectType = RoomXtHandler.ReconnectionType.User;
            NodeHopXtHandler.NodeHopGo(answer.otherNode);
            return;
        }
        userToJoin = null;
        if (answer.roomIssId == -1 && target.Exists())
            TeleportToPlayer(target);
    }

    /// <param name="reason">Id of the text that says why the room was refused.</param>
    private static void ShowTravelFailed(string? reason = null)
    {
        // Without userToJoin the journey has already ended, and this failure belongs to another change of rooms.
        if (userToJoin is not { } uuid)
            return;
        userToJoin = null;
        if (reason == LocalizationDefDefines.CONNECTION_PLACEFULL)
            UI_Window_OkPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.RELATION_NOTREACHED),
                LocalizationChartData.GetString(reason));
        else
            ShowPopupAbout(uuid, LocalizationDefDefines.RELATION_NOTREACHED, LocalizationDefDefines.RELATION_NOTREACHEDMESSAGE).FireAndForget();
    }

    /// <summary>Moves the player's creature to another player in the same room.</summary>
    public static void TeleportToPlayer(WorldObject inTarget)
    {
        Avatar_Local.instance.OrNull()?.ClearEffectsForTeleport();
        Objects.First<SimpleWeatherSystem>().OrNull()?.ClearWeatherForTeleport();
        WaitController.DoAfterFrames(3, () =>
        {
            if (Avatar_Local.instance.OrNull() is { } player && inTarget.Exists())
                player.TeleportBeside(inTarget.transform, inTarget.User?.UUID ?? inTarget.Id);
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        });
    }
}
