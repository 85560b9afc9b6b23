[RoutedMessage(XtCmd.ItemUncraft)]
public class ItemUncraftResponse : ServerMessage
{
    public ItemUncraftResponse(bool success, string itemId) => (Success, ItemId) = (success, itemId);

    public ItemUncraftResponse(INetMessageReader data) : base(data) => (Success, ItemId) = (data.ReadBool(), data.ReadString());

    public bool Success { get; }
    public string ItemId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(Success).WriteString(ItemId);
}
