// The joints of a creature, see ActorSkeleton.
public partial class ActorBase
{
    private readonly ActorSkeleton _skeleton;

    /// <summary>The joints by their original names. If a name occurs twice, the map has the upper joint.</summary>
    public Dictionary<string, ActorBoneInfo> BodySkeletonMap => _skeleton.BodyMap;
    public Dictionary<string, ActorBoneInfo> WingSkeletonMap => _skeleton.WingMap;

    public Transform? BodySkeletonRootJoint => _skeleton.BodyRoot;
    public Transform? BodySkeletonGameNodeJoint => _skeleton.BodyGameNode;
    public Transform? WingSkeletonRootJoint => _skeleton.WingRoot;
    public Transform? WingSkeletonGameNodeJoint => _skeleton.WingGameNode;
    internal Dictionary<string, Transform> WingTraces => _skeleton.WingTraces;

    /// <summary>The points at which cameras look.</summary>
    public Transform? CameraLookBody { get; private set; }
    public Transform? CameraLookHead { get; private set; }
    public Transform? CameraLookTail { get; private set; }

    public event Action<ActorBase>? OnSkeletonsRefreshed;

    public void RefreshSkeletons()
    {
        _skeleton.CollectJoints();
        CameraLookBody = GetSkeletonJointTransform("Body_Camera_Look");
        CameraLookHead = GetSkeletonJointTransform("Head_Camera_Look");
        CameraLookTail = GetSkeletonJointTransform("Tail_Camera_Look");
        OnSkeletonsRefreshed?.Invoke(this);
    }

    /// <summary>Loads the joints of the wings for a creature that had none when it was built.</summary>
    internal IEnumerator BuildMissingWings() => _skeleton.BuildWings();

    /// <summary>Finds a joint by its original name: first in the skeletons, then in the body parts, then in the clothing.</summary>
    public Transform? GetSkeletonJointTransform(string inName)
    {
        if (_skeleton.TryFind(inName, out var joint))
            return joint.bone.OrNull();
        foreach (var part in _bodyParts.All)
        {
            var own = part.GetSkeletonJointTransform(inName);
            if (own.Exists())
                return own;
        }
        foreach (var item in _clothing.Items)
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

    /// <inheritdoc cref="ActorSkeleton.AttachBodyParts"/>
    public void InitJointMatching() => _skeleton.AttachBodyParts();

    public void ClearSkeletons() => _skeleton.Clear();
    public void DestroySkeleton() => _skeleton.Destroy();
}
