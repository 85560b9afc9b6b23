/// <summary>Sent when the server has answered whether the player may join a minigame.</summary>
public class MinigameJoinMessage : Message
{
    public bool Success;

    /// <summary>The reason for a refusal, in the player's language.</summary>
    public string Message = "";
}
