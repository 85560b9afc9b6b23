/// <summary>A piece of clothing for creatures.</summary>
[ChartComponent("Actor Clothing Item")]
public class ActorClothingDefComponent : DefComponent
{
    /// <summary>Chooses another model for one class of creatures.</summary>
    [Authored]
    public class ClassModelOverride
    {
        [ChartDef("CraftableItem", "ActorClassTemplate", Label = "Actor Class")] public string actorClassDefId = "";
        [ChartString] public string modelFolderPrefix = "Model2";
        private ActorClassDefComponent? _actorClassDef;

        public ActorClassDefComponent? ActorClassDef => _actorClassDef ??= BaseDef.GetDefComponent<ActorClassDefComponent>(actorClassDefId);
    }

    /// <summary>The part of the body that wears the piece.</summary>
    [ChartDef("ActorAttachNodeGroup", Label = "Attach Node Group")] public string attachNodeGroupDefID = "";

    /// <summary>Other parts of the body that must be free. Clothing there is taken off.</summary>
    [ChartList, ChartDef("ActorAttachNodeGroup", "ActorAttachNodeGroupTemplate", Label = "Clear Attach Node Groups")]
    public ChartDefList clearAttachNodeGroups = new();
    [ChartList] public List<ClassModelOverride> classModelOverrides = [];
    [ChartDef("ActorAttachNode", Label = "Attach Node")] public string attachNodeDefID = "";

    /// <summary>Whether the piece may be merged with the body into one mesh. See <see cref="ActorBase.combineType"/>.</summary>
    [ChartBool] public bool allowCombining = true;

    private ActorAttachNodeGroupDefComponent? _attachNodeGroupDef;
    private ActorAttachNodeDefComponent? _attachNodeDefComponent;
    private BundleIDDefComponent? _bundleIDDefComponent;
    private ActorClothingGetModelDefComponent? _getModelDefComponent;

    public ActorAttachNodeGroupDefComponent? AttachNodeGroupDef =>
        _attachNodeGroupDef ??= ActorAttachNodeGroupChartData.GetDefComponentWithDefID<ActorAttachNodeGroupDefComponent>(attachNodeGroupDefID, true);

    public ActorAttachNodeDefComponent? AttachNodeDefComponent =>
        _attachNodeDefComponent ??= ActorAttachNodeChartData.GetDefComponentWithDefID<ActorAttachNodeDefComponent>(attachNodeDefID, true);

    public bool IsOnTail => attachNodeGroupDefID is ActorAttachNodeGroupDefDefines.TAIL or ActorAttachNodeGroupDefDefines.POINTOFTAIL;

    public BundleIDDefComponent? BundleIDDefComponent => _bundleIDDefComponent ??= GetComponent<BundleIDDefComponent>();
    public ActorClothingGetModelDefComponent? GetModelDefComponent => _getModelDefComponent ??= GetComponent<ActorClothingGetModelDefComponent>();
    public string FXAttachmentBundleID => BundleIDDefComponent?.BundleID + "/FXAttachment";
}
