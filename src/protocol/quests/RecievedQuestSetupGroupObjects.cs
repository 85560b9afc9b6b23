/// <summary>
/// Names the places of a level where something is hidden for the player now, with the kinds of things. The server leaves the message out if
/// nothing is.
/// </summary>
public class RecievedQuestSetupGroupObjects : ServerMessage
{
    public RecievedQuestSetupGroupObjects(List<(string ObjectId, int Type)> objects) => Objects = objects;

    public RecievedQuestSetupGroupObjects(INetMessageReader data) : base(data)
    {
        // A count below 2 is followed by one pair all the same.
        int count = Math.Max(data.ReadInt(), 1);
        for (int i = 0; i < count && data.cursor < data.Data.Length; i++)
            Objects.Add((data.ReadString(), data.ReadInt()));
    }

    public List<(string ObjectId, int Type)> Objects { get; } = [];

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt(Objects.Count);
        foreach (var (id, type) in Objects)
            fields.WriteString(id).WriteInt(type);
    }
}
