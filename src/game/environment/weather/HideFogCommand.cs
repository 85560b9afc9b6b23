/// <summary>
/// Hides the fog while the interface shows a creature or an item in front of the camera. Creating the command changes the fog at
/// once. Each "hide" needs a later "show".
/// </summary>
public class HideFogCommand : Message
{
    /// <summary>What the fog was taken from. Stages have an atmosphere of their own, which is gone when the fog comes back.</summary>
    private static Atmosphere? _changed;

    /// <summary>How many callers want the fog hidden at the moment.</summary>
    public static int RequestCount { get; set; }

    /// <summary>Whether the level had fog before it was hidden.</summary>
    public static bool RestoreState { get; set; }

    public HideFogCommand(bool inHide)
    {
        bool wasHidden = Hidden;
        RequestCount = Math.Max(RequestCount + (inHide ? 1 : -1), 0);
        // A "show" without a "hide" changes nothing.
        if (Hidden == wasHidden)
            return;
        if (Hidden)
        {
            _changed = Atmosphere.Current;
            RestoreState = _changed.HasFog;
        }
        _changed.OrNull()?.HasFog = !Hidden && RestoreState;
        if (!Hidden)
            _changed = null;
    }

    public bool Hidden => RequestCount > 0;

    [CoreResetTarget]
    public static void Reset() => RequestCount = 0;
}
