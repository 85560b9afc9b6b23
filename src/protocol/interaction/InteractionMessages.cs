public class WorldObjectActionMessage : WorldObjectMessage
{
    public WorldObjectActionMessage(INetMessageReader data) : base(data) => ActionDefId = data.ReadString();

    public string ActionDefId { get; }
}

/// <summary>A player begins to interact with an object.</summary>
public class WorldObjectActionStartMessage : WorldObjectMessage
{
    public WorldObjectActionStartMessage(string objectId, string userUUID) : base(objectId) => this.userUUID = userUUID;

    public WorldObjectActionStartMessage(INetMessageReader data) : base(data) => userUUID = data.ReadString();

    public string userUUID { get; }

    public override void Write(INetMessageWriter fields)
    {
        base.Write(fields);
        fields.WriteString(userUUID);
    }
}

public class WorldObjectActionCancelMessage : WorldObjectMessage
{
    public WorldObjectActionCancelMessage(string objectId) : base(objectId) { }

    public WorldObjectActionCancelMessage(INetMessageReader data) : base(data) { }
}

/// <summary>A player has finished interacting with an object.</summary>
public class WorldObjectActionFinishMessage : WorldObjectMessage
{
    // Kinds of objects that can be used up, as scenes number them.
    private const int Treasure = 13, HarvestItem = 31, DailyQuest = 33;

    private readonly int _type;

    public WorldObjectActionFinishMessage(string objectId, int type, InteractableState state) : base(objectId) =>
        (_type, interactableState) = (type, state);

    public WorldObjectActionFinishMessage(INetMessageReader data) : base(data)
    {
        _type = data.ReadInt();
        if (CanBeUsedUp(_type))
            interactableState = data.ReadEnum<InteractableState>();
    }

    public static bool CanBeUsedUp(int type) => type is Treasure or HarvestItem or DailyQuest;

    /// <summary>The state of an object that can be used up; others stay active.</summary>
    public InteractableState interactableState { get; }

    public override void Write(INetMessageWriter fields)
    {
        base.Write(fields);
        fields.WriteInt(_type);
        if (CanBeUsedUp(_type))
            fields.WriteInt((int)interactableState);
    }
}
