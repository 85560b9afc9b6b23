/// <summary>The look of another player. It is not an item in this player's inventory.</summary>
[RoutedMessage(XtCmd.AvatarLookGet)]
public class AvatarLookGetResponse(INetMessageReader data) : PlayerLookResponse(data)
{
    private AvatarLookItemComponent? _component;

    public AvatarLookItemComponent avatarLookItemComponent => _component ??= FieldJson.Read<AvatarLookItemComponent>(Look?.ToJsonString() ?? "{}");
}

/// <summary>The server has kept a look without some of its decals, because there were too many.</summary>
public class DecalsLeftOutMessage : Message;
