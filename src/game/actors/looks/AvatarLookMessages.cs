/// <summary>The look of another player. It belongs to no item of this one.</summary>
[RoutedMessage(XtCmd.AvatarLookGet)]
public class AvatarLookGetResponse(INetMessageReader data) : PlayerLookResponse(data)
{
    private AvatarLookItemComponent? _component;

    public AvatarLookItemComponent avatarLookItemComponent => _component ??= FieldJson.Read<AvatarLookItemComponent>(Look?.ToJsonString() ?? "{}");
}
