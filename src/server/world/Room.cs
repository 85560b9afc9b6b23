using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>A player or resident, whose creature others in the room see.</summary>
internal interface IInhabitant
{
    /// <summary>The id by which clients know the creature.</summary>
    string ObjectId { get; }
    JsonObject Look { get; }
    Spot Place { get; }

    /// <summary>Belongs to <see cref="Moves"/>.</summary>
    Pastime Pastime { get; set; }
}

/// <summary>One copy of a level, with everybody who is in it.</summary>
internal sealed class Room(int number, string levelDefId, LevelFacts level)
{
    public const int MaxPlayers = 50;

    /// <summary>How far apart creatures stand at least, in metres.</summary>
    private const float CreatureWidth = 0.75f;

    private readonly List<Player> _players = [];

    /// <summary>Never used twice: clients tell by the number that they have changed the room.</summary>
    public int Number { get; } = number;
    public string LevelDefId { get; } = levelDefId;
    public LevelFacts Level { get; } = level;

    /// <summary>The player whose home this is; null for all other rooms.</summary>
    public string? HomeOwner { get; init; }
    public IReadOnlyList<Player> Players => _players;
    public bool IsFull => _players.Count >= MaxPlayers;
    public List<Resident> Residents { get; } = [];
    public List<Thing> Things { get; set; } = Scatter([.. level.Things.Select(thing => new Thing(thing))]);

    /// <summary>How far the level's script has come; see <see cref="QuestScripts"/>. Null if the level has none.</summary>
    internal RoomScript? Script { get; set; }

    /// <summary>The newest chat messages, the oldest of them first.</summary>
    public List<ChatMessage> Messages { get; } = [];

    /// <summary>Decides by chance which things of each group are there.</summary>
    private static List<Thing> Scatter(List<Thing> things)
    {
        foreach (var group in things.Where(static thing => thing.Group.Length > 0).GroupBy(static thing => thing.Group))
        {
            Thing[] places = [.. group];
            RandomNumbers.Shared.Shuffle(places);
            foreach (var place in places.Skip(places[0].GroupCount))
                place.IsAway = true;
        }
        return things;
    }

    /// <summary>A thing that all players share comes back after its use. If it belongs to a group, it may now be at another of its places.</summary>
    /// <returns>The thing at that place.</returns>
    public Thing Replace(Thing used)
    {
        if (used.Group.Length == 0 || !used.IsShared)
            return used;
        Thing[] free = [.. Things.Where(thing => thing.Group == used.Group && thing.IsAway), used];
        var next = free[RandomNumbers.Shared.Next(free.Length)];
        (used.IsAway, next.IsAway) = (true, false);
        return next;
    }

    /// <summary>Whether there is room for a player's creature at a place.</summary>
    public bool IsFree(Spot place, Player guest) =>
        !_players.Exists(player => player != guest && player.IsReady && Vector3.Distance(player.Place.Position, place.Position) < CreatureWidth);

    internal void Add(Player player) => _players.Add(player);

    internal void Remove(Player player) => _players.Remove(player);

    /// <summary>Sends a message to all players who have loaded the level. It is written only once.</summary>
    public void Tell(XtCmd command, ServerMessage message, Player? except = null)
    {
        byte[]? frame = null;
        foreach (var player in _players)
        {
            if (player.IsReady && player != except)
                player.Send(frame ??= Session.ToFrame(XtFrame.Reply(XtFrame.Write(command, message), Number)));
        }
    }
}
