using EItemType = Interactable.EItemType;

/// <summary>
/// All places in a level where one kind of thing can appear, such as chests. The server names the places that have one now. Their
/// objects are activated one per frame.
/// </summary>
public class NetworkedSceneGroupListObjects : ManagedBehaviour
{
    private const string RockFlip = "RockFlipArrows";

    /// <summary>Objects of all groups that wait for their activation.</summary>
    private static readonly List<SceneObject> _allToTurnOn = [];
    private static Routine? _objectsOnCoroutine;

    public int numberAvailable = 10;

    /// <summary>Only tells authors where the places are in the scene.</summary>
    public SceneObject? parentTransform;
    public EItemType groupType;
    public List<NetworkedObjectInfo> groupObjects = [];

    private readonly Dictionary<string, NetworkedObjectInfo> _placedItems = [];

    /// <summary>The objects that the server has placed, by their ids.</summary>
    public IReadOnlyDictionary<string, NetworkedObjectInfo> PlacedItems => _placedItems;

    /// <summary>After midnight, the server names other places than the day before.</summary>
    public void QuestSetupGroupObjects(List<string> inObjectsToTurnOn)
    {
        if (inObjectsToTurnOn.Count > 0)
        {
            foreach (var placed in _placedItems.Values)
                RootOf(placed).OrNull()?.SetActive(false);
            _placedItems.Clear();
        }
        for (int i = inObjectsToTurnOn.Count - 1; i >= 0; i--)
            QuestSetupGroupObjects(inObjectsToTurnOn[i]);
    }

    public void QuestSetupGroupObjects(string inUUID)
    {
        var placed = groupObjects.FindLast(member => member.Exists() && member.uuid == inUUID);
        if (!placed.Exists())
            return;
        _placedItems[inUUID] = placed;
        AddToTurnOn(RootOf(placed));
    }

    /// <summary>The object to activate for a member of the group. It also holds the things around it, such as the hole of a dig spot.</summary>
    private SceneObject? RootOf(NetworkedObjectInfo member)
    {
        switch (groupType)
        {
            case EItemType.SocialExpanseLockpick:
                return member.SceneObject;
            case EItemType.RockFlip:
                var root = member.SceneObject;
                while (root.Exists() && !root.Name.Contains(RockFlip))
                    root = root.Parent;
                return root;
            case EItemType.DigSpot or EItemType.SocialExpanseBronzeChest or EItemType.SocialExpanseSilverChest or EItemType.SocialExpanseGoldChest:
                return member.SceneObject.Parent;
            default:
                return null;
        }
    }

    public static void AddToTurnOn(SceneObject? inGO)
    {
        if (!inGO.Exists())
            return;
        _allToTurnOn.Add(inGO);
        if (_objectsOnCoroutine is not { IsRunning: true })
            _objectsOnCoroutine = GCR.instance.OrFail().StartRoutine(TurnOn());
    }

    private static IEnumerator TurnOn()
    {
        while (_allToTurnOn.Count > 0)
        {
            _allToTurnOn[0].OrNull()?.SetActive(true);
            _allToTurnOn.RemoveAt(0);
            yield return null;
        }
    }

    /// <summary>Also clears the list that all groups share. All groups of a level are destroyed together.</summary>
    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        _allToTurnOn.Clear();
        _objectsOnCoroutine?.Stop();
        _objectsOnCoroutine = null;
        _placedItems.Clear();
    }
}
