/*
 * Fills the emoji list from chart data when ChatManager.Init calls LoadEmojis, then uses it to
 * swap typed commands for emojis and to recognise messages that are a single emoji. Before that
 * call the list is empty and texts pass unchanged.
 */
using Services.Chat;

// Emojis, and the texts that players can type for them.
public partial class ChatManager
{
    private readonly List<ChatEmojiDefComponent> _chatEmojis = [];

    public IReadOnlyList<ChatEmojiDefComponent> ChatEmojis => _chatEmojis;

    private void LoadEmojis()
    {
        foreach (string id in ListChartData.GetDefComponentWithDefID<ListDefComponent>(ListDefDefines.CHAT_EMOJIS)?.DefIDs ?? [])
        {
            if (GlobalChartData.GetDefComponentWithDefID<ChatEmojiDefComponent>(id) is { } emoji)
                _chatEmojis.Add(emoji);
        }
    }

    /// <summary>Replaces the texts for emojis by the emojis.</summary>
    public string ProcessEmojiChatCommands(string text)
    {
        foreach (var emoji in _chatEmojis)
        {
            foreach (string command in emoji.ChatCommands)
            {
                // Replace throws on an empty search text. Each pass works on the result of the one
                // before, so the list order matters when commands overlap.
                if (command.Length > 0 && text.Contains(command, StringComparison.OrdinalIgnoreCase))
                    text = text.Replace(command, emoji.GetDisplayString(), StringComparison.OrdinalIgnoreCase);
            }
        }
        return text;
    }

    public bool IsSingleEmojiChat(ChatEntry entry) => entry.IsSingleEmojiMessage(_chatEmojis);
}
