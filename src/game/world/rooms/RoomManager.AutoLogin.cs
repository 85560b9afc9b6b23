/// <summary>Logging in without asking: after a change of node, or when the game had to start over.</summary>
public partial class RoomManager
{
    /// <returns>Whether the player is in, and on the way to the world.</returns>
    private Task<bool> LogInAgain() => Task.FromResult(false);
}
