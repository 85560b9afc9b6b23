using System.Numerics;

/// <summary>Limits of homes that client and server must know.</summary>
public static class SanctuaryLimits
{
    /// <summary>The server cuts longer names of rooms and looks.</summary>
    public const int LongestName = 24;

    /// <summary>The most changes that the client can save at once.</summary>
    public const int MostChanges = 1500;

    /// <summary>The most characters of one saving. A record of a placed object has about 200.</summary>
    public const int LongestUpdate = 500_000;

    /// <summary>The numbers of a room's surfaces begin at this number, times 1 for the first room, times 2 for the second, and so on.</summary>
    public const int SurfacesPerRoom = 1000;

    /// <summary>How far from the middle things can stand: in rooms, in enlarged rooms, and in the garden.</summary>
    public const float RoomReach = 5.5f, LargeRoomReach = 7.5f, GardenReach = 23;

    /// <summary>The greatest height at which players can place things, in metres.</summary>
    public const float RoomHeight = 4.5f, GardenHeight = 15;

    /// <summary>The ground around the house, which belongs to no room.</summary>
    public const int Garden = -1;

    /// <summary>The index of the room to which a surface belongs.</summary>
    public static int RoomOfSurface(int surface) => surface < SurfacesPerRoom ? Garden : surface / SurfacesPerRoom - 1;
}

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

/// <summary>The player wants to go to a home. The answer is a <see cref="RoomJoinMessage"/>.</summary>
public class SanctuaryJoinRequest : ServerMessage
{
    public SanctuaryJoinRequest(string ownerUUID, bool isOwnFirstVisit) => (OwnerUUID, IsOwnFirstVisit) = (ownerUUID, isOwnFirstVisit);

    public SanctuaryJoinRequest(INetMessageReader data) : base(data) => (OwnerUUID, IsOwnFirstVisit) = (data.ReadString(), data.ReadBool());

    public string OwnerUUID { get; }

    /// <summary>The client knows no look of the player's own home yet.</summary>
    public bool IsOwnFirstVisit { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(OwnerUUID).WriteInt(IsOwnFirstVisit ? 1 : 0);
}

[RoutedMessage(XtCmd.SanctuaryJoin)]
public class SanctuaryJoinResponse(INetMessageReader data) : ServerMessage(data);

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

/// <summary>The owner lets a worker build a room or enlarge one, or switches rooms on and off.</summary>
public class SanctuaryUpgradeStartRequest : ServerMessage
{
    public SanctuaryUpgradeStartRequest(int stage, int[] enlargedAreas) => (Stage, EnlargedAreas) = (stage, enlargedAreas);

    public SanctuaryUpgradeStartRequest(INetMessageReader data) : base(data) => (Stage, EnlargedAreas) = (data.ReadInt(), data.ReadIntArray());

    /// <summary>The last room that the house shall have.</summary>
    public int Stage { get; }

    /// <summary>1 for each room that shall be large, else 0.</summary>
    public int[] EnlargedAreas { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt(Stage).WriteInt(EnlargedAreas.Length).WriteArray(EnlargedAreas);
}

/// <summary>Names an item of the player's home, or the definition of a new one.</summary>
public class SanctuaryItemRequest : ServerMessage
{
    public SanctuaryItemRequest(string id) => Id = id;

    public SanctuaryItemRequest(INetMessageReader data) : base(data) => Id = data.ReadString();

    public string Id { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Id);
}

/// <summary>The owner saves the home as it is now into a slot for looks.</summary>
public class SanctuaryLookSaveRequest : ServerMessage
{
    public SanctuaryLookSaveRequest(string itemId, string? name) => (ItemId, Name) = (itemId, name ?? "");

    public SanctuaryLookSaveRequest(INetMessageReader data) : base(data) =>
        (ItemId, Name) = (data.ReadString(), XtText.FromField(data.ReadString()));

    public string ItemId { get; }
    public string Name { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId).WriteString(Name);
}

/// <summary>Tells whether the server has done something for the owner of a home.</summary>
public abstract class SanctuaryStatusMessage : ServerMessage
{
    protected SanctuaryStatusMessage(bool isDone) => status = isDone;

    protected SanctuaryStatusMessage(INetMessageReader data) : base(data) => status = data.ReadBool();

    public bool status { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(status);
}

/// <summary>Whether the work has begun.</summary>
public class HandleSanctuaryUpgradeStart : SanctuaryStatusMessage
{
    public HandleSanctuaryUpgradeStart(bool isDone) : base(isDone) { }

    public HandleSanctuaryUpgradeStart(INetMessageReader data) : base(data) { }
}

/// <summary>Whether the finished work is now part of the house.</summary>
public class HandleSanctuaryUpgradeComplete : SanctuaryStatusMessage
{
    public HandleSanctuaryUpgradeComplete(bool isDone) : base(isDone) { }

    public HandleSanctuaryUpgradeComplete(INetMessageReader data) : base(data) { }
}

/// <summary>Whether the player has got a new home.</summary>
[RoutedMessage(XtCmd.SanctuaryPurchase)]
public class SanctuaryPurchaseResponse : SanctuaryStatusMessage
{
    public SanctuaryPurchaseResponse(bool isDone) : base(isDone) { }

    public SanctuaryPurchaseResponse(INetMessageReader data) : base(data) { }

    public bool Success => status;
}

/// <summary>The look that the player's home has now.</summary>
public class SanctuarySwitchResponse : ServerMessage
{
    /// <param name="itemId">Null if the server refuses.</param>
    public SanctuarySwitchResponse(string? itemId) => (Success, ItemId) = (itemId is not null, itemId ?? "");

    public SanctuarySwitchResponse(INetMessageReader data) : base(data)
    {
        Success = data.ReadBool();
        ItemId = Success ? data.ReadString() : "";
    }

    public bool Success { get; }
    public string ItemId { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteBool(Success);
        if (Success)
            fields.WriteString(ItemId);
    }
}

[RoutedMessage(XtCmd.SanctuaryLookSave)]
public class SanctuaryLookSaveResponse : LookResponse
{
    public SanctuaryLookSaveResponse(string itemId) : base(itemId) { }

    public SanctuaryLookSaveResponse(INetMessageReader data) : base(data) { }
}

[RoutedMessage(XtCmd.SanctuaryLookLoad)]
public class SanctuaryLookLoadResponse : LookResponse
{
    public SanctuaryLookLoadResponse(string itemId) : base(itemId) { }

    public SanctuaryLookLoadResponse(INetMessageReader data) : base(data) { }
}
