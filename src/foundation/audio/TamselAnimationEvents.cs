/// <summary>The sounds and effects that animation clips start by a text.</summary>
public class TamselAnimationEvents : Asset
{
    public enum EFXPlayState
    {
        PLAY = 0,

        /// <summary>Does nothing while the effect is still there.</summary>
        PLAY_ONESHOT = 1,

        /// <summary>Ends the same effect at the same object, which another event has started.</summary>
        KILL = 2,

        /// <summary>The sound ends when the animator leaves the state that started it.</summary>
        KILL_ON_EXIT = 3,
    }

    public List<AnimationEventInfo> animationEventInfos = [];

    [Authored]
    public class AnimationEventInfo
    {
        public List<EventInfo> eventInfos = [];
    }

    /// <summary>The sound and the effect for one text.</summary>
    [Authored]
    public class EventInfo
    {
        public TamselAudioInfo tamselAudioInfo = new();
        public string eventStringParameter = "";

        /// <summary>The def that names the effect's bundle.</summary>
        public string fxBundleId = "";

        /// <summary>Part of the name of the object that the effect is attached to. Empty for the animated object.</summary>
        public string fxAttachmentNode = "";
        public EFXPlayState playState;
    }

    private static readonly Dictionary<string, EventInfo> _cachedEvents = [];
    private static TamselAnimationEvents? _cached;

    /// <summary>All entries by their text. Empty until the audio manager has loaded them. If a text has two entries, the later one counts.</summary>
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
