using System.Text.Json.Nodes;

// What the game server answers about looks and gestures. An empty id means that it refused.

[RoutedMessage(XtCmd.AvatarLookGet)]
public class AvatarLookGetResponse(INetMessageReader data) : ServerMessage(data)
{
    private readonly JsonNode? _look = data.ReadJsonCompressed();
    private AvatarLookItemComponent? _component;

    /// <summary>Of no item: it belongs to somebody else.</summary>
    public AvatarLookItemComponent avatarLookItemComponent => _component ??= FieldJson.Read<AvatarLookItemComponent>(_look?.ToJsonString() ?? "{}");
}

[RoutedMessage(XtCmd.AvatarAction)]
public class AvatarActionResponse(INetMessageReader data) : ServerMessage(data)
{
    public readonly string actionDefId = data.ReadDefId();
    public bool Success => actionDefId.Length > 0;
}

public class AvatarLookSwitchResponse(INetMessageReader data) : ServerMessage(data)
{
    public readonly string ItemId = data.ReadString();
    public bool Success => ItemId.Length > 0;
}

[RoutedMessage(XtCmd.AvatarLookCustomize)]
public class AvatarLookCustomizeResponse(INetMessageReader data) : ServerMessage(data)
{
    public readonly string ItemId = data.ReadString();
    public bool Success => ItemId.Length > 0;
}
