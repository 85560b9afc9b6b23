// Lets the feet of the player's creature raise dust and its body make waves.
public partial class ActorBase
{
    private static readonly string[] _footJoints = ["BL_Ball", "BR_Ball", "FL_Ball", "FR_Ball", "L_Ball", "R_Ball"];

    private void InitSurfaceFXNodes()
    {
        bool hasFeet = false;
        foreach (string foot in _footJoints)
        {
            // A skeleton has only some of these joints, so a missing one is skipped in silence.
            // The error below comes only if none of them is found.
            if (GetSkeletonJointTransform(foot).OrNull() is not { } joint)
                continue;
            // GetOrAdd keeps a node that the joint already has, so calling this again doesn't
            // double it.
            joint.SceneObject.GetOrAdd<SurfaceFXTerrainNode>();
            hasFeet = true;
        }
        if (!hasFeet)
            Dbg.LogError($"{ClassDef?.defName} walks without dust and sound: its skeleton has none of the joints {string.Join(", ", _footJoints)}",
                this);
        if (GetSkeletonJointTransform("Root") is var root && root.Exists())
            root.SceneObject.GetOrAdd<SurfaceFXWaterNode>();
    }
}
