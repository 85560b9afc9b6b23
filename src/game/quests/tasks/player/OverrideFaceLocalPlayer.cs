/// <summary>Says what a character turns to: an object, the player, or nothing.</summary>
public sealed class OverrideFaceLocalPlayer : ActionTask
{
    public enum ELookAtType { Target = 0, LocalPlayer = 1, Disabled = 2 }

    public ELookAtType lookAtType;

    /// <summary>Only for <see cref="ELookAtType.Target"/>.</summary>
    public GraphValue<Transform> lookAt = new();

    public override string Info => lookAtType switch
    {
        ELookAtType.Target => $"Make {AgentObject.Name} face {lookAt.Value.OrNull()?.Name}",
        ELookAtType.LocalPlayer => $"Make {AgentObject.Name} face Local Player",
        _ => $"Disable look at for {AgentObject.Name}",
    };

    protected override void OnExecute()
    {
        // Looks at the object and below it first, and on its parents only if nothing is there.
        var face = AgentObject.GetInChildren<FaceLocalPlayer>() ?? AgentObject.GetInParents<FaceLocalPlayer>();
        if (face.Exists())
        {
            // The target is chosen once, when the step runs. An unset lookAt, or a player who
            // isn't there yet, gives null just like Disabled, and the step still succeeds.
            face.Target = lookAtType switch
            {
                ELookAtType.Target => lookAt.Value,
                ELookAtType.LocalPlayer => Avatar_Local.instance.OrNull()?.Transform,
                _ => null,
            };
        }
        else
        {
            Dbg.LogError("OverrideFaceLocalPlayer action could not find a FaceLocalPlayer component. No actions following this will run",
                AgentObject);
        }
        // The result depends only on whether a FaceLocalPlayer was found, not on whether it got a
        // target.
        EndAction(face.Exists());
    }
}
