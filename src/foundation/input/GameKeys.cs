/// <summary>
/// The keys and gamepad buttons of small games. They have no effect behind a message or question, and keys have none while the player types a
/// text.
/// </summary>
public static class GameKeys
{
    /// <summary>How far the stick must be tilted to count as a direction.</summary>
    private const float Tilt = 0.4f;

    /// <summary>The longest time between the two presses of a double click, in seconds.</summary>
    private const float DoubleClick = 0.4f;

    private static readonly GameKey[] _lanes =
        [new(Key.A, PadButton.Left), new(Key.S, PadButton.Up), new(Key.D, PadButton.West), new(Key.F, PadButton.North)];

    // The letters are the keys for walking. Players come to the games from the world, and still have their hand there.
    public static GameKey Left => new(Key.LeftArrow, PadButton.Left, Key.A);
    public static GameKey Right => new(Key.RightArrow, PadButton.Right, Key.D);
    public static GameKey Up => new(Key.UpArrow, PadButton.Up, Key.W);
    public static GameKey Down => new(Key.DownArrow, PadButton.Down, Key.S);

    /// <summary>The main key of a game. In one game it lets the player jump, in another one it turns something.</summary>
    public static GameKey Act => new(Key.Space, PadButton.South);

    /// <summary>-1 while the player steers to the left, 1 to the right, otherwise 0. The gamepad's left stick steers too.</summary>
    public static int Sideways => Way(Left, Right, PadAxis.LeftX);

    /// <summary>-1 while the player steers down, 1 up, otherwise 0. The gamepad's left stick steers too.</summary>
    public static int Upwards => Way(Down, Up, PadAxis.LeftY);

    private static int Way(GameKey back, GameKey forth, PadAxis stick)
    {
        int way = (forth.IsHeld ? 1 : 0) - (back.IsHeld ? 1 : 0);
        for (int i = 0; way == 0 && i < Pads.Count; i++)
            way = Pads[i].Axis(stick) is var tilt && MathF.Abs(tilt) > Tilt ? MathF.Sign(tilt) : 0;
        return way;
    }

    public static bool TakesKeys => !Typing.IsOn && !CoreWindowManager.IsPopupInFront;

    /// <summary>True in the frame in which the mouse or a finger is pressed, unless a message or question is in front.</summary>
    public static bool WasMousePressed => !CoreWindowManager.IsPopupInFront && Mouse.WasPressed(MouseButton.Left);

    /// <summary>True in the frame in which the mouse or a finger is pressed beside all buttons.</summary>
    public static bool WasClicked => Mouse.WasPressed(MouseButton.Left) && IsFree(Mouse.PressPlace(MouseButton.Left));

    /// <summary>Waits for some seconds, or until the player presses the main key or clicks beside all buttons.</summary>
    public static IEnumerator Pause(float seconds)
    {
        // A double click doesn't end the pause that it has begun.
        for (float gone = 0; gone < seconds && (gone < DoubleClick || !WasClicked && !Act.WasPressed); gone += Clock.DeltaTime)
            yield return null;
    }

    /// <summary>
    /// For games with two keys in turn. With the mouse, its two buttons take their place, and on touch screens the two halves of the screen.
    /// </summary>
    public static bool WasSideTapped(bool isRight)
    {
        if (!Mouse.FollowsTouch)
        {
            var button = isRight ? MouseButton.Right : MouseButton.Left;
            return Mouse.WasPressed(button) && IsFree(Mouse.PressPlace(button));
        }
        foreach (var touch in Touches.All)
        {
            if (touch.Phase == TouchPhase.Began && touch.Position.X > Screen.Width / 2 == isRight && IsFree(touch.Position))
                return true;
        }
        return false;
    }

    private static bool IsFree(Vector2 place) =>
        !CoreWindowManager.IsPopupInFront && TamselInputManager.instance.OrNull()?.GetCurrentClickCandidates(place).Count is null or 0;

    /// <summary>No gamepads while a popup needs them.</summary>
    public static IReadOnlyList<Gamepad> Pads => CoreWindowManager.IsPopupInFront ? [] : Gamepads.All;

    /// <param name="index">From 0 to 3, from the left.</param>
    public static GameKey Lane(int index) => _lanes[index];
}

/// <param name="Other">A second key that does the same, or none.</param>
public readonly record struct GameKey(Key Key, PadButton Button, Key Other = Key.None)
{
    /// <summary>True for at least one frame: on slow frames, a key can be pressed and let go before the game looks at it.</summary>
    public bool IsHeld
    {
        get
        {
            bool isHeld = WasPressed || GameKeys.TakesKeys && (Keyboard.IsHeld(Key) || Keyboard.IsHeld(Other));
            var pads = GameKeys.Pads;
            for (int i = 0; i < pads.Count; i++)
                isHeld |= pads[i].IsHeld(Button);
            return isHeld;
        }
    }

    /// <summary>True in the frame in which the key or button goes down.</summary>
    public bool WasPressed
    {
        get
        {
            bool isPressed = GameKeys.TakesKeys && (Keyboard.WasPressed(Key) || Keyboard.WasPressed(Other));
            var pads = GameKeys.Pads;
            for (int i = 0; i < pads.Count; i++)
                isPressed |= pads[i].WasPressed(Button);
            return isPressed;
        }
    }
}
