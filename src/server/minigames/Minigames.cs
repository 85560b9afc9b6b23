using Server;

namespace Tamsel.Server;

/// <summary>Lets players into the levels that consist of a game, and passes on what these games send.</summary>
[ServerPart]
internal sealed class Minigames
{
    private const string NoSuchGame = "df";

    private readonly Turns _turns;
    private readonly WorldFacts _facts;
    private readonly Rooms _rooms;
    private readonly Store _store;

    public Minigames(Turns turns, WorldFacts facts, Rooms rooms, Players players, Store store)
    {
        (_turns, _facts, _rooms, _store) = (turns, facts, rooms, store);
        players.Came += RestoreOrigin;
        rooms.Joined += KeepOrigin;
    }

    /// <summary>Another program may run the server before the player leaves the room.</summary>
    private void KeepOrigin(Player player) => _store.Run("INSERT OR REPLACE INTO origins (owner, session, level) VALUES (?, ?, ?)",
        player.Uuid, player.SessionId, player.PreviousLevel);

    /// <summary>After a lost connection, players still leave a game, or a home that closes, to where they came from.</summary>
    private void RestoreOrigin(Player player)
    {
        var (session, level) = _store.First("SELECT session, level FROM origins WHERE owner = ?",
            static row => (row.GetInt32(0), row.GetString(1)), player.Uuid);
        if (level is not null && session == player.FormerSessionId)
            player.PreviousLevel = level;
    }

    /// <summary>
    /// Raised with the words that a game has sent, the first of which is the command. Games share the names of commands, so each part
    /// that runs a game first looks at the player's room.
    /// </summary>
    public event Action<Player, Room, string[]>? Received;

    [Command(XtCmd.MinigameJoin, Weight = Rooms.WeightOfJoining)]
    public void Join(Player player, MinigameJoinRequest request)
    {
        bool exists = _facts.Minigames.Contains(request.LevelDefId);
        player.Send(XtCmd.MinigameJoin, new MinigameJoinResponseMessage(exists ? "" : NoSuchGame));
        if (exists)
            _rooms.JoinMinigame(player, request.LevelDefId);
    }

    [Command(XtCmd.MinigameMessage)]
    public void Receive(Player player, MinigameMessageResponseMessage message)
    {
        if (player.Room is { } room && message.Words.Length > 0)
            _turns.Tell(Received, hear => hear(player, room, message.Words));
    }

    /// <summary>Sends a command to a player's game.</summary>
    public static void Tell(Player player, CasualGameCommand message) => player.Send(XtCmd.MinigameMessage, message);

    /// <summary>Reads the words of a game as one of its messages. Null if they are none: wrong messages are ignored.</summary>
    public static T? Read<T>(string[] words, Func<INetMessageReader, T> read) where T : CasualGameCommand
    {
        try
        {
            var message = read(new XtReader([XtCmdEx.Cmd(XtCmd.MinigameMessage), "", .. words], XtReader.FirstField));
            return message.Data.HasNext ? null : message;
        }
        catch (Exception problem) when (problem is FormatException or OverflowException or IndexOutOfRangeException)
        {
            return null;
        }
    }
}
