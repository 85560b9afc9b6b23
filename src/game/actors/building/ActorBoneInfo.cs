/// <summary>A joint, and the pose that it had when the creature was built.</summary>
public readonly struct ActorBoneInfo
{
    public readonly Transform bone;

    /// <summary>The root of the skeleton. Positions and rotations are relative to it.</summary>
    public readonly Transform actorRoot;
    public readonly Vector3 initialPos;
    public readonly Quaternion initialRot;
    public readonly Vector3 initialScale;

    public ActorBoneInfo(Transform bone, Transform actorRoot)
    {
        (this.bone, this.actorRoot) = (bone, actorRoot);
        initialPos = GetBoneLocalPosition();
        initialRot = GetBoneLocalRotation();
        initialScale = bone.LocalScale;
    }

    /// <summary>Lets the joint follow a joint of the creature. Its new name keeps searches for the creature's joint from finding this one.</summary>
    internal void AttachTo(Transform target, string newName)
    {
        bone.Name = newName;
        bone.SetParentAndResetToZero(target);
    }

    public Vector3 GetBoneLocalPosition() => actorRoot.ToLocal(bone.Position);

    [NotYetUsed("For things that hang on a bone without being its child.")]
    public Vector3 TransformPosition(Vector3 inLocalSpacePos) => actorRoot.ToWorld(inLocalSpacePos);

    public Quaternion GetBoneLocalRotation() => Quaternion.Conjugate(actorRoot.Rotation) * bone.Rotation;

    [NotYetUsed("For things that hang on a bone without being its child.")]
    public Quaternion TransformRotation(Quaternion inLocalSpaceRotation) => actorRoot.Rotation * inLocalSpaceRotation;

    [NotYetUsed("For things that hang on a bone without being its child.")]
    public Vector3 GetBoneScaleOffset() => bone.LocalScale / initialScale;
}
