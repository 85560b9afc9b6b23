/// <summary>A body part that creatures of one class can have, such as a head or a tail.</summary>
[ChartComponent("Actor Body Part Item")]
public class ActorBodyPartDefComponent : DefComponent
{
    [ChartDef("CraftableItem", "ActorClassTemplate", Label = "Actor Class")] public ChartDef actorClassDef = new();
    [ChartDef("ActorBodyPartNode", Label = "Body Part Node")] public string bodyPartNodeDefID = "";

    /// <summary>Stands for no body part. Players choose it to have no horns, for example.</summary>
    [ChartBool] public bool blank;

    /// <summary>How many colours players can choose.</summary>
    [ChartInt(minValue = 0, maxvalue = 4)] public int availableColorChannels;
    [ChartList] public List<ActorInfoDecalEntry> eyeDecals = [];
    [ChartList] public List<ActorBodyPartAdditiveAnimationEntry> additiveAnimations = [];

    private BundleIDDefComponent? _bundleIDDefComponent;
    private ActorBodyPartGetModelDefComponent? _getModelDefComponent;

    public ActorBodyPartNodeDefComponent? BodyPartNode { get; private set; }

    public override void LoadEntry() => BodyPartNode = BaseDef.GetDefComponent<ActorBodyPartNodeDefComponent>(bodyPartNodeDefID);

    public BundleIDDefComponent? BundleIDDefComponent => _bundleIDDefComponent ??= GetComponent<BundleIDDefComponent>();
    public ActorBodyPartGetModelDefComponent? GetModelDefComponent => _getModelDefComponent ??= GetComponent<ActorBodyPartGetModelDefComponent>();

    public string DataBundleID => BundleIDDefComponent?.BundleID + "/Data";
    public string FXAttachmentBundleID => BundleIDDefComponent?.BundleID + "/FXAttachment";
    public string BaseTextureBundleID => BundleIDDefComponent?.BundleID + "/Default_Texture";
    public string ColorIDTextureBundleID => BundleIDDefComponent?.BundleID + "/Default_Texture_Mask";
}
