namespace Tamsel.Engine;

/// <summary>Turns what devices do into the game's numbered actions, for each player.</summary>
public static class ActionInput
{
    private static readonly List<ActionPlayer> _players = [];
    private static ActionSetup? _setup;

    /// <summary>False until a setup is in use; until then no player has any maps.</summary>
    public static bool IsReady => _setup is not null;

    /// <summary>Once a frame, before the actions are worked out: the moment to move the elements of custom controllers.</summary>
    public static event Action? ReadingSources;

    /// <summary>Begins anew with these maps, for players who have been asked for and those to come.</summary>
    public static void Use(ActionSetup setup)
    {
        _setup = setup;
        foreach (var player in _players)
            player.Use(setup);
    }

    /// <summary>The player of this number; made when first asked for. Player 0 gets every gamepad.</summary>
    public static ActionPlayer Player(int id)
    {
        foreach (var player in _players)
        {
            if (player.Id == id)
                return player;
        }
        var made = new ActionPlayer(id);
        if (_setup is not null)
            made.Use(_setup);
        if (id == 0)
            made.Take(Gamepads.All);
        _players.Add(made);
        return made;
    }

    /// <summary>No player uses this gamepad any more, until it is plugged in again.</summary>
    public static void RemoveFromPlayers(int gamepad)
    {
        foreach (var player in _players)
            player.Drop(gamepad);
    }

    internal static void Start()
    {
        _players.Clear();
        _setup = null;
        ReadingSources = null;
        Gamepads.Connected += static pad =>
        {
            var first = Player(0);
            if (!first.Gamepads.Contains(pad))
                first.Take([pad]);
        };
        Gamepads.Disconnected += static pad => RemoveFromPlayers(pad.Id);
    }

    internal static void Update()
    {
        foreach (var player in _players)
            player.BeginFrame();
        Raise(ReadingSources);
        // Handlers may ask for new players: those begin in the next frame.
        int count = _players.Count;
        for (int i = 0; i < count; i++)
            _players[i].Update();
        for (int i = 0; i < count; i++)
            _players[i].Report();
    }

    /// <summary>One failing listener does not keep the others from theirs.</summary>
    private static void Raise(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}
