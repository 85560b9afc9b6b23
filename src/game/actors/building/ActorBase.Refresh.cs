// What follows a change of the look without a new build.
public partial class ActorBase
{
    public void SetDirty(ActorInfoDirtyType inType, bool inValue) { }

    public void SetAllDirty(bool inValue) { }

    private void MUpdateMaterial() { }

    private void UpdateLighting(bool inForced) { }

    private void MUpdateBodyParts() { }

    private void LateUpdateJointScaling() { }

    private void LateUpdateJointMatching() { }
}
