// The skeletons of a creature: one for the body, one for the wings. Body parts and clothing are attached to their joints.
public partial class ActorBase
{
    private SceneObject? _bodySkeletonObject, _wingSkeletonObject;

    /// <summary>The joints by their original names. If a name occurs twice, the map has the upper joint.</summary>
    public Dictionary<string, ActorBoneInfo> BodySkeletonMap { get; } = [];
    public Dictionary<string, ActorBoneInfo> WingSkeletonMap { get; } = [];

    public Transform? BodySkeletonRootJoint { get; private set; }
    public Transform? BodySkeletonGameNodeJoint { get; private set; }
    public Transform? WingSkeletonRootJoint { get; private set; }
    public Transform? WingSkeletonGameNodeJoint { get; private set; }

    /// <summary>The points at which cameras look.</summary>
    public Transform? CameraLookBody { get; private set; }
    public Transform? CameraLookHead { get; private set; }
    public Transform? CameraLookTail { get; private set; }

    /// <summary>The joints at the wings' tips. While the creature glides, they draw lines in the air.</summary>
    internal Dictionary<string, Transform> WingTraces { get; } = [];

    public event Action<ActorBase>? OnSkeletonsRefreshed;

    private IEnumerator BuildSkeletons()
    {
        if (ClassDef is not { } classDef)
            yield break;
        yield return InstantiateSkeleton(classDef.SkeletonBundleID, it => _bodySkeletonObject = it);
        if (IsDead)
            yield break;
        if (!_bodySkeletonObject.Exists())
        {
            Dbg.LogError($"Unable to load skeleton for {classDef.defName}", this);
            yield break;
        }
        BodySkeletonRootJoint = FindNode(_bodySkeletonObject, "Skeleton", "Skeleton");
        BodySkeletonGameNodeJoint = BodySkeletonRootJoint.Exists() ? FindNode(_bodySkeletonObject, "GameNode", "GameNode") : null;
        if (!BodySkeletonGameNodeJoint.Exists())
            yield break;
        _bodySkeletonObject.Name = $"{classDef.BundleIDDefComponent?.BundleID}_BodySkeleton";

        if (NeedsWingSkeleton && CoreBundleManager2.BundleExists(classDef.WingSkeletonBundleID))
        {
            yield return InstantiateSkeleton(classDef.WingSkeletonBundleID, it => _wingSkeletonObject = it);
            if (IsDead)
                yield break;
            if (!_wingSkeletonObject.Exists())
                Dbg.LogError($"Unable to load wing skeleton for {classDef.defName}", this);
            else
            {
                _failedWingJointMatching = false;
                WingSkeletonRootJoint = FindNode(_wingSkeletonObject, "Skeleton", "Wing Skeleton");
                WingSkeletonGameNodeJoint = WingSkeletonRootJoint.Exists()
                    ? FindNode(_wingSkeletonObject, "GameNode", "Wing GameNode")
                    : null;
                if (!WingSkeletonGameNodeJoint.Exists())
                    yield break;
                _wingSkeletonObject.Name = $"{classDef.BundleIDDefComponent?.BundleID}_WingSkeleton";
            }
        }
        RefreshSkeletons();
        yield return QRoutine.NoYield();
    }

    private IEnumerator InstantiateSkeleton(string bundleID, Action<SceneObject> result) =>
        SceneObject.InstantiateBundledAssetAndWait(bundleID, BodyTransform.Transform, true, result, MeshQuality.QualityLevel,
            IsLocal ? BundlePriority.High : BundlePriority.Normal);

    private Transform? FindNode(SceneObject skeleton, string name, string what)
    {
        var found = skeleton.Transform.FindChildByName(name);
        if (!found.Exists())
            Dbg.LogError($"{Name} - {ClassDef?.defName} is missing {what} root node!", this);
        return found;
    }

    /// <summary>Whether to load the skeleton of wings. On stages this is always true, since the player may try wings on.</summary>
    private bool NeedsWingSkeleton => IsCustomizerAvatar
        || Info?.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.WINGS)?.BodyPartDefComponent is { blank: false };

    public void RefreshSkeletons()
    {
        BodySkeletonMap.Clear();
        AddJointsToMap(BodySkeletonRootJoint, BodySkeletonMap);
        WingTraces.Clear();
        if (_wingSkeletonObject.Exists())
        {
            WingSkeletonMap.Clear();
            AddJointsToMap(WingSkeletonRootJoint, WingSkeletonMap);
            AddWingFXJoints(WingSkeletonMap);
        }
        AddWingFXJoints(BodySkeletonMap);
        CameraLookBody = GetSkeletonJointTransform("Body_Camera_Look");
        CameraLookHead = GetSkeletonJointTransform("Head_Camera_Look");
        CameraLookTail = GetSkeletonJointTransform("Tail_Camera_Look");
        OnSkeletonsRefreshed?.Invoke(this);
    }

    private void AddJointsToMap(Transform? joint, Dictionary<string, ActorBoneInfo> map)
    {
        if (!joint.Exists() || !_bodySkeletonObject.Exists())
            return;
        map.TryAdd(joint.Name, new ActorBoneInfo(joint, _bodySkeletonObject.Transform));
        foreach (var child in joint.SceneObject.Children)
            AddJointsToMap(child.Transform, map);
    }

    private void AddWingFXJoints(Dictionary<string, ActorBoneInfo> map)
    {
        foreach (var (name, joint) in map)
        {
            if (name.Contains("Wing_FX_Attach"))
                WingTraces.TryAdd(name, joint.bone);
        }
    }

    /// <summary>Finds a joint by its original name: first in the skeletons, then in the body parts, then in the clothing.</summary>
    public Transform? GetSkeletonJointTransform(string inName)
    {
        if (BodySkeletonMap.TryGetValue(inName, out var joint) || WingSkeletonMap.TryGetValue(inName, out joint))
            return joint.bone.OrNull();
        foreach (var part in _attachedBodyParts)
        {
            var own = part.GetSkeletonJointTransform(inName);
            if (own.Exists())
                return own;
        }
        foreach (var item in _attachedClothingItems)
        {
            var own = item.GetSkeletonJointTransform(inName);
            if (own.Exists())
                return own;
        }
        return null;
    }

    public Transform? GetJointTransformWithAttachNode(ActorAttachNodeDefComponent inAttachNode)
    {
        var joint = GetSkeletonJointTransform(inAttachNode.jointName);
        if (!joint.Exists())
            Dbg.LogError($"Failed to find joint transform named {inAttachNode.jointName} on avatar {ClassDef?.defName}", this);
        return joint;
    }

    public void ClearSkeletons()
    {
        _bodySkeletonObject = _wingSkeletonObject = null;
        BodySkeletonRootJoint = WingSkeletonRootJoint = null;
        BodySkeletonMap.Clear();
        WingSkeletonMap.Clear();
        WingTraces.Clear();
    }

    public void DestroySkeleton()
    {
        _bodySkeletonObject.OrNull()?.Destroy();
        _wingSkeletonObject.OrNull()?.Destroy();
        ClearSkeletons();
    }
}
