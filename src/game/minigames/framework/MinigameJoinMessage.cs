/// <summary>Whether the server lets the player into a game.</summary>
public class MinigameJoinMessage : Message
{
    public bool Success;

    /// <summary>Why not, in the player's language.</summary>
    public string Message = "";
}
