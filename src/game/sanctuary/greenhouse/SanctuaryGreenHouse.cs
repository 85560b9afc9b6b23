/// <summary>
/// The greenhouse of a home. It builds itself on the land that carries it, and decides about all requests of the player. The server
/// knows nothing of it.
/// </summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryGreenHouse : ManagedBehaviour
{
    /// <summary>The inside stands apart from the island, high above it.</summary>
    private static readonly Vector3 _interiorPlace = new(0, 500, 0);
    private static readonly Vector3 _triggerPlace = new(70, 0, 2.5f), _triggerSize = new(50);

    /// <summary>The greenhouse that is built when this object starts. Empty if something else calls <see cref="Setup"/>.</summary>
    [ChartDef("CraftableItem")] public string greenhouseDefId = "";

    private SceneObject? _island;
    private Transform? _placementNode, _blockerNode, _bridgeNode;

    public static SanctuaryGreenHouse? instance { get; private set; }
    public SanctuaryGreenHouseInterior? interior { get; private set; }
    public SanctuaryGreenHouseExterior? exterior { get; private set; }
    public bool insideGreenhouse { get; private set; }
    public bool onGreenhouseIsland { get; private set; }

    /// <summary>Where players stand when they have left the greenhouse. Null if the player isn't in it.</summary>
    internal Transform? WayOut => insideGreenhouse ? exterior.OrNull()?.spawn : null;

    protected override void MStart()
    {
        base.MStart();
        instance = this;
        this.Listen<SanctuaryGreenhouseClient_Entered>(message => insideGreenhouse = message.entered);
        this.Listen<SanctuaryGreenhouseClient_IslandEntered>(message => onGreenhouseIsland = message.entered);
        this.Listen<SanctuaryGreenhouseClient_Water>(static _ => CoreMessageManager.SendMessage(new SanctuaryGreenhouseTempServer_Water()));
        this.Listen<SanctuaryGreenhouseClient_Upgrade>(static _ => CoreMessageManager.SendMessage(new SanctuaryGreenhouseTempServer_Upgrade()));
        this.Listen<SanctuaryGreenhouseClient_Plant>(static wish => CoreMessageManager.SendMessage(
            new SanctuaryGreenhouseTempServer_Plant(wish.type, wish.boxIndex, wish.plotIndex, wish.seedDefId)));
        if (greenhouseDefId.Length > 0)
            Setup(greenhouseDefId, SceneObject.Parent.OrNull() ?? SceneObject);
    }

    protected override void MOnDestroy()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
        base.MOnDestroy();
    }

    /// <summary>Builds a greenhouse.</summary>
    /// <param name="inDefId">The definition of the greenhouse.</param>
    /// <param name="inIsland">The land. Its objects say where the greenhouse stands.</param>
    public void Setup(string inDefId, SceneObject inIsland)
    {
        if (!_island.Exists())
            _island = inIsland;
        StartRoutine(SpawnGreenhouse(inDefId));
    }

    /// <summary>Opens or closes the way to the greenhouse.</summary>
    public void EnableBridge(bool inActive)
    {
        _bridgeNode.OrNull()?.SceneObject.SetActive(inActive);
        _blockerNode.OrNull()?.SceneObject.SetActive(!inActive);
    }

    private IEnumerator SpawnGreenhouse(string defId)
    {
        if (BaseDef.GetDef(defId) is not { } def || def.GetComponent<SanctuaryGreenhouseDefComponent>() is not { } naming)
        {
            Dbg.LogError($"\"{defId}\" is no greenhouse.");
            yield break;
        }
        _placementNode = _island!.Transform.FindChildByName(naming.placementNode);
        _blockerNode = _island.Transform.FindChildByName(naming.blockerNode);
        _bridgeNode = _island.Transform.FindChildByName(naming.bridgeNode);
        CreateTrigger();

        var outside = new SceneObject("GreenhouseExteriorParent", SceneObject);
        if (_placementNode.Exists())
            outside.Transform.SetParentAndResetToZero(_placementNode);
        var inside = new SceneObject("GreenhouseInteriorParent", SceneObject);
        inside.Transform.Position = _interiorPlace;
        inside.Transform.Rotation = Quaternion.Identity;
        def.GetComponent<SanctuaryGreenhouseExteriorGetModelDefComponent>()?.GetModel(outside, outside,
            model => exterior = model.OrNull()?.GetInChildren<SanctuaryGreenHouseExterior>(inactive: true), def: def);
        def.GetComponent<SanctuaryGreenhouseInteriorGetModelDefComponent>()?.GetModel(inside, inside,
            model => interior = model.OrNull()?.GetInChildren<SanctuaryGreenHouseInterior>(inactive: true), def: def);
        while (!interior.Exists() || !exterior.Exists())
            yield return null;
        foreach (var way in exterior.enterVolumes)
            way.SceneObject.GetOrAdd<SanctuaryPortal>().Setup(interior.spawn);
        foreach (var way in interior.exitVolumes)
            way.SceneObject.GetOrAdd<SanctuaryPortal>().Setup(exterior.spawn);
        EnableBridge(true);
    }

    private void CreateTrigger()
    {
        var trigger = new SceneObject("Greenhouse Trigger", SceneObject);
        trigger.Transform.Position = _triggerPlace;
        trigger.Add<BoxCollider>(static box => (box.Size, box.IsTrigger) = (_triggerSize, true));
        trigger.Add<SanctuaryGreenHouseTriggerVolume>();
    }
}

/// <summary>Tells when the player comes to the island of the greenhouse and when they leave it.</summary>
public class SanctuaryGreenHouseTriggerVolume : ManagedBehaviour
{
    protected override void OnTriggerEnter(Collider other) => Tell(other, true);
    protected override void OnTriggerExit(Collider other) => Tell(other, false);

    private static void Tell(Collider other, bool entered)
    {
        if (other.GetInParents<Avatar_Local>().Exists())
            CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_IslandEntered(entered));
    }
}
