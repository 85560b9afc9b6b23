/// <summary>The player talks to a character. Talks run on the client, and the server counts with how many characters players have talked.</summary>
public class TalkMessage : ServerMessage
{
    public TalkMessage(string characterDefId) => CharacterDefId = characterDefId;

    public TalkMessage(INetMessageReader data) : base(data) => CharacterDefId = data.ReadDefId();

    public string CharacterDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteDefId(CharacterDefId);
}
