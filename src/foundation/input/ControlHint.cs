/// <summary>Tells players what to press for an action, on the device that they used last.</summary>
public static class ControlHint
{
    /// <summary>How far a stick must be tilted to count. Old ones never rest exactly in the middle.</summary>
    private const float MinTilt = 0.5f;

    /// <summary>Whether the player has used a gamepad last.</summary>
    public static bool ShowsGamepad { get; private set; }

    /// <summary>The frame of the last mouse click that came from a key or gamepad button.</summary>
    private static int _frameOfClickByKeys = -1;

    /// <summary>Whether the player hasn't used a button of the mouse since.</summary>
    private static bool _clicksByKeys;

    /// <summary>True for players who use a gamepad, or who clicked by a key last. They need to see which button is selected.</summary>
    public static bool IsWithoutMouse => ShowsGamepad || _clicksByKeys;

    /// <summary>The name of the key, button or stick for an action, such as "E". Empty if it has none.</summary>
    public static string NameOf(int action) => action switch
    {
        InputMapConsts.Move_Horizontal or InputMapConsts.Move_Vertical => ShowsGamepad ? Text(LocalizationDefDefines.PAD_LEFTSTICK) : WalkingKeys,
        InputMapConsts.CameraOrbit => Text(ShowsGamepad ? LocalizationDefDefines.PAD_RIGHTSTICK : LocalizationDefDefines.SETTINGS_KEY_RIGHTMOUSE),
        InputMapConsts.CameraZoom => Text(ShowsGamepad ? LocalizationDefDefines.PAD_TRIGGERS : LocalizationDefDefines.SETTINGS_KEY_WHEEL),
        // Nobody writes with a gamepad alone, but it opens the chat.
        InputMapConsts.SelectChat when ShowsGamepad => NameOf(InputMapConsts.ToggleChat),
        // No button of the gamepad opens these directly. Players select them on the HUD.
        InputMapConsts.OpenSketches or InputMapConsts.OpenStarShop when ShowsGamepad => NameOf(InputMapConsts.SelectHud),
        _ when Find(action, isNegative: false) is { IsAxis: false } binding => ShowsGamepad ? NameOf(binding.Pad) : NameOf(binding.Key),
        _ => "",
    };

    /// <summary>The words for the device in use. Without words for gamepads or touch screens, players read those for the keyboard.</summary>
    public static string Choose(LocalizedText keys, LocalizedText pad, LocalizedText touch)
    {
        var own = ShowsGamepad ? pad : CorePlatformManager.IsMobilePlatform() ? touch : keys;
        return own.ToString() is { Length: > 0 } text ? text : keys.ToString();
    }

    private static string WalkingKeys => string.Join(' ',
        from key in new[] { (InputMapConsts.Move_Vertical, false), (InputMapConsts.Move_Horizontal, true), (InputMapConsts.Move_Vertical, true),
            (InputMapConsts.Move_Horizontal, false) }
        let binding = Find(key.Item1, key.Item2)
        where binding is not null
        select NameOf(binding.Key));

    private static Binding? Find(int action, bool isNegative)
    {
        var device = ShowsGamepad ? ControllerKind.Joystick : ControllerKind.Keyboard;
        foreach (var map in TamselInputManager.InputPlayer.Maps)
        {
            if (map.Controller == device && map.Bindings.Find(binding => binding.Action == action && binding.Negative == isNegative) is { } found)
                return found;
        }
        return null;
    }

    private static string NameOf(Key key) => key switch
    {
        Key.Space => Text(LocalizationDefDefines.SETTINGS_KEY_SPACE),
        Key.Enter => Text(LocalizationDefDefines.SETTINGS_KEY_ENTER),
        Key.LeftShift => Text(LocalizationDefDefines.SETTINGS_KEY_SHIFT),
        Key.Escape => "Esc",
        _ => Keyboard.NameOf(key),
    };

    private static string NameOf(PadInput button) => button switch
    {
        PadInput.South => "A",
        PadInput.East => "B",
        PadInput.West => "X",
        PadInput.North => "Y",
        PadInput.LeftShoulder => "LB",
        PadInput.RightShoulder => "RB",
        PadInput.LeftStick => Text(LocalizationDefDefines.PAD_PRESSLEFTSTICK),
        PadInput.RightStick => Text(LocalizationDefDefines.PAD_PRESSRIGHTSTICK),
        PadInput.Up => Text(LocalizationDefDefines.PAD_UP),
        PadInput.Down => Text(LocalizationDefDefines.PAD_DOWN),
        PadInput.Left => Text(LocalizationDefDefines.PAD_LEFT),
        PadInput.Right => Text(LocalizationDefDefines.PAD_RIGHT),
        _ => button.ToString(),
    };

    private static string Text(string id) => LocalizationChartData.GetString(id);

    /// <summary>Call this when a game turns a key or gamepad button into a mouse click. The player hasn't taken up the mouse.</summary>
    public static void ExpectClickByKeys() => (_frameOfClickByKeys, _clicksByKeys) = (Clock.FrameCount + 1, true);

    /// <summary>Called in each frame.</summary>
    internal static void NoteDevice()
    {
        bool showedGamepad = ShowsGamepad;
        bool usesMouse = (Mouse.WasPressed(MouseButton.Left) || Mouse.WasPressed(MouseButton.Right)) && Clock.FrameCount != _frameOfClickByKeys;
        _clicksByKeys &= !usesMouse;
        if (Keyboard.AnyPressed || usesMouse)
            ShowsGamepad = false;
        // A gamepad's button clicks, too. The player must see where.
        if (Mouse.AnyPressed || Mouse.Delta != default)
            Cursor.IsResting = false;
        var pads = TamselInputManager.InputPlayer.Gamepads;
        for (int i = 0; i < pads.Count; i++)
        {
            var pad = pads[i];
            bool walks = pad.LeftStick.Length() > MinTilt;
            ShowsGamepad |= pad.AnyPressed || walks || pad.RightStick.Length() > MinTilt;
            // The arrow would lie over the creature that the gamepad moves.
            Cursor.IsResting |= walks;
        }
        if (ShowsGamepad != showedGamepad)
            CoreMessageManager.SendMessage(new ControlDeviceChangedMessage());
    }
}
