/// <summary>Tells players what to press for an action, on the device that they used last.</summary>
public static class ControlHint
{
    /// <summary>Whether the player's last press was on a gamepad.</summary>
    public static bool ShowsGamepad { get; private set; }

    /// <summary>The name of the key or button for an action, such as "E". Empty if it has none.</summary>
    public static string NameOf(int action)
    {
        var device = ShowsGamepad ? ControllerKind.Joystick : ControllerKind.Keyboard;
        foreach (var map in TamselInputManager.InputPlayer.Maps)
        {
            if (map.Controller == device && map.Find(action) is { IsAxis: false } binding)
                return ShowsGamepad ? NameOf(binding.Pad) : Keyboard.NameOf(binding.Key);
        }
        return "";
    }

    private static string NameOf(PadInput button) => button switch
    {
        PadInput.South => "A",
        PadInput.East => "B",
        PadInput.West => "X",
        PadInput.North => "Y",
        _ => button.ToString(),
    };

    /// <summary>Called in each frame.</summary>
    internal static void NoteDevice()
    {
        if (Keyboard.AnyPressed || Mouse.WasPressed(MouseButton.Left) || Mouse.WasPressed(MouseButton.Right))
            ShowsGamepad = false;
        foreach (var pad in TamselInputManager.InputPlayer.Gamepads)
            ShowsGamepad |= pad.AnyPressed;
    }
}
