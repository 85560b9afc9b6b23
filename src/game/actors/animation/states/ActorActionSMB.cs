/// <summary>Marks a state that plays an action. A note for people who write animator controllers; the game doesn't read it.</summary>
public class ActorActionSMB : StateBehaviour
{
    public string stateID = "Unknown";
    public ActorActionType actionType;
    public bool forceThirdPersonCamera = true;
    public bool dontAllowMovement;
}
