/// <summary>The charts of the game's features. The base class has those that the foundation needs.</summary>
public class ChartDataManager : CoreChartDataManager
{
    /// <summary>
    /// Typed as this class, so that callers reach the feature charts without a cast. It can be
    /// null, and no code in this class assigns it, so check it before use.
    /// </summary>
    [SetInstance] public static ChartDataManager? instance;

    /// <summary>
    /// Each field has the type of its own chart class, unlike a look-up by class name as in
    /// CoreChartDataManager.GenericGetDefWithDefID. All of them start as null and nothing in this
    /// class fills them, so callers must allow for a missing chart.
    /// </summary>
    public ColorChartData? colorChartData;
    public WorldObjectChartData? worldObjectChartData;
    public ActorAttachNodeChartData? actorAttachNodeChartData;
    public ActorScaleGroupChartData? actorScaleGroupChartData;
    public ActorAttachNodeGroupChartData? actorAttachNodeGroupChartData;
    public ActorNPCChartData? actorNPCChartData;
    public ActorBodyPartNodeChartData? actorBodyPartNodeChartData;
    public WorldSurfaceChartData? worldSurfaceChartData;
    public CraftableItemChartData? craftableItemChartData;
    public HarvestPointChartData? harvestPointChartData;
    public CalendarChartData? calendarChartData;
    public NetworkedObjectsChartData? networkedObjectsChartData;
    public QuestChartData? questChartData;
    public ObjectiveChartData? objectiveChartData;
    public TaskChartData? taskChartData;
    public DailyQuestChartData? dailyQuestChartData;
    public QueensQuestEventChartData? queensQuestEventChartData;
    public NotificationChartData? notificationChartData;
    public InteractableChartData? interactableChartData;
    /// <summary>
    /// The field is spelled with "Npc" but its class with "NPC", so a case-sensitive search for one
    /// misses the other.
    /// </summary>
    public QuestNPCDataChartData? questNpcDataChartData;
    public BundleIDChartData? bundleIDChartData;
    public BundlePackChartData? bundlePackChartData;
    public ShopContentChartData? shopContentChartData;
    public ShopChartData? shopChartData;
    public LootChartData? lootChartData;
    public AudioChartData? audioChartData;
    public DialogChartData? dialogChartData;
}
