using Server;

namespace Tamsel.Server;

/// <summary>Whoever can be seen in a room: players and residents.</summary>
internal interface IInhabitant
{
    /// <summary>What clients call the figure.</summary>
    string ObjectId { get; }

    /// <summary>All that a client must know to show it.</summary>
    WorldObjectInfoMessage Describe();
}

/// <summary>One instance of a level, with those who are in it.</summary>
internal sealed class Room(int number, string levelDefId, LevelFacts level)
{
    public const int MostPlayers = 50;

    private readonly List<Player> _players = [];

    /// <summary>No two rooms ever have the same one: clients notice by it that they have moved.</summary>
    public int Number { get; } = number;
    public string LevelDefId { get; } = levelDefId;
    public LevelFacts Level { get; } = level;
    public IReadOnlyList<Player> Players => _players;
    public List<Resident> Residents { get; } = [];
    public List<Thing> Things { get; } = [.. level.Things.Select(thing => new Thing(thing))];

    /// <summary>The last things said here, the oldest first.</summary>
    public List<ChatMessage> Said { get; } = [];

    internal void Add(Player player) => _players.Add(player);

    internal void Remove(Player player) => _players.Remove(player);

    /// <summary>Sends a message to everybody who has loaded the level.</summary>
    public void Tell(XtCmd command, ServerMessage message, Player? except = null)
    {
        var written = XtFrame.Write(command, message);
        foreach (var player in _players)
        {
            if (player.IsReady && player != except)
                player.Send(written);
        }
    }
}
