/// <summary>Marks a state that plays an action.</summary>
[NotYetUsed("For people who write animator controllers. The game doesn't read it.")]
public class ActorActionSMB : StateBehaviour
{
    public string stateID = "Unknown";
    public ActorActionType actionType;
    public bool forceThirdPersonCamera = true;
    public bool dontAllowMovement;
}
