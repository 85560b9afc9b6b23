// Attaches body parts and wings to the skeleton, and applies the proportions of the look.
public partial class ActorBase
{
    private const string LeftWing = "L_Wing_00_Jnt";
    private const string RightWing = "R_Wing_00_Jnt";

    private bool _failedWingJointMatching;

    /// <summary>Attaches the joints of new body parts to the joints of the skeleton.</summary>
    public void InitJointMatching()
    {
        foreach (var part in _attachedBodyParts)
        {
            if (part.initedJointMatching)
                continue;
            part.initedJointMatching = true;
            bool onWings = part.bodyPartNode.defID == ActorBodyPartNodeDefDefines.WINGS && _wingSkeletonObject.Exists();
            part.AttachTo(onWings ? WingSkeletonMap : BodySkeletonMap, BodyTransform);
        }
    }

    /// <summary>The roots of both wings, each with the joint of the body that carries it. Empty without wings.</summary>
    private IEnumerable<(Transform Wing, Transform Shoulder)> FindWings()
    {
        foreach (string name in (string[])[LeftWing, RightWing])
        {
            if (WingSkeletonMap.TryGetValue(name, out var wing) && BodySkeletonMap.TryGetValue(name, out var shoulder))
                yield return (wing.bone, shoulder.bone);
        }
    }

    private void LateUpdateJointMatching()
    {
        _oldBody?.FollowShoulders();
        if (_failedWingJointMatching || BuildState != ActorBuildState.Built)
            return;
        if (_wingSkeletonObject.Exists())
        {
            if (WingSkeletonMap.TryGetValue(LeftWing, out var left) && WingSkeletonMap.TryGetValue(RightWing, out var right)
                && BodySkeletonMap.TryGetValue(LeftWing, out var leftShoulder) && BodySkeletonMap.TryGetValue(RightWing, out var rightShoulder))
            {
                Follow(left.bone, leftShoulder.bone);
                Follow(right.bone, rightShoulder.bone);
                return;
            }
            Dbg.LogError($"Wing skeleton found but required joints are not all there ({LeftWing}, {RightWing}) in Body and Wing skeletons", this);
        }
        _failedWingJointMatching = true;
    }

    internal static void Follow(Transform wing, Transform shoulder)
    {
        wing.Pose = shoulder.Pose;
        wing.LocalScale = shoulder.LocalScale;
    }

    /// <summary>Makes the look have exactly the scale groups that its class has.</summary>
    internal void InitJointScaling()
    {
        if (Info is not { } info || ClassDef is not { } classDef)
            return;
        info.scaleGroups.RemoveAll(group => !classDef.ScaleGroups.Exists(def => def.defID == group.scaleGroupDefID));
        foreach (var def in classDef.ScaleGroups)
        {
            if (info.GetScaleGroupWithDefID(def.defID) is null)
                info.scaleGroups.Add(new ActorInfoScaleGroup { scaleGroupDefID = def.defID });
        }
    }

    private void LateUpdateJointScaling()
    {
        if (Info is not { } info || !BodyAnimator.Exists() || !BodyAnimator.IsOn)
            return;
        foreach (var group in info.scaleGroups)
        {
            if (!group.enabled)
                continue;
            if (group.ScaleGroupDef is not { jsonID.Length: > 0 } def || !BodyAnimator.HasParameter(def.jsonID))
            {
                group.enabled = false;
                continue;
            }
            foreach (var animator in Animators)
            {
                if (animator.HasParameter(def.jsonID))
                    animator.SetFloat(def.jsonID, group.scale);
            }
        }
    }
}
