/// <summary>A joint, and how it stood when the creature was put together.</summary>
public readonly struct ActorBoneInfo
{
    public readonly Transform bone;

    /// <summary>The skeleton's object: positions are measured in its axes.</summary>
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

    public Vector3 GetBoneLocalPosition() => actorRoot.ToLocal(bone.Position);
    public Vector3 TransformPosition(Vector3 inLocalSpacePos) => actorRoot.ToWorld(inLocalSpacePos);
    public Quaternion GetBoneLocalRotation() => Quaternion.Conjugate(actorRoot.Rotation) * bone.Rotation;
    public Quaternion TransformRotation(Quaternion inLocalSpaceRotation) => actorRoot.Rotation * inLocalSpaceRotation;
    public Vector3 GetBoneScaleOffset() => bone.LocalScale / initialScale;
}
