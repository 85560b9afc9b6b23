namespace Tamsel.Server;

/// <summary>The players who are logged in to the game.</summary>
[ServerPart]
internal sealed class Players
{
    /// <summary>Players who have lost the connection come back within this time. A little longer than clients try to connect again.</summary>
    internal static readonly TimeSpan LongestAbsence = TimeSpan.FromSeconds(12);

    private readonly Dictionary<string, Player> _players = [];
    private readonly Turns _turns;
    private readonly Rooms _rooms;

    /// <summary>The content that the clients of players without a connection know. They still know it when the connection is repaired.</summary>
    private readonly Interrupted<WorldFacts> _contents;

    public Players(Turns turns, Rooms rooms, Tokens tokens, TimeProvider time)
    {
        (_turns, _rooms, _contents) = (turns, rooms, new(time));
        tokens.Revoked += EndSession;
    }

    public IReadOnlyCollection<Player> All => _players.Values;

    public event Action<Player>? Came, Left;

    public Player? Find(string uuid) => _players.GetValueOrDefault(uuid);

    internal void Enter(Player player)
    {
        _players.Add(player.Uuid, player);
        if (_contents.TryTake(player, out var known))
            player.Content = known;
        _turns.Tell(Came, hear => hear(player));
    }

    /// <summary>Does nothing if the player has gone on in another session meanwhile.</summary>
    internal void Leave(Player player)
    {
        if (_players.GetValueOrDefault(player.Uuid) != player)
            return;
        _rooms.Leave(player);
        _players.Remove(player.Uuid);
        _contents.Keep(player, player.Content);
        _turns.Tell(Left, hear => hear(player));
    }

    private void EndSession(string uuid)
    {
        if (Find(uuid) is not { } player)
            return;
        Leave(player);
        player.Session.End("The account's password has changed.");
    }
}
