using Kx.Debug;
using Kx.Waiters;

// The way to another player.
public partial class RelationshipManager
{
    /// <summary>The player whom this one is on the way to. It outlives the reset that a change of node goes through.</summary>
    public static string? userToJoin;

    [DebugButton("Go To User", "Relationships")]
    public static void GoToPlayer(string inUserUUID) => Go(inUserUUID).FireAndForget();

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
        CoreWindowManager.CloseWindow<UI_Window_Minimap>();
        if (Avatar_Local.instance.OrNull() is { } leaving)
        {
            leaving.StartRoutine(leaving.TransitionDeparture(true, true, "teleport"));
            await Pause.Until(() => leaving.OrNull() is not { IsTransitionDeparting: true });
        }
        await RelationshipOnlineStatusXtHandler.RequestJumpToRoom(uuid,
            [nameof(RoomJoinSuccessMessage), nameof(RoomJoinFailedMessage), nameof(RelationshipFollowerJumpToRoomResponse)],
            [
                static _ => userToJoin = null,
                static _ => TellThatNotReached(),
                static answer => OnJumpAnswer((RelationshipFollowerJumpToRoomResponse)answer),
            ]);
        await Pause.Until(static () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built } && UI_ProgressScreen.instance.OrNull() is not { IsVisible: true });
        if (Avatar_Local.instance.OrNull() is not { } arriving)
            return;
        arriving.StartRoutine(arriving.TransitionArrival(true, true, "teleport"));
        await Pause.Until(() => arriving.OrNull() is not { IsTransitionArriving: true });
    }

    private static void OnJumpAnswer(RelationshipFollowerJumpToRoomResponse answer)
    {
        if (!answer.success)
        {
            TellThatNotReached();
            return;
        }
        var target = WorldObjectManager.GetByUserUUID(userToJoin ?? "");
        if (answer.roomIssId != -1 && !string.IsNullOrEmpty(answer.otherNode))
        {
            // The new node must still know to whom.
            RoomXtHandler.reconnectType = RoomXtHandler.ReconnectionType.User;
            NodeHopXtHandler.NodeHopGo(answer.otherNode);
            return;
        }
        userToJoin = null;
        if (answer.roomIssId == -1 && target.Exists())
            TeleportToPlayer(target);
    }

    private static void TellThatNotReached()
    {
        // Somebody else's room join may come long after the way was given up.
        if (userToJoin is { } uuid)
            TellAbout(uuid, LocalizationDefDefines.RELATION_NOTREACHED, LocalizationDefDefines.RELATION_NOTREACHEDMESSAGE).FireAndForget();
        userToJoin = null;
    }

    /// <summary>To somebody in the same room.</summary>
    public static void TeleportToPlayer(WorldObject inTarget)
    {
        Objects.First<SimpleWeatherSystem>().OrNull()?.ClearWeatherForTeleport();
        WaitController.DoAfterFrames(3, () =>
        {
            if (Avatar_Local.instance.OrNull() is { } player && inTarget.Exists())
                player.Teleport(inTarget.transform.Position, inTarget.transform.Rotation, null, inTarget.Id);
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        });
    }
}
