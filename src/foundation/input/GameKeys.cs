/// <summary>The keys of small games. They do nothing while the player writes.</summary>
public static class GameKeys
{
    private static readonly Key[] _lanes = [Key.A, Key.S, Key.D, Key.F];

    public static GameKey Left => new(Key.LeftArrow);
    public static GameKey Right => new(Key.RightArrow);
    public static GameKey Up => new(Key.UpArrow);
    public static GameKey Down => new(Key.DownArrow);

    /// <summary>Jump, turn, stop: whatever the game is about.</summary>
    public static GameKey Act => new(Key.Space);

    /// <param name="index">From 0 to 3, from the left.</param>
    public static GameKey Lane(int index) => new(_lanes[index]);
}

public readonly record struct GameKey(Key Key)
{
    public bool IsHeld => !Typing.IsOn && Keyboard.IsHeld(Key);

    /// <summary>True in the frame in which the key goes down.</summary>
    public bool WasPressed => !Typing.IsOn && Keyboard.WasPressed(Key);
}
