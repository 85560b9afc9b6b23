using System.Globalization;
using System.Text.Json.Nodes;

namespace Services.Chat;

/// <summary>Something that was said, and how this player gets to see it.</summary>
public class ChatEntry
{
    /// <summary>Ready to be put into a text with tags: what players wrote is shown as they wrote it.</summary>
    public readonly record struct ChatDisplayData(string DisplayName, string DisplayMessage, string DisplayMessageWithBlockIgnored);

    private const string NoticeColor = "#FF9C7E";

    public string sourceUUID = "";
    private UserInfo? _sourceUserInfo;
    private readonly string _message;
    private readonly string _filteredMessage;

    /// <summary>Stretches of the text that the filter hides: start and length with a colon between them.</summary>
    public List<string> mask = [];
    public DateTime timeStamp;
    public DateTime localTimeStamp;
    public string conversationId = "";

    /// <summary>False for what nobody gets to read.</summary>
    public bool allowed;
    public string ConversationType = "";
    private CancellationTokenSource? _cancellationTokenSource;
    private ChatDisplayData _displayData = new("", "", "");

    public event Action<ChatDisplayData>? OnDisplayDataChanged;

    /// <summary>A notice of the client's own.</summary>
    public ChatEntry(string message) => _message = _filteredMessage = message;

    /// <param name="inConversationId">None if the object itself names its conversation.</param>
    public ChatEntry(JsonObject data, string? inConversationId = null)
    {
        sourceUUID = data.Text("source");
        _message = data.TextOrNone("body") ?? data.TextOrNone("message") ?? "";
        string sentAt = data.TextOrNone("sent_at") ?? data.Text("sentAt");
        timeStamp = DateTime.Parse(sentAt, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal | DateTimeStyles.AdjustToUniversal);
        localTimeStamp = timeStamp.ToLocalTime();
        mask = [.. (data["mask"] as JsonArray ?? []).Select(static stretch => stretch?.ToString() ?? "")];
        conversationId = inConversationId ?? data.TextOrNone("conversation_id") ?? data.TextOrNone("conversationId") ?? "";
        allowed = (bool?)data["allowed"] ?? true;
        ConversationType = data.TextOrNone("conversationType") ?? "";
        _filteredMessage = FilteredMessage(_message, mask);
    }

    public bool IsMe => sourceUUID.Length > 0 && sourceUUID == UserManager.Me?.UUID;

    /// <summary>Alike only for the same message: nobody says the same thing twice at once.</summary>
    internal (string, DateTime, string) Identity => (sourceUUID, timeStamp, _message);

    /// <summary>The filter hides some of it.</summary>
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

    // --- Text ---------------------------------------------------------------------------------------------------

    /// <summary>Every stretch becomes "#" characters, wherever else it stands in the text too.</summary>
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

    /// <summary>Finds out anew how it is shown. A later call ends one that still waits for an answer.</summary>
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
        // What was said before the block can still be read.
        bool isHidden = isBlocked
            && RelationshipManager.instance.OrNull()?.Blocks.Find(block => block.userUUID == sourceUUID)?.blockedAtTime < timeStamp;
        DisplayData = new ChatDisplayData(name, isHidden ? Notice(LocalizationDefDefines.CHAT_BLOCKED) : text, text);
    }

    /// <summary>Texts are shown literally; this one steps out of that for its colour.</summary>
    private static string Notice(string textId) => $"</noparse><color={NoticeColor}>{LocalizationChartData.GetString(textId)}</color><noparse>";

    /// <summary>When it was said: the time of today's, the weekday of this week's.</summary>
    public string GetTimeStampUIString() => TimeStampUIString(timeStamp);

    /// <summary>The time of day, then the day of the week, then only that it was long ago, in the player's language.</summary>
    internal static string TimeStampUIString(DateTime inTimeStamp)
    {
        var age = CoreDateUtils.Now - inTimeStamp;
        var local = inTimeStamp.ToLocalTime();
        return age < TimeSpan.FromDays(1) ? local.ToString("t", CultureInfo.CurrentCulture)
            : age < TimeSpan.FromDays(7) ? LanguageCulture.DateTimeFormat.GetDayName(local.DayOfWeek)
            : LocalizationChartData.GetString(LocalizationDefDefines.CHAT_LONGAGO);
    }

    private static CultureInfo LanguageCulture => CultureInfo.GetCultureInfo(CoreGlobalSettingsManager.coreInstance.OrNull()?.language switch
    {
        Language.French => "fr",
        Language.German => "de",
        Language.Spanish => "es",
        Language.Portuguese => "pt",
        _ => "en",
    });

    /// <summary>Nothing but one small picture.</summary>
    public bool IsSingleEmojiMessage(List<ChatEmojiDefComponent> emojis) =>
        _message.Length is > 0 and <= 2 && emojis.Exists(emoji => emoji.GetDisplayString() == DisplayData.DisplayMessage);
}
