/// <summary>Names the objects of a level whose state the server keeps. It comes before all messages about them.</summary>
public class RecievedQuestStartMessage : ServerMessage
{
    private const int UnusedFields = 2;

    public RecievedQuestStartMessage(List<(string ObjectId, int Type)> objects) => Objects = objects;

    public RecievedQuestStartMessage(INetMessageReader data) : base(data)
    {
        data.Skip(UnusedFields);
        Count = data.ReadInt();
        for (int i = 0; i < Count && data.HasNext; i++)
        {
            Objects.Add((data.ReadString(), data.ReadInt()));
            data.Skip(1);
        }
    }

    /// <summary>Below 0 if the objects stay the same.</summary>
    public int Count { get; }

    public List<(string ObjectId, int Type)> Objects { get; } = [];

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString("").WriteString("").WriteInt(Objects.Count);
        foreach (var (id, type) in Objects)
            fields.WriteString(id).WriteInt(type).WriteString("");
    }
}
