/*
 * Carries requests and news about single objects of a room, and about the places where creatures
 * respawn. Each message can be built from values in order to send it, or from a reader that takes
 * the fields one after another. Fields have no names here, so a reading constructor must take them
 * in the order in which Write puts them. Messages with a tag return the id of the object or player
 * they are about.
 */
using System.Numerics;

/// <summary>Names an object of the room.</summary>
public class WorldObjectRequest : ServerMessage
{
    private const int LongestId = 64;

    private readonly string[] _more;

    /// <param name="more">Fields that only some commands have.</param>
    public WorldObjectRequest(string objectId, params string[] more) => (ObjectId, _more) = (objectId, more);

    public WorldObjectRequest(INetMessageReader data) : base(data)
    {
        ObjectId = data.ReadString();
        // Ids of 1 to 64 characters pass. An empty one or one of 65 ends the reading with an
        // exception, so no request comes into being.
        if (ObjectId.Length is 0 or > LongestId)
            throw new FormatException("An object without a proper id.");
        // The cursor stands behind the id by now, so this copies all fields that are left. With
        // two more fields, More has two entries; with none it is empty.
        _more = data.Data[data.cursor..];
    }

    public string ObjectId { get; }
    public IReadOnlyList<string> More => _more;

    public override void Write(INetMessageWriter fields) => fields.WriteString(ObjectId).WriteArray(_more);
}

[RoutedMessage(XtCmd.WorldObjectDelete)]
public class WorldObjectDeleteMessage : WorldObjectMessage
{
    public WorldObjectDeleteMessage(string objectId) : base(objectId) { }

    public WorldObjectDeleteMessage(INetMessageReader data) : base(data) { }
}

/// <summary>Something about an object that everybody in the room is told.</summary>
[RoutedMessage(XtCmd.WorldObjectBroadcast)]
public class WorldObjectBroadcastMessage : ServerMessage, ITaggedMessage
{
    public WorldObjectBroadcastMessage(string subCmd, string objectId, string? questDefId) =>
        (SubCmd, ObjectId, QuestDefId) = (subCmd, objectId, questDefId);

    /// <summary>
    /// The tuple is evaluated from left to right, which keeps the reads in order. HasNext is asked
    /// only after both strings have been taken, so it tells whether a quest follows.
    /// </summary>
    public WorldObjectBroadcastMessage(INetMessageReader data) : base(data) =>
        (SubCmd, ObjectId, QuestDefId) = (data.ReadString(), data.ReadString(), data.HasNext ? data.ReadDefId() : null);

    public string SubCmd { get; }
    public string ObjectId { get; }

    /// <summary>Null unless it is about a quest.</summary>
    public string? QuestDefId { get; }

    /// <summary>
    /// The tag is the object, although the kind comes first among the fields. WorldObjectMessage
    /// reads the id first and so can't be the base here.
    /// </summary>
    public string GetTag() => ObjectId;

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(SubCmd).WriteString(ObjectId);
        // Without a quest the field is left out, not sent empty. The reader knows this by the
        // missing field, so the quest must stay last.
        if (QuestDefId is not null)
            fields.WriteDefId(QuestDefId);
    }
}

/// <summary>A place to which the player's creature returns after an accident.</summary>
public class RespawnSetRequest : ServerMessage
{
    public RespawnSetRequest(Vector3 position, Quaternion rotation) => (Position, Rotation) = (position, rotation);

    public RespawnSetRequest(INetMessageReader data) : base(data) => (Position, Rotation) = (data.ReadVector3(), data.ReadQuaternion());

    public Vector3 Position { get; }
    public Quaternion Rotation { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteVector3(Position).WriteQuaternion(Rotation);
}

/// <summary>A player's creature returns to a safe place. The tag is the player's id.</summary>
public class WorldObjectRecievedRespawnMessage : ServerMessage, ITaggedMessage
{
    /// <summary>
    /// Parameters and properties share their names. Without "this", the values would be assigned to
    /// the parameters and the properties would stay zero.
    /// </summary>
    public WorldObjectRecievedRespawnMessage(string userUUID, Vector3 position, Quaternion rotation) =>
        (UserUUID, this.position, this.rotation) = (userUUID, position, rotation);

    public WorldObjectRecievedRespawnMessage(INetMessageReader data) : base(data) =>
        (UserUUID, position, rotation) = (data.ReadString(), data.ReadVector3(), data.ReadQuaternion());

    public string UserUUID { get; }
    public Vector3 position { get; }
    public Quaternion rotation { get; }

    public string GetTag() => UserUUID;

    public override void Write(INetMessageWriter fields) => fields.WriteString(UserUUID).WriteVector3(position).WriteQuaternion(rotation);
}
