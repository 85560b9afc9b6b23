/// <summary>A part of one creature's body: its model with colours of its own, hung on the creature's skeleton.</summary>
public partial class ActorBodyPart(ActorBase parent, ActorInfoBodyPart info, ActorBodyPartNodeDefComponent node)
{
    private static readonly int[] _colorIDs = [Names.Id("_ColorID1HSV"), Names.Id("_ColorID2HSV"), Names.Id("_ColorID3HSV"), Names.Id("_ColorID4HSV")];

    public readonly ActorBase parentActorBase = parent;
    public readonly ActorBodyPartNodeDefComponent bodyPartNode = node;

    /// <summary>The entry of the look that it shows.</summary>
    public ActorInfoBodyPart bodyPartInfo = info;

    /// <summary>Its joints hang on the skeleton.</summary>
    public bool initedJointMatching;

    /// <summary>The object of its skin, once the joints hang.</summary>
    public SceneObject? instanceObject;
    public SkinVisual? instanceRenderer;

    /// <summary>A plainer skin for when the creature is small in the picture; its shadow comes from it too.</summary>
    public SkinVisual? farRenderer;
    public bool instanceRendererBroken;
    public SceneObject? attachmentInstanceObject;
    public readonly List<Material> instanceMaterials = [];

    /// <summary>Its own joints by the names that they came with.</summary>
    public readonly Dictionary<string, ActorBoneInfo> skeletonMap = [];

    private Transform? _fxAttachNode;

    public bool IsBuilding { get; set; }

    public Transform? instanceTransform => instanceObject.OrNull()?.Transform;

    public List<ActorInfoDecalEntry> DecalEntries =>
        parentActorBase.Info is { defaultDecalsEnabled: false } ? bodyPartInfo.DecalEntriesWithoutDefaults : bodyPartInfo.DecalEntries;

    public List<ActorInfoDecalEntry> EyeDecalEntries => bodyPartInfo.EyeDecalEntries;

    // --- Joints -------------------------------------------------------------------------------------------------

    public Transform? GetSkeletonJointTransform(string name) => skeletonMap.TryGetValue(name, out var joint) ? joint.bone.OrNull() : null;

    /// <summary>Where effects hang.</summary>
    public Transform? FXAttachNode => _fxAttachNode.Exists()
        ? _fxAttachNode
        : _fxAttachNode = GetSkeletonJointTransform(bodyPartNode.defName + "_FX_Attach").OrNull() ?? instanceTransform;

    /// <summary>Notes the joints that move the skin, and those that things are attached to.</summary>
    public void AddJointsToSkeletonMap(Transform root, Transform joint, HashSet<string> skinned)
    {
        if (skinned.Contains(joint.Name) || joint.Name.Contains("_Attach") || joint.Name.Contains("_ACC"))
            skeletonMap.TryAdd(joint.Name, new ActorBoneInfo(joint, root));
        foreach (var child in joint.SceneObject.Children)
            AddJointsToSkeletonMap(root, child.Transform, skinned);
    }

    /// <summary>Puts each joint on the skeleton's joint of its name. The skin itself then stands alone below the body.</summary>
    internal void HangOn(Dictionary<string, ActorBoneInfo> skeleton, SceneObject body)
    {
        foreach (var (name, joint) in skeletonMap)
        {
            if (!joint.bone.Exists() || name.Length == 0 || !skeleton.TryGetValue(name, out var target) || !target.bone.Exists())
                continue;
            // Renamed, so that a search for the skeleton's joint, or its animator, never finds this one.
            joint.bone.Name = $"{name} (BodyPart {bodyPartInfo.BodyPartDefComponent?.defName})";
            joint.bone.SetParentAndResetToZero(target.bone);
        }
        if (!instanceRenderer.Exists())
            return;
        instanceRenderer.SceneObject.SetParent(body);
        instanceObject = instanceRenderer.SceneObject;
    }

    // --- Colours ------------------------------------------------------------------------------------------------

    public void ApplyColorsFromParentInfo()
    {
        if (instanceMaterials.Count == 0 || !parentActorBase.Exists() || parentActorBase.Info is not { } look)
            return;
        switch (bodyPartNode.defID)
        {
            case ActorBodyPartNodeDefDefines.WINGS:
                ApplyColors(look.WingColor1HSV, look.WingColor2HSV, look.WingColor3HSV, look.WingColor4HSV);
                break;
            case ActorBodyPartNodeDefDefines.HORNS:
                ApplyColors(look.HornColor1HSV, look.HornColor2HSV, look.HornColor3HSV, look.HornColor4HSV);
                break;
            case ActorBodyPartNodeDefDefines.SPARK:
                ApplyColors(look.SparkColor1HSV, look.SparkColor1HSV, look.SparkColor1HSV, look.SparkColor1HSV);
                break;
            default:
                ApplyColors(look.BodyColor1HSV, look.BodyColor2HSV, look.BodyColor3HSV, look.BodyColor4HSV);
                break;
        }
    }

    public void ApplyColors(HSVColor color1, HSVColor color2, HSVColor color3, HSVColor color4)
    {
        foreach (var material in instanceMaterials)
        {
            material.SetVector(_colorIDs[0], color1.ToVector4());
            material.SetVector(_colorIDs[1], color2.ToVector4());
            material.SetVector(_colorIDs[2], color3.ToVector4());
            material.SetVector(_colorIDs[3], color4.ToVector4());
        }
    }

    // --- Animation ----------------------------------------------------------------------------------------------

    /// <summary>Switches on the animation layers that this part asks for.</summary>
    public void UpdateAdditiveAnimations()
    {
        var body = parentActorBase.BodyAnimator;
        if (!body.Exists() || bodyPartInfo.BodyPartDefComponent is not { } def)
            return;
        foreach (var entry in def.additiveAnimations)
        {
            if (entry.parameter == ActorBodyPartAdditiveAnimationParameter.Stance
                || !body.HasParameter(entry.ParameterNumName) || body.LayerIndex(entry.ParameterName) < 0)
                continue;
            foreach (var animator in parentActorBase.Animators)
            {
                int layer = animator.LayerIndex(entry.ParameterName);
                if (layer >= 0)
                    animator.SetLayerWeight(layer, 1);
                if (animator.HasParameter(entry.ParameterNumName))
                    animator.SetFloat(entry.ParameterNumName, entry.parameterValue);
            }
        }
    }
}
