public enum ELevelType
{
    WORLD = 0,
    MINIGAME = 1,
    DEN = 2,
    LOBBY = 3,
    TUTORIAL = 4,
    PARTY = 5,
    WORLDGAME = 6,
    QUEST = 7,
    QUEST_STAGING = 8,
    HIDEOUT = 9,
    PETPARTY = 10,
    SOCIAL_EXPANSE = 11,
    FACTION = 12,
    MAIN_MENU = 20,
    EDITOR = 50,
}

public enum SocialExpanseArea { NONE = -1, SWAMP = 0, FOREST = 1, REDTUNDRA = 2, VELDT = 3 }

/// <summary>A level: its scene, its name, its marks on the world map and its changes during events.</summary>
[ChartComponent("Level")]
public class LevelDefComponent : DefComponent
{
    /// <summary>A mark on the world map.</summary>
    [Authored]
    public class WorldMapInfo
    {
        [ChartDef("Level")] public string level = "";
        [ChartString] public string uniqueMapId = "";
        [ChartEnum] public EBlipType worldBlipType;
        [ChartDef("Localization")] public string localization = "";
        public Vector2 worldMapPosition;
        [ChartVector3] public Vector3 scenePosition;
        [ChartVector3] public Vector3 sceneRotation;
    }

    [ChartBool] public bool topLevel;
    [ChartBool] public bool isSecretArea;
    [ChartBool] public bool disabled;

    /// <summary>Changes of the level during events. If several events are on, the last one wins.</summary>
    [ChartList, ChartDef("LevelOverride")] public ChartDefList levelOverrides = new();
    [ChartList, ChartDef("NetworkedObjects")] public ChartDefList networkedObjects = new();
    [ChartList] public List<WorldMapInfo> worldMapInfos = [];
    [Authored, ChartString] private string _levelSceneName = "";
    [ChartEnum] public ELevelType levelType;
    [Authored, ChartEnum] private SocialExpanseArea _socialExpanseArea;
    public string tempImageBundleID = "";
    [ChartDef("Localization")] public string localizedNameID = "";
    [ChartDef("Calendar")] public string calendarDefID = "";
    [ChartDef("BundleID")] public string minimapBundleIdRef = "";

    private AvailabilityDefComponent? _calendarDef;

    public SocialExpanseArea SocialExpanseArea => _socialExpanseArea;

    public AvailabilityDefComponent? CalendarDef => _calendarDef ??= BaseDef.isValidDefID(calendarDefID)
        ? CalendarChartData.GetDefComponentWithDefID<AvailabilityDefComponent>(calendarDefID)
        : null;

    public bool IsAvailable => !disabled && CalendarDef?.chartDateAvailability.IsAvailable != false;

    /// <summary>The changes whose event is on now.</summary>
    public List<LevelOverrideDefComponent> CurrentOverrideDefs => [.. Overrides.Where(level => level.IsAvailable)];

    internal IEnumerable<LevelOverrideDefComponent> Overrides =>
        levelOverrides.DefComponents<LevelOverrideDefComponent>().OfType<LevelOverrideDefComponent>();

    /// <summary>The scene to load: the one of the current event, or the level's own.</summary>
    public string LevelSceneName
    {
        get => CurrentOverrideDefs.FindLast(level => !level.isAdditive && level.levelSceneName.Length > 0)?.levelSceneName ?? _levelSceneName;
        set => _levelSceneName = value;
    }

    public string FullLevelSceneName
    {
        get => CurrentOverrideDefs.FindLast(level => !level.isAdditive && level.FullLevelSceneName.Length > 0)?.FullLevelSceneName
            ?? _levelSceneName;
        set => _levelSceneName = value;
    }

    /// <summary>Scenes that events add to the level's own, those of the last event first.</summary>
    public List<string> AdditiveLevelSceneNames => [.. Additions.Select(level => level.FullLevelSceneName).Where(name => name.Length > 0)];

    public List<string> AdditiveBundleIDs =>
        [.. Additions.Select(level => level.GetComponent<BundleIDDefComponent>()?.BundleID).OfType<string>().Where(id => id.Length > 0)];

    private IEnumerable<LevelOverrideDefComponent> Additions => CurrentOverrideDefs.Where(level => level.isAdditive).Reverse();
}

public class LevelChartData : ChartDataObject<BaseDef, LevelChartData>
{
    /// <summary>Finds the level that a scene belongs to. The scene may also be one of an event that isn't on.</summary>
    public static LevelDefComponent? GetLevelDefWithLevelSceneName(string inLevelSceneName)
    {
        LevelDefComponent[] levels = [.. AllDefs.Select(def => def.GetComponent<LevelDefComponent>()).OfType<LevelDefComponent>()];
        var found = Array.Find(levels, level => level.LevelSceneName == inLevelSceneName)
            ?? Array.Find(levels, level => level.Overrides.Any(other => other.levelSceneName == inLevelSceneName));
        if (found is null)
            Dbg.LogError($"Unable to find Level Def with level name {inLevelSceneName}");
        return found;
    }
}
