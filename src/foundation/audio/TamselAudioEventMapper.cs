/// <summary>Knows which bank holds an event.</summary>
public class TamselAudioEventMapper
{
    private const string ResourcePath = "audio/map/QuorlEventMap";

    private static TamselAudioEventMapper? _instance;

    private readonly Dictionary<string, string> _eventBankMap = [];

    [Authored]
    public class EventBankDictionary
    {
        public List<EventBankDictionaryEntry> items = [];
    }

    /// <summary>An event's name, and that of its bank.</summary>
    [Authored]
    public class EventBankDictionaryEntry
    {
        public string key = "";
        public string value = "";
    }

    private TamselAudioEventMapper()
    {
        string? text = Assets.Load<DataFile>(ResourcePath).OrNull()?.ReadText();
        if (text is null)
            Dbg.LogError($"There is no {ResourcePath}: no sound will find its bank.");
        else
        {
            foreach (var entry in FieldJson.Read<EventBankDictionary>(text).items)
                _eventBankMap[entry.key] = entry.value;
        }
    }

    /// <summary>By the event's name, else by its lower-case form.</summary>
    public static string? LookupBank(string inEventName)
    {
        var map = (_instance ??= new TamselAudioEventMapper())._eventBankMap;
        return map.GetValueOrDefault(inEventName) ?? map.GetValueOrDefault(CoreSharedUtils.FastToLower(inEventName));
    }
}
