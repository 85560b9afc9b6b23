/// <summary>The objects of a level that quests need. Belongs on one object of the level.</summary>
[ManagedBehaviourManager("QuestManager")]
public class NetworkedScene : ManagedBehaviour
{
    [Authored]
    public class QuestTrackableItemDetails
    {
        public string networkedVarUUID = "";
        [ChartDef("CraftableItem")] public string craftableItemChartID = "";

        // These change nothing: the server counts the item wherever players get it, and without a limit.
        [ChartDef("HarvestPoint")] public string harvestPointChartID = "";
        public float harvestPointRespawnOverride;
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
