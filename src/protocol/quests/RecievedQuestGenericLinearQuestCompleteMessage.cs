/// <summary>The player has finished a quest of the quest log.</summary>
public class RecievedQuestGenericLinearQuestCompleteMessage : ServerMessage
{
    public RecievedQuestGenericLinearQuestCompleteMessage(int questDefId) => QuestDefId = questDefId;

    public RecievedQuestGenericLinearQuestCompleteMessage(INetMessageReader data) : base(data) => QuestDefId = data.ReadInt();

    public int QuestDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt(QuestDefId);
}
