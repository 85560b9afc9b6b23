using Server;

namespace Tamsel.Server;

/// <summary>Lets players into the levels that consist of a game, and passes on what these games send.</summary>
[ServerPart]
internal sealed class Minigames(WorldFacts facts, Rooms rooms)
{
    private const string NoSuchGame = "df";

    /// <summary>
    /// Raised with the words that a game has sent, the first of which is the command. Games share the names of commands, so each part
    /// that runs a game first looks at the player's room.
    /// </summary>
    public event Action<Player, Room, string[]>? Received;

    [Command(XtCmd.MinigameJoin, Weight = Rooms.WeightOfJoining)]
    public void Join(Player player, MinigameJoinRequest request)
    {
        bool exists = facts.Minigames.Contains(request.LevelDefId);
        player.Send(XtCmd.MinigameJoin, new MinigameJoinResponseMessage(exists ? "" : NoSuchGame));
        if (exists)
            rooms.JoinMinigame(player, request.LevelDefId);
    }

    [Command(XtCmd.MinigameMessage)]
    public void Receive(Player player, MinigameMessageResponseMessage message)
    {
        if (player.Room is { } room && message.Words.Length > 0)
            Received?.Invoke(player, room, message.Words);
    }

    /// <summary>Sends a command to a player's game.</summary>
    public static void Tell(Player player, params string[] words) =>
        player.Send(XtCmd.MinigameMessage, new MinigameMessageResponseMessage(words));
}
