/// <summary>A class of creatures: its models, and the choices for its looks.</summary>
[ChartComponent("Actor Class Item")]
public class ActorClassDefComponent : DefComponent
{
    [ChartFloat] public float scale = 1;
    /// <summary>
    /// LoadEntry resolves these IDs into BodyParts, and code that looks for parts reads that list
    /// instead of the IDs.
    /// </summary>
    [ChartList, ChartDef("CraftableItem", Label = "Body Parts", SearchString = "ActorBodyPart")] public List<string> bodyPartDefIDs = [];
    /// <summary>
    /// DefaultActorInfo walks these IDs directly, not BodyPartNodes, so a body part whose node
    /// isn't listed here stays out of the default look.
    /// </summary>
    [ChartList, ChartDef("ActorBodyPartNode", Label = "Body Part Nodes")] public List<string> bodyPartNodeDefIDs = [];
    [ChartList, ChartDef("ActorScaleGroup", Label = "Scale Groups")] public List<string> scaleGroupDefIDs = [];
    [ChartList, ChartDef("CraftableItem", Label = "NPC Clothing Items", SearchString = "ActorClothing")]
    public List<string> npcClothingItemDefIDs = [];
    [ChartList, ChartDef("CraftableItem", "ActorEyeShapeTemplate", Label = "Eye Shapes")] public ChartDefList eyeShapeDefs = new();
    [ChartList, ChartDef("CraftableItem", "ActorEyePupilTemplate", Label = "Eye Pupils")] public ChartDefList eyePupilDefs = new();
    [ChartDef("CraftableItem", "AvatarLookTemplate")] public string avatarLookDefId = "";

    /// <summary>
    /// Filled on first use, and nothing in this class clears it. A lookup that gave null is tried
    /// again at the next access, because null doesn't count as a stored result.
    /// </summary>
    private BundleIDDefComponent? _bundleIDDefComponent;
    private ActorInfo? _defaultActorInfo;
    /// <summary>
    /// Each path is built once and then kept, so a BundleID that changes after the first access
    /// isn't picked up.
    /// </summary>
    private string? _skeletonBundleID, _wingSkeletonBundleID, _dataBundleID, _animationClipsBundleID, _bodyPartsBundleID;

    /// <summary>
    /// Empty until LoadEntry has run, which replaces the list instead of adding to it. A reference
    /// taken earlier keeps the old contents.
    /// </summary>
    public List<BaseDef> BodyParts { get; private set; } = [];
    public List<BaseDef> BodyPartNodes { get; private set; } = [];
    public List<BaseDef> ScaleGroups { get; private set; } = [];
    public List<BaseDef> NPCClothingItems { get; private set; } = [];

    public override void LoadEntry()
    {
        // Has to happen before DefaultActorInfo is first read. That look is built from BodyParts
        // only once, so one built from the empty list would be kept without its parts.
        BodyParts = CraftableItemChartData.GetDefsWithDefIDs(bodyPartDefIDs, true);
        BodyPartNodes = ActorBodyPartNodeChartData.GetDefsWithDefIDs(bodyPartNodeDefIDs, true);
        ScaleGroups = ActorScaleGroupChartData.GetDefsWithDefIDs(scaleGroupDefIDs, true);
        NPCClothingItems = CraftableItemChartData.GetDefsWithDefIDs(npcClothingItemDefIDs, true);
    }

    public BundleIDDefComponent? BundleIDDefComponent => _bundleIDDefComponent ??= GetComponent<BundleIDDefComponent>();

    public string SkeletonBundleID => _skeletonBundleID ??= Below("/Skeleton");
    public string WingSkeletonBundleID => _wingSkeletonBundleID ??= Below("/BodyParts/Wings/Skeleton");
    public string DataBundleID => _dataBundleID ??= Below("/Data");
    public string AnimationClipsBundleID => _animationClipsBundleID ??= Below("/AnimationClips");
    public string BodyPartsBundleID => _bodyPartsBundleID ??= Below("/BodyParts");

    /// <summary>
    /// Joins the bundle ID and the folder before the repair: "A/B" and "/Data" give "A/B/Data".
    /// Without the component, null joins as empty text and "/Data" alone is passed on.
    /// </summary>
    private string Below(string folder) => CoreSharedUtils.RepairBundleIDString(BundleIDDefComponent?.BundleID + folder);

    /// <summary>The parts for a node. The first one is the usual one.</summary>
    public List<ActorBodyPartDefComponent> GetBodyPartsForNode(string nodeDefID) =>
        [.. BodyParts.Select(part => part.GetComponent<ActorBodyPartDefComponent>()).OfType<ActorBodyPartDefComponent>()
            .Where(part => part.BodyPartNode?.defID == nodeDefID)];

    /// <summary>The parts for a class and a node that the player owns. The oldest comes first.</summary>
    public List<ActorBodyPartDefComponent> GetAllOwnedBodyPartsForActorByNode(string classDefID, string nodeDefID) =>
        [.. (UserManager.Me?.Inventory.GetAllOfType(ItemType.BodyPart) ?? [])
            .Select(static item => item.GetDefComponent<ActorBodyPartDefComponent>()).OfType<ActorBodyPartDefComponent>()
            .Where(part => part.actorClassDef.DefID == classDefID && part.BodyPartNode?.defID == nodeDefID).Distinct()];

    /// <summary>A look with the usual part for each node.</summary>
    public ActorInfo DefaultActorInfo
    {
        // Later readers get the same object as the first. Code that wants to change the look needs
        // a copy, or the change shows up in the default of the whole class.
        get
        {
            if (_defaultActorInfo is not null)
                return _defaultActorInfo;
            _defaultActorInfo = new ActorInfo { actorClassDefID = defID };
            // A node without a matching part still leads to a call, with null. If node 1 has parts
            // A and B and node 2 has none, the calls get A and then null.
            foreach (string node in bodyPartNodeDefIDs)
                _defaultActorInfo.SetBodyPart(GetBodyPartsForNode(node).FirstOrDefault());
            return _defaultActorInfo;
        }
    }
}
