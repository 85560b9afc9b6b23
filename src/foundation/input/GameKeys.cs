/// <summary>The keys of small games. They have no effect while the player types a text.</summary>
public static class GameKeys
{
    private static readonly Key[] _lanes = [Key.A, Key.S, Key.D, Key.F];

    public static GameKey Left => new(Key.LeftArrow);
    public static GameKey Right => new(Key.RightArrow);
    public static GameKey Up => new(Key.UpArrow);
    public static GameKey Down => new(Key.DownArrow);

    /// <summary>The main key of a game. In one game it lets the player jump, in another one it turns something.</summary>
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
