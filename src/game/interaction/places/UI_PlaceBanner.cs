/// <summary>Shows the name of the level, of a place that the player enters, or of a landmark that they have found.</summary>
public class UI_PlaceBanner : BehaviourBase
{
    private readonly record struct Entry(string Name, string Details = "", bool IsFind = false, bool IsLevel = false);

    private const float FadeSeconds = 1, ShownSeconds = 4;
    private const int FramesBeforeLevelName = 3;

    [Authored] private AlphaGroup _group;
    [Authored] private KxTextLabel _name;
    [Authored] private KxTextLabel _details;

    /// <summary>Only visible for a landmark that the player has found.</summary>
    [Authored] private SceneObject _medal;
    [Authored] private TamselAudioInfo _findSound = new();
    [Authored] private TamselAudioInfo _placeSound = new();

    private readonly List<Entry> _waiting = [];
    private string _level = "", _last = "";

    protected override void OnStart()
    {
        _group.Alpha = 0;
        this.Listen<LocationVolumeMessage>(OnPlace);
        this.Listen<LandmarkFoundMessage>(OnLandmark);
        StartRoutine(ShowAll());
    }

    /// <summary>Whether the player has gone to another level since its name was last shown.</summary>
    private bool IsElsewhere => UI_Window_HUD.PlaceName is { Length: > 0 } level && level != _level;

    protected override void OnUpdate()
    {
        if (_group.Alpha > 0 && !HideHUDCommand.Hidden)
            CalmMoment.LetRead();
    }

    private void OnPlace(LocationVolumeMessage message)
    {
        if (!message.LocationEntered || message.LocationName.Length == 0)
            return;
        // A landmark can be in a place of the same name.
        if (message.LocationName != _last && !_waiting.Exists(entry => entry.Name == message.LocationName))
            _waiting.Add(new(message.LocationName));
    }

    private void OnLandmark(LandmarkFoundMessage message)
    {
        var all = ListChartData.GetDefComponentWithDefID<ListDefComponent>(ListDefDefines.LANDMARKS)!.DefIDs;
        string count = LocalizationChartData.Format(LocalizationDefDefines.LANDMARK_FOUND, all.Count(Landmark.IsFound), all.Count);
        _waiting.RemoveAll(static entry => !entry.IsFind && !entry.IsLevel);
        _waiting.Add(new(LandmarkMessage.NameOf(message.Landmark.LandmarkDef), count, IsFind: true));
    }

    private IEnumerator ShowAll()
    {
        while (true)
        {
            if (IsElsewhere)
            {
                _level = UI_Window_HUD.PlaceName ?? "";
                _waiting.Clear();
                for (int frame = 0; frame < FramesBeforeLevelName; frame++)
                    yield return null;
                // Players must know what an expanse is before the game asks whether they want to leave it.
                string about = RoomManager.instance.OrNull() is { CurrentLevelDef.levelType: ELevelType.SOCIAL_EXPANSE }
                    ? LocalizationChartData.GetString(LocalizationDefDefines.EXPANSE_ABOUT) : "";
                _waiting.Insert(0, new(_level, about, IsLevel: true));
            }
            if (_waiting.Count == 0 || HideHUDCommand.Hidden || UI_Window_Minimap.DelayShowLocation
                || UI_ProgressScreen.instance.OrNull() is { IsVisible: true })
            {
                yield return null;
                continue;
            }
            var entry = _waiting[0];
            _waiting.RemoveAt(0);
            Show(entry);
            _group.TweenAlpha(1, FadeSeconds / (entry.IsFind ? 3 : 1));
            // A landmark is news. It only waits for the name of the level, and not for that of a place.
            double end = Clock.Time + ShownSeconds;
            while (Clock.Time < end && !IsElsewhere && !UI_Window_Minimap.DelayShowLocation
                && (entry.IsFind || entry.IsLevel || !_waiting.Exists(static next => next.IsFind)))
                yield return null;
            // Nobody has read the name if a film has begun over it.
            if (UI_Window_Minimap.DelayShowLocation)
                _waiting.Insert(0, entry);
            float fade = _waiting.Count > 0 ? FadeSeconds / 3 : FadeSeconds;
            _group.TweenAlpha(0, fade);
            yield return Wait.Seconds(fade);
        }
    }

    private void Show(Entry entry)
    {
        _last = entry.Name;
        (_name.Text, _details.Text) = (entry.Name, entry.Details);
        _details.SceneObject.SetActive(entry.Details.Length > 0);
        _medal.SetActive(entry.IsFind);
        (entry.IsFind ? _findSound : _placeSound).Play(SceneObject);
    }
}
