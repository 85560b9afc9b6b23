namespace Tamsel.Engine;

/// <summary>The connected gamepads, in the order in which they were plugged in.</summary>
public static class Gamepads
{
    private static readonly List<Gamepad> _all = [];

    public static IReadOnlyList<Gamepad> All => _all;

    public static event Action<Gamepad>? Connected;

    /// <summary>The gamepad is still in <see cref="All"/>, with all buttons released.</summary>
    public static event Action<Gamepad>? Disconnecting;
    public static event Action<Gamepad>? Disconnected;

    internal static Gamepad? Find(int id)
    {
        foreach (var pad in _all)
        {
            if (pad.Id == id)
                return pad;
        }
        return null;
    }

    internal static void BeginFrame()
    {
        foreach (var pad in _all)
            pad.BeginFrame();
    }

    internal static bool Add(int id, string name)
    {
        if (Find(id) is not null)
            return false;
        var pad = new Gamepad(id, name);
        _all.Add(pad);
        Connected?.Invoke(pad);
        return true;
    }

    /// <summary>Does as if a gamepad had been unplugged. The game ignores it until it is plugged in again.</summary>
    /// <returns>False if there is no such gamepad.</returns>
    public static bool Remove(int id)
    {
        if (Find(id) is not { } pad)
            return false;
        pad.Rest();
        Disconnecting?.Invoke(pad);
        pad.IsConnected = false;
        _all.Remove(pad);
        Disconnected?.Invoke(pad);
        return true;
    }

    internal static void Clear()
    {
        _all.Clear();
        Connected = Disconnecting = Disconnected = null;
    }
}
