/// <summary>A body part of one creature: a model with its own colours, attached to the creature's skeleton.</summary>
public partial class ActorBodyPart(ActorBase parent, ActorInfoBodyPart info, ActorBodyPartNodeDefComponent node)
{
    public readonly ActorBase parentActorBase = parent;
    public readonly ActorBodyPartNodeDefComponent bodyPartNode = node;

    /// <summary>The entry of the look to which this part belongs.</summary>
    public ActorInfoBodyPart bodyPartInfo = info;

    /// <summary>Whether the joints have been attached to the skeleton.</summary>
    public bool initedJointMatching;

    /// <summary>The object with the skin. Before the joints are attached, the whole model.</summary>
    public SceneObject? instanceObject;
    public SkinVisual? instanceRenderer;

    /// <summary>A simpler model for creatures that are small on the screen. It also casts the shadow.</summary>
    public SkinVisual? farRenderer;
    public bool instanceRendererBroken;
    public SceneObject? attachmentInstanceObject;
    public readonly List<Material> instanceMaterials = [];

    /// <summary>The model's own joints by their original names.</summary>
    public readonly Dictionary<string, ActorBoneInfo> skeletonMap = [];

    private Transform? _fxAttachNode;

    public bool IsBuilding { get; set; }

    public Transform? instanceTransform => instanceObject.OrNull()?.Transform;

    public List<ActorInfoDecalEntry> DecalEntries =>
        parentActorBase.Info is { defaultDecalsEnabled: false } ? bodyPartInfo.DecalEntriesWithoutDefaults : bodyPartInfo.DecalEntries;

    public List<ActorInfoDecalEntry> EyeDecalEntries => bodyPartInfo.EyeDecalEntries;

    public Transform? GetSkeletonJointTransform(string name) => skeletonMap.TryGetValue(name, out var joint) ? joint.bone.OrNull() : null;

    /// <summary>The joint for effects.</summary>
    public Transform? FXAttachNode => _fxAttachNode.Exists()
        ? _fxAttachNode
        : _fxAttachNode = GetSkeletonJointTransform(bodyPartNode.defName + "_FX_Attach").OrNull() ?? instanceTransform;

    /// <summary>Collects the joints that move the skin, and those to which things can be attached.</summary>
    public void AddJointsToSkeletonMap(Transform root, Transform joint, HashSet<string> skinned)
    {
        if (skinned.Contains(joint.Name) || joint.Name.Contains("_Attach") || joint.Name.Contains("_ACC"))
            skeletonMap.TryAdd(joint.Name, new ActorBoneInfo(joint, root));
        foreach (var child in joint.SceneObject.Children)
            AddJointsToSkeletonMap(root, child.Transform, skinned);
    }

    /// <summary>Attaches each joint to the joint of the skeleton with the same name. Moves the skin directly below the body.</summary>
    internal void AttachTo(Dictionary<string, ActorBoneInfo> skeleton, SceneObject body)
    {
        foreach (var (name, joint) in skeletonMap)
        {
            if (!joint.bone.Exists() || name.Length == 0 || !skeleton.TryGetValue(name, out var target) || !target.bone.Exists())
                continue;
            joint.AttachTo(target.bone, $"{name} (BodyPart {bodyPartInfo.BodyPartDefComponent?.defName})");
        }
        if (!instanceRenderer.Exists())
            return;
        instanceRenderer.SceneObject.SetParent(body);
        instanceObject = instanceRenderer.SceneObject;
    }

    public void ApplyColorsFromParentInfo()
    {
        if (instanceMaterials.Count == 0 || !parentActorBase.Exists() || parentActorBase.Info is not { } look)
            return;
        switch (bodyPartNode.defID)
        {
            case ActorBodyPartNodeDefDefines.WINGS:
                foreach (var material in instanceMaterials)
                    material.SetColors(look.GetWingColors(bodyPartInfo.BodyPartDefComponent));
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
            material.SetColors(color1, color2, color3, color4);
    }

    /// <summary>Shows the animation layers that this part needs.</summary>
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
