/// <summary>
/// Hides the fog while the interface shows a creature or an item in front of the camera. Creating the command changes the fog at
/// once. Each "hide" needs a later "show".
/// </summary>
public class HideFogCommand : Message
{
    /// <summary>How many callers want the fog hidden at the moment.</summary>
    public static int RequestCount { get; set; }

    /// <summary>Whether the level had fog before it was hidden.</summary>
    public static bool RestoreState { get; set; }

    public HideFogCommand(bool inHide)
    {
        bool wasHidden = Hidden;
        RequestCount = Math.Max(RequestCount + (inHide ? 1 : -1), 0);
        if (Hidden && !wasHidden)
            RestoreState = Atmosphere.Current.HasFog;
        // A "show" without a "hide" changes nothing.
        if (Hidden || wasHidden)
            Atmosphere.Current.HasFog = !Hidden && RestoreState;
    }

    public bool Hidden => RequestCount > 0;

    [CoreResetTarget]
    public static void Reset() => RequestCount = 0;
}
