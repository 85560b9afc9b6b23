using System.Globalization;

/// <summary>An emoji for the chat, and the words that players type to get it.</summary>
[ChartComponent("Chat Emoji")]
public class ChatEmojiDefComponent : DefComponent
{
    [ChartList, ChartDef("Localization", "LocalizationTemplate", Label = "Chat Command")] public List<string> localizedChatCommandDefIds = [];

    /// <summary>The code point, such as "U+1F600".</summary>
    [ChartString] public string unicode = "";
    private List<string>? _chatCommands;

    /// <summary>The words in the player's language.</summary>
    public List<string> ChatCommands => _chatCommands ??=
    [
        .. localizedChatCommandDefIds.Select(id => LocalizationChartData.GetDefWithDefID(id, true)?.localizedString)
            .OfType<string>().Where(text => text.Length > 0),
    ];

    public string GetDisplayString()
    {
        try
        {
            return char.ConvertFromUtf32(int.Parse(unicode.AsSpan(2), NumberStyles.HexNumber, CultureInfo.InvariantCulture));
        }
        catch (Exception exception) when (exception is ArgumentException or FormatException or OverflowException)
        {
            Dbg.LogError(exception);
            return "";
        }
    }
}
