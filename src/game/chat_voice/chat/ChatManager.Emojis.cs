using Services.Chat;

// Small pictures, and the words that bring them.
public partial class ChatManager
{
    private readonly List<ChatEmojiDefComponent> _chatEmojis = [];

    public List<ChatEmojiDefComponent> ChatEmojis => _chatEmojis;

    private void LoadEmojis()
    {
        foreach (string id in ListChartData.GetDefComponentWithDefID<ListDefComponent>(ListDefDefines.CHAT_EMOJIS)?.DefIDs ?? [])
        {
            if (GlobalChartData.GetDefComponentWithDefID<ChatEmojiDefComponent>(id) is { } emoji)
                _chatEmojis.Add(emoji);
        }
    }

    /// <summary>Puts the pictures in the place of their words.</summary>
    public string ProcessEmojiChatCommands(string text)
    {
        foreach (var emoji in _chatEmojis)
        {
            foreach (string command in emoji.ChatCommands)
            {
                if (command.Length > 0 && text.Contains(command, StringComparison.OrdinalIgnoreCase))
                    text = text.Replace(command, emoji.GetDisplayString(), StringComparison.OrdinalIgnoreCase);
            }
        }
        return text;
    }

    public bool IsSingleEmojiChat(ChatEntry entry) => entry.IsSingleEmojiMessage(_chatEmojis);
}
