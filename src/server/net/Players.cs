namespace Tamsel.Server;

/// <summary>Who is in the game right now.</summary>
[ServerPart]
internal sealed class Players(Rooms rooms)
{
    private readonly Dictionary<string, Player> _players = [];

    public Player? Find(string uuid) => _players.GetValueOrDefault(uuid);

    public IReadOnlyCollection<Player> All => _players.Values;

    public event Action<Player>? Came, Left;

    internal void Enter(Player player)
    {
        _players.Add(player.Uuid, player);
        Came?.Invoke(player);
    }

    /// <summary>Does nothing for a player whose place another session has taken.</summary>
    internal void Leave(Player player)
    {
        if (_players.GetValueOrDefault(player.Uuid) != player)
            return;
        rooms.Leave(player);
        _players.Remove(player.Uuid);
        Left?.Invoke(player);
    }
}
