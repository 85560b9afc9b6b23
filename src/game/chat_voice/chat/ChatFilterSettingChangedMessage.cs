/// <summary>Sent when the player has switched the filter for bad words on or off.</summary>
public class ChatFilterSettingChangedMessage(bool chatIsFiltered) : Message
{
    public readonly bool ChatIsFiltered = chatIsFiltered;
}
