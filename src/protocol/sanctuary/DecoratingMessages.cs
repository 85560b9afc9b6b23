using System.Numerics;

/// <summary>An object that the owner has taken out of the home.</summary>
public class RemoveItem(string denItemInvId) : IXtDataWriter
{
    /// <summary>The object's id in the owner's inventory.</summary>
    public string denItemInvId { get; } = denItemInvId;

    public virtual void WriteData(INetMessageWriter writer) => writer.WriteString(denItemInvId);
}

/// <summary>An object that the owner has placed, moved or switched.</summary>
public class UpdateItem(string denItemInvId) : RemoveItem(denItemInvId)
{
    /// <summary>The position relative to the surface on which the object stands.</summary>
    public Vector3 position { get; set; }

    /// <summary>The rotation in the world.</summary>
    public Quaternion rotation { get; set; } = Quaternion.Identity;

    /// <summary>The surface on which the object stands. For wallpaper and other coverings, the room.</summary>
    public int gridId { get; set; }

    /// <summary>The object on which this one stands; empty for none.</summary>
    public string parentItemId { get; set; } = "";
    public int state { get; set; }

    public static UpdateItem Read(INetMessageReader data) => new(data.ReadString())
    {
        position = data.ReadVector3(),
        rotation = data.ReadQuaternion(),
        gridId = data.ReadInt(),
        parentItemId = data.ReadString(),
        state = data.ReadInt(),
    };

    public override void WriteData(INetMessageWriter writer)
    {
        base.WriteData(writer);
        writer.WriteVector3(position).WriteQuaternion(rotation).WriteInt(gridId).WriteString(parentItemId).WriteInt(state);
    }
}

/// <summary>The owner saves all changes of the home since the last time.</summary>
public class DenStateUpdateRequest : ServerMessage
{
    /// <param name="rooms">JSON of the changed rooms; null to leave them out.</param>
    public DenStateUpdateRequest(UpdateItem[]? itemsToUpdate, RemoveItem[]? itemsToRemove, string[]? rooms) =>
        (ItemsToUpdate, ItemsToRemove, Rooms) = (itemsToUpdate ?? [], itemsToRemove ?? [], rooms);

    public DenStateUpdateRequest(INetMessageReader data) : base(data)
    {
        int updates = data.ReadInt();
        if (updates is < 0 or > SanctuaryLimits.MostChanges)
            throw new FormatException($"A home with {updates} changes at once.");
        ItemsToUpdate = [.. Enumerable.Range(0, updates).Select(_ => UpdateItem.Read(data))];
        ItemsToRemove = [.. data.ReadStringArray().Select(id => new RemoveItem(id))];
        Rooms = data.HasNext ? data.ReadStringArray() : null;
    }

    public UpdateItem[] ItemsToUpdate { get; }
    public RemoveItem[] ItemsToRemove { get; }
    public string[]? Rooms { get; }

    public override bool Compress => true;

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt(ItemsToUpdate.Length).WriteArray(ItemsToUpdate).WriteInt(ItemsToRemove.Length).WriteArray(ItemsToRemove);
        if (Rooms is null)
            return;
        fields.WriteInt(Rooms.Length);
        foreach (string room in Rooms)
            fields.WriteString(XtText.JsonToField(room));
    }
}

/// <summary>The owner has saved the home. Everybody in it receives this message. A refusal goes to the owner alone.</summary>
public class DenStateUpdateResponse : ServerMessage
{
    public DenStateUpdateResponse() { }

    public DenStateUpdateResponse(string[] addedItemIds, string[] removedItemIds) =>
        (status, AddedItemIds, RemovedItemIds) = (true, addedItemIds, removedItemIds);

    public DenStateUpdateResponse(INetMessageReader data) : base(data)
    {
        status = data.ReadBool();
        if (status)
            (AddedItemIds, RemovedItemIds) = (data.ReadStringArray(), data.ReadStringArray());
    }

    public bool status { get; }
    public string[] AddedItemIds { get; } = [];
    public string[] RemovedItemIds { get; } = [];

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteBool(status);
        if (status)
            fields.WriteInt(AddedItemIds.Length).WriteArray(AddedItemIds).WriteInt(RemovedItemIds.Length).WriteArray(RemovedItemIds);
    }
}
