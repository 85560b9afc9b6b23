/// <summary>Changes the mode of the player's camera.</summary>
public class PlayerCameraMessage(PlayerCameraMode mode) : Message
{
    public readonly PlayerCameraMode mode = mode;
}
