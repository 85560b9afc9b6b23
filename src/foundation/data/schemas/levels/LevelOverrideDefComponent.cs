/// <summary>Changes a level while its windows of time are open.</summary>
[ChartComponent("LevelOverride")]
public class LevelOverrideDefComponent : DefComponent
{
    /// <summary>Its scene comes on top of the level's instead of replacing it.</summary>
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

/// <summary>The same with columns of its own.</summary>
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
