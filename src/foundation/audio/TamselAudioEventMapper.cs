/// <summary>Finds the bank that holds a sound event.</summary>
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

    /// <summary>The name of an event (key) and of its bank (value).</summary>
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

    /// <summary>Looks for the name as given, then in lower case. Null if no bank has the event.</summary>
    public static string? LookupBank(string inEventName)
    {
        var map = (_instance ??= new TamselAudioEventMapper())._eventBankMap;
        return map.GetValueOrDefault(inEventName) ?? map.GetValueOrDefault(CoreSharedUtils.FastToLower(inEventName));
    }
}
