// Lets the feet of the player's creature raise dust and its body make waves.
public partial class ActorBase
{
    private static readonly string[] _footJoints = ["BL_Ball", "BR_Ball", "FL_Ball", "FR_Ball", "L_Ball", "R_Ball"];

    private void InitSurfaceFXNodes()
    {
        foreach (string foot in _footJoints)
        {
            if (GetSkeletonJointTransform(foot) is var joint && joint.Exists())
                joint.SceneObject.GetOrAdd<SurfaceFXTerrainNode>();
        }
        if (GetSkeletonJointTransform("Root") is var root && root.Exists())
            root.SceneObject.GetOrAdd<SurfaceFXWaterNode>();
    }
}
