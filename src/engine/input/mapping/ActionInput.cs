namespace Tamsel.Engine;

/// <summary>Translates device input into the game's numbered actions, for each player.</summary>
public static class ActionInput
{
    private static readonly List<ActionPlayer> _players = [];
    private static ActionSetup? _setup;

    /// <summary>False until <see cref="Use"/> is called; players have no maps before.</summary>
    public static bool IsReady => _setup is not null;

    /// <summary>Raised each frame before actions are updated. Code that drives a custom controller sets its values here.</summary>
    public static event Action? ReadingSources;

    /// <summary>Gives all players fresh copies of these maps, including players that are created later.</summary>
    public static void Use(ActionSetup setup)
    {
        _setup = setup;
        foreach (var player in _players)
            player.Use(setup);
    }

    /// <summary>The player with this number, created at its first use. Player 0 gets every gamepad.</summary>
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
        Gamepads.Disconnected += static pad => _players.ForEach(player => player.Drop(pad.Id));
    }

    internal static void Update()
    {
        foreach (var player in _players)
            player.BeginFrame();
        Raise(ReadingSources);
        // Listeners may create new players. Those are updated from the next frame on.
        int count = _players.Count;
        for (int i = 0; i < count; i++)
            _players[i].Update();
        for (int i = 0; i < count; i++)
            _players[i].RaisePressed();
    }

    /// <summary>Calls all listeners, even if one of them throws.</summary>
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
