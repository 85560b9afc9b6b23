/// <summary>
/// The client has begun to show a quest and wants to know how far the player is. The server answers with the same message, then with
/// the objectives.
/// </summary>
public class RecievedQuestOpenMessage : ServerMessage
{
    public RecievedQuestOpenMessage(string questDefId) => QuestDefId = questDefId;

    public RecievedQuestOpenMessage(INetMessageReader data) : base(data) => QuestDefId = data.ReadString();

    public string QuestDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(QuestDefId);
}
