using System.Globalization;
using System.Text.Json.Nodes;

namespace Services.Chat;

/// <summary>A chat message, and the text that the player sees.</summary>
public class ChatEntry
{
    /// <summary>The name and the texts, escaped for labels with markup.</summary>
    public readonly record struct ChatDisplayData(string DisplayName, string DisplayMessage, string DisplayMessageWithBlockIgnored);

    private const string NoticeColor = "#FF9C7E";

    public string sourceUUID = "";
    private UserInfo? _sourceUserInfo;
    private readonly string _message;
    private readonly string _filteredMessage;

    /// <summary>The parts of the text that the filter hides. Each has the form "start:length".</summary>
    public List<string> mask = [];
    public DateTime timeStamp;
    public DateTime localTimeStamp;
    public string conversationId = "";

    /// <summary>False if the server doesn't let anybody read the message.</summary>
    public bool allowed;
    public string ConversationType = "";
    private CancellationTokenSource? _cancellationTokenSource;
    private ChatDisplayData _displayData = new("", "", "");

    public event Action<ChatDisplayData>? OnDisplayDataChanged;

    private ChatEntry(string message) => _message = _filteredMessage = message;

    /// <param name="inConversationId">Null if the data contains the id of the conversation.</param>
    public ChatEntry(JsonObject data, string? inConversationId = null)
    {
        sourceUUID = data.Text("source");
        _message = data.TextOrNone("body") ?? data.TextOrNone("message") ?? "";
        // One message without a time must not cost the rest of its page. It counts as very old.
        DateTime.TryParse(data.TextOrNone("sent_at") ?? data.TextOrNone("sentAt"), CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal, out timeStamp);
        localTimeStamp = timeStamp.ToLocalTime();
        mask = [.. (data["mask"] as JsonArray ?? []).Select(static stretch => stretch?.ToString() ?? "")];
        conversationId = inConversationId ?? data.TextOrNone("conversation_id") ?? data.TextOrNone("conversationId") ?? "";
        allowed = (bool?)data["allowed"] ?? true;
        ConversationType = data.TextOrNone("conversationType") ?? "";
        _filteredMessage = FilteredMessage(_message, mask);
    }

    public bool IsMe => sourceUUID.Length > 0 && sourceUUID == UserManager.Me?.UUID;

    /// <summary>The same for two copies of one message, and different for different messages.</summary>
    internal (string, DateTime, string) Identity => (sourceUUID, timeStamp, _message);

    /// <summary>Whether this can be the message that the player has written. The server keeps no text of messages that it forbids.</summary>
    internal bool Says(string written) => !allowed || _message == PlayerText.Clean(written);

    /// <summary>Whether the filter hides a part of the message.</summary>
    public bool IsFiltered => _filteredMessage != _message;

    public ChatDisplayData DisplayData
    {
        get => _displayData;
        private set
        {
            _displayData = value;
            OnDisplayDataChanged?.Invoke(value);
        }
    }

    /// <summary>Replaces each part in the mask by "#" characters, also where the same text appears again.</summary>
    public static string FilteredMessage(string message, List<string> mask)
    {
        foreach (string stretch in mask)
        {
            if (stretch.Split(':') is not [var first, var second] || !int.TryParse(first, CultureInfo.InvariantCulture, out int start)
                || !int.TryParse(second, CultureInfo.InvariantCulture, out int length) || start < 0 || length <= 0 || start > message.Length - length)
                continue;
            message = message.Replace(message.Substring(start, length), new string('#', length));
        }
        return message;
    }

    /// <summary>Updates the text that the player sees. Cancels an earlier update that is still waiting for the name.</summary>
    public async Task RefreshDisplayData()
    {
        _cancellationTokenSource?.Cancel();
        var cancel = (_cancellationTokenSource = new CancellationTokenSource()).Token;
        _sourceUserInfo ??= IsMe ? UserManager.Me : await UserManager.GetUserInfoAsync(sourceUUID);
        string name = Markup.Literal(_sourceUserInfo?.Name);
        if (!allowed)
        {
            string notice = Notice(LocalizationDefDefines.CHAT_MESSAGEFILTERED);
            if (!cancel.IsCancellationRequested)
                DisplayData = new ChatDisplayData(name, notice, notice);
            return;
        }
        bool isBlocked = !IsMe && await RelationshipManager.UserIsBlocked(sourceUUID);
        if (cancel.IsCancellationRequested)
            return;
        string text = Markup.Literal(PlayerText.Clean(GameSettingsManager.instance.OrNull()?.ChatIsFiltered == true ? _filteredMessage : _message));
        // Messages from before the block remain visible. A block with a date in the future was made while the server's date was wrong. Nobody
        // can say then which messages are older, so all are hidden.
        var block = isBlocked ? RelationshipManager.instance.OrNull()?.Blocks.FirstOrDefault(block => block.userUUID == sourceUUID) : null;
        bool isHidden = block?.blockedAtTime < timeStamp || block?.blockedAtTime > CoreDateUtils.Now.AddMinutes(1);
        DisplayData = new ChatDisplayData(name, isHidden ? Notice(LocalizationDefDefines.CHAT_BLOCKED) : text, text);
    }

    private static string Notice(string textId) => Notice(LocalizationChartData.GetString(textId), NoticeColor);

    /// <summary>Ends the escaping of the text for a moment, so that the notice can have a colour.</summary>
    private static string Notice(string text, string color) => $"</noparse><color={color}>{text}</color><noparse>";

    /// <summary>Creates a notice of the client itself.</summary>
    /// <param name="about">The player whom it is about. Null if it is about nobody.</param>
    /// <param name="color">Null for the colour of what players write.</param>
    internal static ChatEntry OfNotice(UserInfo? about, string text, string? color)
    {
        string notice = color is null ? text : Notice(text, color);
        return new ChatEntry(text)
        {
            sourceUUID = about?.UUID ?? "", allowed = true, DisplayData = new ChatDisplayData(Markup.Literal(about?.Name), notice, notice),
        };
    }

    /// <summary>The time of the message. The format depends on how long ago it was.</summary>
    public string GetTimeStampUIString() => TimeStampUIString(timeStamp);

    /// <summary>The time of day, the day of the week, or only that it was long ago, in the language of the player.</summary>
    internal static string TimeStampUIString(DateTime inTimeStamp)
    {
        var age = CoreDateUtils.Now - inTimeStamp;
        var local = inTimeStamp.ToLocalTime();
        return age < TimeSpan.FromDays(1) ? local.ToString("t", CultureInfo.CurrentCulture)
            : age < TimeSpan.FromDays(7) ? LocalizationChartData.CurrentCulture.DateTimeFormat.GetDayName(local.DayOfWeek)
            : LocalizationChartData.GetString(LocalizationDefDefines.CHAT_LONGAGO);
    }

    /// <summary>Whether the message is only one emoji.</summary>
    public bool IsSingleEmojiMessage(List<ChatEmojiDefComponent> emojis) =>
        _message.Length is > 0 and <= 2 && emojis.Exists(emoji => emoji.GetDisplayString() == DisplayData.DisplayMessage);
}
