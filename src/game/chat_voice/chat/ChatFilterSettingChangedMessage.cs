/// <summary>The player wants to see what others write as it is, or not any more.</summary>
public class ChatFilterSettingChangedMessage(bool chatIsFiltered) : Message
{
    public readonly bool ChatIsFiltered = chatIsFiltered;
}
