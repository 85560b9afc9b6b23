/// <summary>The objects of a level that quests need. Belongs on one object of the level.</summary>
[ManagedBehaviourManager("QuestManager")]
public class NetworkedScene : ManagedBehaviour
{
    [Authored]
    public class QuestTrackableItemDetails
    {
        public string networkedVarUUID = "";
        [ChartDef("CraftableItem")] public string craftableItemChartID = "";
        [ChartDef("HarvestPoint")] public string harvestPointChartID = "";
        public float harvestPointRespawnOverride;
        /// <summary>How many of the objects count for the quest. 0 for no limit.</summary>
        public int numRequired;
    }

    [Authored]
    public class QuestTrackableItem
    {
        public NetworkedObjectInfo? NetworkedVar;
        public QuestTrackableItemDetails questTrackableItemDetails = new();
    }

    /// <summary>The definition into which the builder writes what the server runs for the level's objects.</summary>
    [ChartDef("NetworkedObjects")] public string networkedObjectsChartID = "";
    public List<QuestTrackableItem> questTrackableItems = [];
    public List<NetworkedSceneGroupListObjects> groupObjects = [];

    protected override void MStart()
    {
        base.MStart();
        QuestManager.instance.OrFail().SetupNetworkedScene(this);
    }
}
