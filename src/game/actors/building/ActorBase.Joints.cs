// Moves the joints that no animation moves, and applies the proportions of the look.
public partial class ActorBase
{
    private void LateUpdateJointMatching()
    {
        // The old body stays visible while the next one is being built, so its shoulders are
        // followed in every build state. The wings of the new skeleton have to wait until it is
        // complete.
        _oldBody?.FollowShoulders();
        if (BuildState == ActorBuildState.Built)
            _skeleton.MoveWings();
    }

    /// <summary>Makes the look have exactly the scale groups that its class has.</summary>
    internal void InitJointScaling()
    {
        if (Info is not { } info || ClassDef is not { } classDef)
            return;
        // Groups that the class knows keep their scale. Only foreign ones go, and missing ones are
        // added below with their default values.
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
                // Switching the group off saves the search in later frames. It stays off until
                // something enables it again.
                group.enabled = false;
                continue;
            }
            foreach (var animator in Animators)
            {
                // The body's animator has the parameter, but the others need not have it, so each
                // one is asked.
                if (animator.HasParameter(def.jsonID))
                    animator.SetFloat(def.jsonID, group.scale);
            }
        }
    }
}
