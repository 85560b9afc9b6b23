/// <summary>
/// Asks to hide the HUD, or takes such a request back. Making the command counts it; sending it tells the parts of the HUD to
/// look again.
/// </summary>
public class HideHUDCommand : Message
{
    /// <summary>How many requests do not count for whoever asks with a key, below zero.</summary>
    private static readonly Dictionary<string, int> _hideCountOverrideOffsets = [];

    public static int HideCount { get; private set; }

    public static bool Hidden => HideCount > 0;

    public HideHUDCommand(bool inHide) => HideCount = Math.Max(HideCount + (inHide ? 1 : -1), 0);

    /// <param name="inExclusionKeys">Parts of the HUD that this request does not hide.</param>
    public HideHUDCommand(bool inHide, string[] inExclusionKeys) : this(inHide)
    {
        foreach (string key in inExclusionKeys)
            _hideCountOverrideOffsets[key] = _hideCountOverrideOffsets.GetValueOrDefault(key) + (inHide ? -1 : 1);
    }

    public static bool IsHidden(string inExclusionKey) => HideCount + _hideCountOverrideOffsets.GetValueOrDefault(inExclusionKey) > 0;

    public static void Reset() => HideCount = 0;
}

/// <summary>The same for the names over creatures.</summary>
public class HideNamebarsCommand : Message
{
    public static int HideCount { get; private set; }

    public static bool Hidden => HideCount > 0;

    public HideNamebarsCommand(bool inHide) => HideCount = Math.Max(HideCount + (inHide ? 1 : -1), 0);

    public static void Reset() => HideCount = 0;
}

/// <summary>The HUD is there for the first time in a level.</summary>
public class HudOpenedMessage : Message;
