/// <summary>The player dyes an item.</summary>
public class ItemDyeRequest : ServerMessage
{
    /// <param name="channelIndexes">The coloured area for each dye.</param>
    /// <param name="undyedChannelIndexes">Areas that get their own colour back.</param>
    public ItemDyeRequest(string itemId, string[] dyeItemIds, int[] channelIndexes, int[] undyedChannelIndexes) =>
        (ItemId, DyeItemIds, ChannelIndexes, UndyedChannelIndexes) = (itemId, dyeItemIds, channelIndexes, undyedChannelIndexes);

    /// <summary>
    /// The fields have to be read in the order in which Write puts them, since nothing in the
    /// message names them.
    /// </summary>
    public ItemDyeRequest(INetMessageReader data) : base(data)
    {
        (ItemId, DyeItemIds) = (data.ReadString(), data.ReadStringArray());
        // No count is sent for the channels; one number is read per dye. The spread runs at once,
        // so these reads are done before the undyed areas are read.
        ChannelIndexes = [.. DyeItemIds.Select(_ => data.ReadInt())];
        UndyedChannelIndexes = data.ReadIntArray();
    }

    public string ItemId { get; }
    public string[] DyeItemIds { get; }
    public int[] ChannelIndexes { get; }
    public int[] UndyedChannelIndexes { get; }

    /// <summary>
    /// ChannelIndexes must be as long as DyeItemIds, or the reader takes the wrong fields for what
    /// follows. Item 7 with dyes 8 and 9 on areas 0 and 2, and area 1 undyed, gives 7, 2, 8, 9, 0,
    /// 2, 1, 1.
    /// </summary>
    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId)
        .WriteInt(DyeItemIds.Length).WriteArray(DyeItemIds).WriteArray(ChannelIndexes)
        .WriteInt(UndyedChannelIndexes.Length).WriteArray(UndyedChannelIndexes);
}

/// <summary>Whether an item has been dyed. The tag is the item's id.</summary>
[RoutedMessage(XtCmd.ItemUseDye)]
public class ItemDyeResponse : ServerMessage, ITaggedMessage
{
    public ItemDyeResponse(bool success, string itemId) => (Success, ItemId) = (success, itemId);

    public ItemDyeResponse(INetMessageReader data) : base(data) => (Success, ItemId) = (data.ReadBool(), data.ReadString());

    public bool Success { get; }
    public string ItemId { get; }

    /// <summary>
    /// The id is sent on failure too, so a refusal has a tag as well.
    /// </summary>
    public string GetTag() => ItemId;

    public override void Write(INetMessageWriter fields) => fields.WriteBool(Success).WriteString(ItemId);
}
