/// <summary>The sounds and effects of animations, by the text that their clips name.</summary>
public class TamselAnimationEvents : Asset
{
    public enum EFXPlayState
    {
        PLAY = 0,

        /// <summary>Not again while it is there.</summary>
        PLAY_ONESHOT = 1,

        /// <summary>Ends what another event has begun with the same effect at the same place.</summary>
        KILL = 2,

        /// <summary>Its sound ends with the state of the animator that plays it.</summary>
        KILL_ON_EXIT = 3,
    }

    public List<AnimationEventInfo> animationEventInfos = [];

    [Authored]
    public class AnimationEventInfo
    {
        public List<EventInfo> eventInfos = [];
    }

    /// <summary>What one text stands for.</summary>
    [Authored]
    public class EventInfo
    {
        public TamselAudioInfo tamselAudioInfo = new();
        public string eventStringParameter = "";

        /// <summary>The def that names the effect's bundle.</summary>
        public string fxBundleId = "";

        /// <summary>Part of the name of the object that the effect hangs on; empty for the animated one.</summary>
        public string fxAttachmentNode = "";
        public EFXPlayState playState;
    }

    // --- By text ------------------------------------------------------------------------------------------------

    private static readonly Dictionary<string, EventInfo> _cachedEvents = [];
    private static TamselAnimationEvents? _cached;

    /// <summary>Empty until the audio manager has loaded the table. Of two entries for one text the later one counts.</summary>
    public static IReadOnlyDictionary<string, EventInfo> cachedEvents
    {
        get
        {
            var table = TamselAudioManager.instance.OrNull()?.tamselAnimationAudio;
            if (!table.Exists() || ReferenceEquals(table, _cached))
                return _cachedEvents;
            ClearCache();
            _cached = table;
            foreach (var group in table.animationEventInfos)
            {
                foreach (var entry in group.eventInfos)
                    _cachedEvents[entry.eventStringParameter] = entry;
            }
            return _cachedEvents;
        }
    }

    public static void ClearCache()
    {
        _cached = null;
        _cachedEvents.Clear();
    }
}
