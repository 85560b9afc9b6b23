/// <summary>Marks a state that plays an action. Nothing reads the settings yet.</summary>
public class ActorActionSMB : StateBehaviour
{
    public string stateID = "Unknown";
    public ActorActionType actionType;
    public bool forceThirdPersonCamera = true;
    public bool dontAllowMovement;
}
