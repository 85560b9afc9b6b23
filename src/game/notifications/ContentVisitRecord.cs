using System.Globalization;
using Kx.Debug;

/// <summary>Remembers on this device when somebody last opened some content, such as a shop. Marks for new things depend on it.</summary>
/// <param name="inVisitContentName">The name of the content, such as the class of a window.</param>
/// <param name="inVisitSubcontentName">The id of the thing that the content shows. Null if it always shows the same.</param>
public class ContentVisitRecord(string inVisitContentName, string? inVisitSubcontentName = null)
{
    private const string Format = "s";

    private readonly string _visitContentName =
        inVisitSubcontentName is null ? inVisitContentName : $"{inVisitContentName}_{inVisitSubcontentName}";

    private string _lastVisitTimeVariableName => GetLastVisitTimeVariableName(_visitContentName);

    public string Name => _visitContentName;

    /// <summary>Null if nobody has opened the content yet, or if the date was wrong at that time.</summary>
    public DateTime? LastVisitTime
    {
        get
        {
            string stored = CoreLocalSaveManager.instance.GetString(_lastVisitTimeVariableName);
            // Earlier versions have written the time as the system does.
            return (DateTime.TryParseExact(stored, Format, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time)
                || DateTime.TryParse(stored, CultureInfo.GetCultureInfo(CultureInfo.CurrentCulture.Name), out time))
                && time < CoreDateUtils.Now.AddDays(1) ? time : null;
        }
    }

    public static string GetLastVisitTimeVariableName(string inVisitContentName) => $"ContentVisitRecord_{inVisitContentName}";

    /// <summary>Forgets when the content was opened, so that it counts as new again.</summary>
    [DebugButton("Remove Visited Record", "UI", inPersistent: true)]
    public static void DoRemoveVisitedRecord(string inVisitContentName)
    {
        CoreLocalSaveManager.instance.DeleteKey(GetLastVisitTimeVariableName(inVisitContentName));
        CoreMessageManager.SendMessage(new ContentVisitedMessage(inVisitContentName));
    }

    /// <param name="inTimeOpened">Null for now.</param>
    public void RecordVisit(DateTime? inTimeOpened = null)
    {
        string time = (inTimeOpened ?? CoreDateUtils.Now).ToString(Format, CultureInfo.InvariantCulture);
        CoreLocalSaveManager.instance.SetString(_lastVisitTimeVariableName, time);
        CoreMessageManager.SendMessage(new ContentVisitedMessage(_visitContentName));
    }
}

/// <summary>Sent when the player has opened some content.</summary>
public class ContentVisitedMessage(string contentName) : Message
{
    public string ContentName { get; } = contentName;
}
