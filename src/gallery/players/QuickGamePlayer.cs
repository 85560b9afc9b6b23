using System.Reflection;

/// <summary>Plays one kind of quick game with keys and mouse, for tests and the scripted visit. Every class derived from this is found.</summary>
public abstract class QuickGamePlayer
{
    private readonly HashSet<Key> _held = [];

    /// <summary>The name of the game's template, and of its button in the list at the fairground.</summary>
    public abstract string Name { get; }

    /// <summary>False for games that players can only win or leave.</summary>
    public virtual bool CanLose => true;

    public static IEnumerable<QuickGamePlayer> All => Assembly.GetExecutingAssembly().GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(QuickGamePlayer)) && !type.IsAbstract)
        .Select(static type => (QuickGamePlayer)Activator.CreateInstance(type)!).OrderBy(static player => player.Name);

    /// <summary>Called in each frame while the game is played.</summary>
    /// <param name="wins">False to play badly on purpose.</param>
    public abstract void Play(QuickGamesBase game, bool wins);

    /// <summary>True while the main mouse button is held.</summary>
    protected bool IsPressed { get; private set; }

    protected static void PointAt(Vector3 place) => Hand.PointAt(new Vector2(place.X, place.Y));

    /// <summary>Points at something in the game and holds the main mouse button there.</summary>
    protected void PressAt(Transform thing)
    {
        PointAt(thing.Position);
        if (!IsPressed)
            Hand.Hold(MouseButton.Left);
        IsPressed = true;
    }

    /// <summary>Holds these keys and lets go of all others, and of the mouse.</summary>
    public void Hold(params ReadOnlySpan<Key> keys)
    {
        if (IsPressed)
            Hand.LetGo(MouseButton.Left);
        IsPressed = false;
        foreach (var key in _held.ToArray())
        {
            if (keys.Contains(key))
                continue;
            Hand.LetGo(key);
            _held.Remove(key);
        }
        foreach (var key in keys)
        {
            if (_held.Add(key))
                Hand.Hold(key);
        }
    }

    /// <summary>Presses a key for one frame if it is the right moment.</summary>
    protected void TapIf(Key key, bool isMoment)
    {
        if (_held.Count > 0 || !isMoment)
            Hold();
        else
            Hold(key);
    }
}
