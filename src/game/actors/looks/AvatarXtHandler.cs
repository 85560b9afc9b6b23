/// <summary>Looks and gestures of players.</summary>
[MessageRouteHandler]
public static class AvatarXtHandler
{
    private const int Timeout = 10000;

    /// <returns>None if no answer came in time.</returns>
    [MessageSender(XtCmd.AvatarLookGet)]
    public static Task<AvatarLookGetResponse?> RequestAvatarLookGet(string requestedUUID)
    {
        NetworkManager.SendServerMessage(NetworkManager.CreateOutgoingMessage(XtCmd.AvatarLookGet).WriteString(requestedUUID));
        return CoreMessageManager.AwaitMessage<AvatarLookGetResponse>(Timeout);
    }

    [MessageSender(XtCmd.AvatarLookSwitch)]
    public static Task<AvatarLookSwitchResponse?> RequestAvatarLookSwitch(string itemId)
    {
        NetworkManager.SendServerMessage(NetworkManager.CreateOutgoingMessage(XtCmd.AvatarLookSwitch).WriteString(itemId));
        return CoreMessageManager.AwaitMessage<AvatarLookSwitchResponse>(Timeout);
    }

    [MessageSender(XtCmd.AvatarLookCustomize)]
    public static Task<AvatarLookCustomizeResponse?> RequestAvatarLookCustomize(AvatarLookItemComponent inLook)
    {
        var request = NetworkManager.CreateOutgoingMessage(XtCmd.AvatarLookCustomize)
            .WriteString(inLook.item.Id).WriteString(inLook.Name).WriteInt((int)inLook.gender).WriteString(FieldJson.Write(inLook.info!));
        request.Compress = true;
        NetworkManager.SendServerMessage(request);
        return CoreMessageManager.AwaitMessage<AvatarLookCustomizeResponse>(Timeout);
    }

    /// <summary>The player's own creature begins at once.</summary>
    [MessageSender(XtCmd.AvatarAction)]
    public static void RequestAvatarAction(AvatarActionDefComponent inAction)
    {
        var player = Avatar_Local.instance;
        if (player.Exists())
            player.SetAction(inAction.actorActionType);
        var request = NetworkManager.CreateOutgoingMessage(XtCmd.AvatarAction).WriteDefId(inAction.defID);
        if (player.OrNull()?.GetLocation() is { } location)
            request.WriteDefId(location.defID);
        NetworkManager.SendServerMessage(request);
    }

    [MessageRoute(XtCmd.AvatarLookSwitch)]
    public static void HandleAvatarLookSwitch(AvatarLookSwitchResponse response)
    {
        if (UserManager.Me is { } me && me.Inventory.GetById(response.ItemId)?.GetComponent<AvatarLookItemComponent>() is { } look && look != me.ActiveAvatarLookItem)
        {
            me.ActiveAvatarLookItem = look;
            if (Avatar_Local.instance is var player && player.Exists())
                player.SetNewInfo(me.ActiveAvatarAppearance);
        }
        CoreMessageManager.SendMessage(response);
    }
}
