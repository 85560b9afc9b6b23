/// <summary>The keys and gamepad buttons of small games. Keys have no effect while the player types a text.</summary>
public static class GameKeys
{
    /// <summary>How far the stick must be tilted to count as a direction.</summary>
    private const float Tilt = 0.4f;

    private static readonly GameKey[] _lanes =
        [new(Key.A, PadButton.Left), new(Key.S, PadButton.Up), new(Key.D, PadButton.West), new(Key.F, PadButton.North)];

    public static GameKey Left => new(Key.LeftArrow, PadButton.Left);
    public static GameKey Right => new(Key.RightArrow, PadButton.Right);
    public static GameKey Up => new(Key.UpArrow, PadButton.Up);
    public static GameKey Down => new(Key.DownArrow, PadButton.Down);

    /// <summary>The main key of a game. In one game it lets the player jump, in another one it turns something.</summary>
    public static GameKey Act => new(Key.Space, PadButton.South);

    /// <summary>-1 while the player steers to the left, 1 to the right, otherwise 0. The gamepad's left stick steers too.</summary>
    public static int Sideways
    {
        get
        {
            int way = (Right.IsHeld ? 1 : 0) - (Left.IsHeld ? 1 : 0);
            for (int i = 0; way == 0 && i < Gamepads.All.Count; i++)
                way = Gamepads.All[i].LeftStick.X is var x && MathF.Abs(x) > Tilt ? MathF.Sign(x) : 0;
            return way;
        }
    }

    /// <param name="index">From 0 to 3, from the left.</param>
    public static GameKey Lane(int index) => _lanes[index];
}

public readonly record struct GameKey(Key Key, PadButton Button)
{
    /// <summary>True for at least one frame: on slow frames, a key can be pressed and let go before the game looks at it.</summary>
    public bool IsHeld
    {
        get
        {
            bool isHeld = WasPressed || !Typing.IsOn && Keyboard.IsHeld(Key);
            for (int i = 0; i < Gamepads.All.Count; i++)
                isHeld |= Gamepads.All[i].IsHeld(Button);
            return isHeld;
        }
    }

    /// <summary>True in the frame in which the key or button goes down.</summary>
    public bool WasPressed
    {
        get
        {
            bool isPressed = !Typing.IsOn && Keyboard.WasPressed(Key);
            for (int i = 0; i < Gamepads.All.Count; i++)
                isPressed |= Gamepads.All[i].WasPressed(Button);
            return isPressed;
        }
    }
}
