/// <summary>Changes a level during an event of the calendar, such as a season.</summary>
[ChartComponent("LevelOverride")]
public class LevelOverrideDefComponent : DefComponent
{
    /// <summary>Whether the event's scene is added to the level's own instead of replacing it.</summary>
    [ChartBool] public bool isAdditive;
    [ChartString] public string levelSceneName = "";
    [ChartString] public string musicTrackID = "";
    [ChartDef("Quest")] public string socialExpanseDefId = "";
    [ChartList, ChartDef("Calendar")] public List<string> calendarRefs = [];
    [ChartList, ChartDef("NetworkedObjects")] public ChartDefList networkedObjects = new();

    private List<AvailabilityDefComponent>? _calendars;

    public string FullLevelSceneName => levelSceneName;

    public bool IsAvailable => CalendarChartData.IsAnyOpen(calendarRefs, ref _calendars);
}

public class LevelOverrideChartData : ChartDataObject<BaseDef, LevelOverrideChartData>;

/// <summary>Like <see cref="LevelOverrideDefComponent"/>, but with its settings in columns of the chart.</summary>
[NotYetUsed("For charts with columns for each setting. The charts so far keep settings in components.")]
public class LevelOverrideDef : BundledDef
{
    public bool isAdditive;
    public string levelSceneName = "";
    public string musicTrackID = "";
    public List<string>? calendarRefs;
    public int priority;

    private List<AvailabilityDefComponent>? _calendars;

    public bool IsAvailable => CalendarChartData.IsAnyOpen(calendarRefs, ref _calendars);

    public override void LoadEntry()
    {
        base.LoadEntry();
        isAdditive = LoadBool("IsAdditive");
        levelSceneName = LoadString("LevelSceneName");
        musicTrackID = LoadString("MusicTrack");
        calendarRefs = LoadStringList("CalendarRefs");
        priority = LoadInt("Priority");
    }
}
