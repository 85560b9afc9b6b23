/// <summary>Sends requests about looks and gestures to the game server, and handles its answers.</summary>
[MessageRouteHandler]
public static class AvatarXtHandler
{
    /// <summary>The id of the creature that the player has chosen. Null once the server has answered.</summary>
    [CoreResetTarget] private static string? _chosenLook;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static _ =>
    {
        // The request or its answer was lost together with a connection.
        if (_chosenLook is { } look)
            RequestAvatarLookSwitch(look).FireAndForget();
    });

    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.AvatarLookGet)]
    public static Task<AvatarLookGetResponse?> RequestAvatarLookGet(string requestedUUID)
    {
        NetworkManager.SendServerMessage(XtCmd.AvatarLookGet, new PlayerRequest(requestedUUID));
        return ServerAnswers.Await<AvatarLookGetResponse>(answer => answer.GetTag() == requestedUUID);
    }

    [MessageSender(XtCmd.AvatarLookSwitch)]
    public static Task<AvatarLookSwitchResponse?> RequestAvatarLookSwitch(string itemId)
    {
        _chosenLook = itemId;
        NetworkManager.SendServerMessage(XtCmd.AvatarLookSwitch, new ItemsRequest(itemId));
        return ServerAnswers.Await<AvatarLookSwitchResponse>();
    }

    [MessageSender(XtCmd.AvatarLookCustomize)]
    public static Task<AvatarLookCustomizeResponse?> RequestAvatarLookCustomize(AvatarLookItemComponent inLook)
    {
        NetworkManager.SendServerMessage(XtCmd.AvatarLookCustomize,
            new LookRequest(inLook.item.Id, inLook.Name, (int)inLook.gender, inLook.info!.WriteForServer()));
        return ServerAnswers.Await<AvatarLookCustomizeResponse>();
    }

    /// <summary>Lets the creature make a gesture. It starts at once, without waiting for the server.</summary>
    [MessageSender(XtCmd.AvatarAction)]
    public static void RequestAvatarAction(AvatarActionDefComponent inAction)
    {
        var player = Avatar_Local.instance;
        if (player.Exists())
            player.SetAction(inAction.actorActionType);
        NetworkManager.SendServerMessage(XtCmd.AvatarAction, new AvatarActionRequest(inAction.defID, player.OrNull()?.GetLocation()?.defID));
    }

    [MessageRoute(XtCmd.AvatarLookSwitch)]
    public static void HandleAvatarLookSwitch(AvatarLookSwitchResponse response)
    {
        // The player may have chosen another one since.
        if (!response.Success || response.ItemId == _chosenLook)
            _chosenLook = null;
        if (UserManager.Me is { } me && me.Inventory.GetById(response.ItemId)?.GetComponent<AvatarLookItemComponent>() is { } look)
        {
            me.ActiveAvatarLookItem = look;
            // After a lost connection, the login has set the look already, but the creature in the world still has the old one.
            if (Avatar_Local.instance is var player && player.Exists())
                player.SetNewInfo(me.ActiveAvatarAppearance);
        }
        CoreMessageManager.SendMessage(response);
    }
}
