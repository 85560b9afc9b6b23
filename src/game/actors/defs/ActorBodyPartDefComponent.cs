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

    [Runtime, ChartButton("Get Eyes From NPC Editor", nameof(ButtonGetEyeDecalsFromNPCEditor))] public bool buttonGetEyeDecalsFromNPCEditor;

    private BundleIDDefComponent? _bundleIDDefComponent;
    private ActorBodyPartGetModelDefComponent? _getModelDefComponent;

    public ActorBodyPartNodeDefComponent? BodyPartNode { get; private set; }

    public override void LoadEntry() => BodyPartNode = BaseDef.GetDefComponent<ActorBodyPartNodeDefComponent>(bodyPartNodeDefID);

    /// <summary>Takes the eyes of the creature that a designer has made in the customization window.</summary>
    public void ButtonGetEyeDecalsFromNPCEditor(PropertyEditor.DefEntry entry)
    {
        if (UI_Window_CreatureCustomization.DesignedLook?.GetAttachedBodyPartForNode(bodyPartNodeDefID) is not { } part)
            return;
        eyeDecals = [.. part.EyeDecalEntries];
        entry.IsDirty = true;
    }

    public BundleIDDefComponent? BundleIDDefComponent => _bundleIDDefComponent ??= GetComponent<BundleIDDefComponent>();
    public ActorBodyPartGetModelDefComponent? GetModelDefComponent => _getModelDefComponent ??= GetComponent<ActorBodyPartGetModelDefComponent>();

    public string DataBundleID => BundleIDDefComponent?.BundleID + "/Data";
    public string FXAttachmentBundleID => BundleIDDefComponent?.BundleID + "/FXAttachment";
    public string BaseTextureBundleID => BundleIDDefComponent?.BundleID + "/Default_Texture";
    public string ColorIDTextureBundleID => BundleIDDefComponent?.BundleID + "/Default_Texture_Mask";
}
