/// <summary>
/// Hides the HUD, or takes an earlier request to hide it back. The HUD shows when all requests are taken back. The
/// constructor counts the request; sending the message makes the parts of the HUD update.
/// </summary>
public class HideHUDCommand : Message
{
    /// <summary>For each exclusion key: minus the number of requests that don't apply to it.</summary>
    private static readonly Dictionary<string, int> _hideCountOverrideOffsets = [];

    public static int HideCount { get; private set; }

    public static bool Hidden => HideCount > 0;

    public HideHUDCommand(bool inHide) => HideCount = Math.Max(HideCount + (inHide ? 1 : -1), 0);

    /// <param name="inHide">False to take a request back.</param>
    /// <param name="inExclusionKeys">Parts of the HUD that stay visible. Pass the same ones to take the request back.</param>
    public HideHUDCommand(bool inHide, string[] inExclusionKeys) : this(inHide)
    {
        foreach (string key in inExclusionKeys)
            _hideCountOverrideOffsets[key] = _hideCountOverrideOffsets.GetValueOrDefault(key) + (inHide ? -1 : 1);
    }

    public static bool IsHidden(string inExclusionKey) => HideCount + _hideCountOverrideOffsets.GetValueOrDefault(inExclusionKey) > 0;

    /// <summary>Shows the HUD again, whoever has hidden it.</summary>
    [CoreResetTarget]
    public static void Reset()
    {
        HideCount = 0;
        _hideCountOverrideOffsets.Clear();
    }
}

/// <summary>Like <see cref="HideHUDCommand"/>, for the names above creatures.</summary>
public class HideNamebarsCommand : Message
{
    public static int HideCount { get; private set; }

    public static bool Hidden => HideCount > 0;

    public HideNamebarsCommand(bool inHide) => HideCount = Math.Max(HideCount + (inHide ? 1 : -1), 0);

    [CoreResetTarget]
    public static void Reset() => HideCount = 0;
}

/// <summary>Sent when the HUD has opened.</summary>
public class HudOpenedMessage : Message;
