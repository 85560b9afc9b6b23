namespace Tamsel.Engine;

/// <summary>The state of the keys. Typed text comes through <see cref="Devices.Events"/> instead.</summary>
public static class Keyboard
{
    internal static readonly ButtonStates Keys = new(512);

    public static bool IsHeld(Key key) => Keys.IsHeld((int)key);

    /// <summary>True if the key was pressed in this frame. Repeats of a held key don't count.</summary>
    public static bool WasPressed(Key key) => Keys.WasPressed((int)key);
    public static bool WasReleased(Key key) => Keys.WasReleased((int)key);

    public static bool AnyHeld => Keys.HeldCount > 0;
    public static bool AnyPressed => Keys.AnyPressed;

    /// <summary>Tells which letter a key has in the system's keyboard layout. Null without a window.</summary>
    internal static Func<Key, char>? Layout { get; set; }

    /// <summary>What the player's keyboard prints on a key: its letter or sign, or an English name such as "Space".</summary>
    public static string NameOf(Key key) =>
        Layout?.Invoke(key) is > ' ' and var letter ? char.ToUpperInvariant(letter).ToString() : key.ToString();

    public static KeyModifiers Modifiers
    {
        get
        {
            var held = KeyModifiers.None;
            if (IsHeld(Key.LeftShift) || IsHeld(Key.RightShift))
                held |= KeyModifiers.Shift;
            if (IsHeld(Key.LeftControl) || IsHeld(Key.RightControl))
                held |= KeyModifiers.Control;
            if (IsHeld(Key.LeftAlt) || IsHeld(Key.RightAlt))
                held |= KeyModifiers.Alt;
            if (IsHeld(Key.LeftCommand) || IsHeld(Key.RightCommand))
                held |= KeyModifiers.Command;
            if ((held & (OperatingSystem.IsMacOS() ? KeyModifiers.Command : KeyModifiers.Control)) != 0)
                held |= KeyModifiers.Shortcut;
            return held;
        }
    }
}
