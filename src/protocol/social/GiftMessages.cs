/// <summary>The player has got gifts. Their items, which say what they hold, are in the inventory already.</summary>
[RoutedMessage(XtCmd.GiftPush)]
public class GiftPushMessage : ServerMessage
{
    /// <param name="gifts">The ids of the gifts' items, and how many things each gift holds.</param>
    public GiftPushMessage(params (string Id, int Count)[] gifts) =>
        (itemIds, itemCounts) = ([.. gifts.Select(static gift => gift.Id)], [.. gifts.Select(static gift => gift.Count)]);

    public GiftPushMessage(INetMessageReader data) : base(data)
    {
        int count = data.ReadInt();
        var (ids, counts) = (new List<string>(), new List<int>());
        while (ids.Count < count && data.HasNext)
        {
            ids.Add(data.ReadString());
            counts.Add(data.ReadInt());
        }
        (itemIds, itemCounts) = ([.. ids], [.. counts]);
    }

    public int numGifts => itemIds.Length;
    public string[] itemIds { get; }
    public int[] itemCounts { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt(numGifts);
        for (int i = 0; i < numGifts; i++)
            fields.WriteString(itemIds[i]).WriteInt(itemCounts[i]);
    }
}
