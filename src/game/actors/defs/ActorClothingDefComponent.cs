/// <summary>Something that creatures wear.</summary>
[ChartComponent("Actor Clothing Item")]
public class ActorClothingDefComponent : DefComponent
{
    /// <summary>Another model for one species.</summary>
    [Authored]
    public class ClassModelOverride
    {
        [ChartDef("CraftableItem", "ActorClassTemplate", Label = "Actor Class")] public string actorClassDefId = "";
        [ChartString] public string modelFolderPrefix = "Model2";
        private ActorClassDefComponent? _actorClassDef;

        public ActorClassDefComponent? ActorClassDef => _actorClassDef ??= BaseDef.GetDefComponent<ActorClassDefComponent>(actorClassDefId);
    }

    /// <summary>The place of the body that it takes.</summary>
    [ChartDef("ActorAttachNodeGroup", Label = "Attach Node Group")] public string attachNodeGroupDefID = "";

    /// <summary>Further places that must be free for it.</summary>
    [ChartList, ChartDef("ActorAttachNodeGroup", "ActorAttachNodeGroupTemplate", Label = "Clear Attach Node Groups")] public ChartDefList clearAttachNodeGroups = new();
    [ChartList] public List<ClassModelOverride> classModelOverrides = [];
    [ChartDef("ActorAttachNode", Label = "Attach Node")] public string attachNodeDefID = "";

    /// <summary>Its mesh may become one with the body's.</summary>
    [ChartBool] public bool allowCombining = true;

    private ActorAttachNodeGroupDefComponent? _attachNodeGroupDef;
    private ActorAttachNodeDefComponent? _attachNodeDefComponent;
    private BundleIDDefComponent? _bundleIDDefComponent;
    private ActorClothingGetModelDefComponent? _getModelDefComponent;

    public ActorAttachNodeGroupDefComponent? AttachNodeGroupDef =>
        _attachNodeGroupDef ??= ActorAttachNodeGroupChartData.GetDefComponentWithDefID<ActorAttachNodeGroupDefComponent>(attachNodeGroupDefID, true);

    public ActorAttachNodeDefComponent? AttachNodeDefComponent =>
        _attachNodeDefComponent ??= ActorAttachNodeChartData.GetDefComponentWithDefID<ActorAttachNodeDefComponent>(attachNodeDefID, true);

    public BundleIDDefComponent? BundleIDDefComponent => _bundleIDDefComponent ??= GetComponent<BundleIDDefComponent>();
    public ActorClothingGetModelDefComponent? GetModelDefComponent => _getModelDefComponent ??= GetComponent<ActorClothingGetModelDefComponent>();
    public string FXAttachmentBundleID => BundleIDDefComponent?.BundleID + "/FXAttachment";
}
