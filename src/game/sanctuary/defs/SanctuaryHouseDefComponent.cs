/// <summary>A house: the parts that it has at first, and those that players can add.</summary>
[ChartComponent("Sanctuary House")]
public class SanctuaryHouseDefComponent : DefComponent, IItemDefComponent
{
    /// <summary>Names of objects in the model of the house.</summary>
    [Authored]
    public class HouseNaming
    {
        [ChartList, ChartString] public List<string> exteriorInteriorFloor = [];
        [ChartList, ChartString] public List<string> exteriorInteriorWall = [];
    }

    /// <summary>The door, and a place beside it where nobody gets stuck.</summary>
    [Authored]
    public class EntryPortal
    {
        [ChartVector3] public Vector3 localPosition;
        [ChartVector3] public Vector3 localScale;
        [ChartVector3] public Vector3 safeSpawnPosition;
        [ChartVector3] public Vector3 safeSpawnRotation = new(0, 180, 0);
    }

    /// <summary>The models that the house gets when it has grown so far.</summary>
    [Authored]
    public class Expansion
    {
        [ChartInt] public int number;
        [ChartList, ChartDef("CraftableItem", "SanctuaryModelListTemplate")] public List<ChartDef> modelLists = [];
    }

    /// <summary>Where a worker stands while the house is changed.</summary>
    [Authored]
    public class VazozorBuildLocation
    {
        [ChartVector3] public Vector3 position;
        [ChartVector3] public Vector3 rotation;
    }

    [ChartClass] public HouseNaming houseNaming = new();
    [ChartClass] public EntryPortal entryPortal = new();
    [ChartList] public List<Expansion> baseExpansions = [];
    [ChartList] public List<Expansion> edgeExpansions = [];
    [ChartList] public List<Expansion> decorExpansions = [];
    [ChartList] public List<Expansion> shrubExpansions = [];
    [ChartList] public List<Expansion> doorExpansions = [];
    [ChartList] public List<Expansion> lightExpansions = [];
    [ChartList] public List<Expansion> roofExpansions = [];
    [ChartList] public List<Expansion> windowExpansions = [];
    [ChartList, ChartDef("CraftableItem", "SanctuaryExpansionTemplate")] public List<ChartDef> expansions = [];
    [ChartList, ChartDef("CraftableItem", "SanctuaryUpgradeTemplate")] public List<ChartDef> upgrades = [];
    [ChartList] public List<VazozorBuildLocation> vazozorBuildLocations = [];
    [ChartBundle] public ChartBundle layoutData = new();

    public void OnClientOnlyItemCreated(Item item) { }
}

[ChartComponent("Sanctuary Island")]
public class SanctuaryIslandDefComponent : DefComponent, IItemDefComponent
{
    public void OnClientOnlyItemCreated(Item item) { }
}

/// <summary>Models of which a place in the house shows one.</summary>
[ChartComponent("Sanctuary Model List")]
public class SanctuaryModelListDefComponent : DefComponent
{
    [ChartList, ChartDef("CraftableItem", "SanctuaryModelTemplate")] public List<ChartDef> modelList = [];
}
