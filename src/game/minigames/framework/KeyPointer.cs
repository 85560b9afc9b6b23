/// <summary>
/// Moves the mouse pointer by keys or by a gamepad's right stick, and presses the mouse button by another key. So games that are made for the
/// mouse can be played without one.
/// </summary>
public class KeyPointer : BehaviourBase
{
    /// <summary>In points per second. The pointer begins slowly, so that players can aim with short presses.</summary>
    private const float SlowSpeed = 240, FastSpeed = 1500;
    private const float SecondsToFast = 0.8f;

    /// <summary>
    /// How much of the first frame of a press counts, in seconds. On slow frames, a short press would otherwise move the pointer too far.
    /// </summary>
    private const float LongestBeginning = 0.05f;

    /// <summary>In seconds. After a longer frame, nobody knows how far the pointer should have gone.</summary>
    private const float LongestFrame = 0.1f;

    private static readonly Key[] _ways = [Key.W, Key.A, Key.S, Key.D];
    private static readonly GameKey _button = new(Key.E, PadButton.RightShoulder), _rightButton = new(Key.Q, PadButton.LeftShoulder);

    /// <summary>Whether another key presses the right mouse button.</summary>
    [Authored] private bool _hasRightButton;

    private readonly HashSet<MouseButton> _pressed = [];
    private Vector2 _place;
    private float _seconds;

    private static string Stick => LocalizationChartData.GetString(LocalizationDefDefines.PAD_RIGHTSTICK);

    /// <summary>Tells players which keys to use, or which parts of the gamepad.</summary>
    public static string Hint => ControlHint.ShowsGamepad
        ? LocalizationChartData.Format(LocalizationDefDefines.GAMES_BYGAMEPAD, Stick, "RB")
        : LocalizationChartData.Format(LocalizationDefDefines.GAMES_WITHOUTMOUSE, string.Join(' ', _ways.Select(Keyboard.NameOf)),
            Keyboard.NameOf(_button.Key));

    /// <summary>The words for the device in use. Without words for gamepads, says how a gamepad moves the pointer that plays the game.</summary>
    public static string Choose(LocalizedText keys, LocalizedText pad, LocalizedText touch) =>
        ControlHint.ShowsGamepad && pad.ToString().Length == 0 ? $"{Stick}, RB" : ControlHint.Choose(keys, pad, touch);

    protected override void OnUpdate()
    {
        if (!Cursor.IsLocked)
            Move(Way());
        Press(MouseButton.Left, _button.IsHeld && !Cursor.IsLocked);
        Press(MouseButton.Right, _hasRightButton && _rightButton.IsHeld && !Cursor.IsLocked);
    }

    protected override void OnDisable()
    {
        Press(MouseButton.Left, false);
        Press(MouseButton.Right, false);
    }

    private static Vector2 Way()
    {
        var way = Vector2.Zero;
        if (GameKeys.TakesKeys)
            way = new Vector2(Held(Key.D) - Held(Key.A), Held(Key.W) - Held(Key.S));
        var pads = GameKeys.Pads;
        for (int i = 0; i < pads.Count; i++)
            way += pads[i].RightStick;
        return way.Length() > 1 ? Vector2.Normalize(way) : way;

        // A short press on a slow frame moves the pointer, too.
        static int Held(Key key) => Keyboard.IsHeld(key) || Keyboard.WasPressed(key) ? 1 : 0;
    }

    private void Move(Vector2 way)
    {
        if (way == Vector2.Zero)
        {
            _seconds = 0;
            return;
        }
        // The system rounds the cursor's place, and slow movements would get lost.
        float seconds = MathF.Min(Clock.UnscaledDeltaTime, LongestFrame);
        if (_seconds == 0)
            (_place, seconds) = (Mouse.Position, MathF.Min(seconds, LongestBeginning));
        _seconds += seconds;
        float speed = Maths.Lerp(SlowSpeed, FastSpeed, Math.Min(_seconds / SecondsToFast, 1));
        _place = Vector2.Clamp(_place + way * speed * seconds, Vector2.Zero, Screen.Size);
        Cursor.MoveTo(_place);
    }

    private void Press(MouseButton button, bool isPressed)
    {
        if (!(isPressed ? _pressed.Add(button) : _pressed.Remove(button)))
            return;
        if (isPressed)
            ControlHint.ExpectClickByKeys();
        Devices.Send(isPressed ? InputEvent.MouseDown(button) : InputEvent.MouseUp(button));
    }
}
