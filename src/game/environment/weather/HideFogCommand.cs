/// <summary>
/// Hides the fog while the interface shows a creature or an item in front of the camera. Creating the command changes the fog at
/// once. Each "hide" needs a later "show".
/// </summary>
public class HideFogCommand : Message
{
    /// <summary>How many callers want the fog hidden at the moment.</summary>
    public static int RequestCount
    {
        get;
        set
        {
            field = Math.Max(value, 0);
            Atmosphere.HidesFog = field > 0;
        }
    }

    /// <summary>Whether there is fog when nobody hides it. Stages and lands each have their own.</summary>
    public static bool RestoreState => Atmosphere.Current.HasFog;

    public HideFogCommand(bool inHide) => RequestCount += inHide ? 1 : -1;

    public bool Hidden => RequestCount > 0;

    [CoreResetTarget]
    public static void Reset() => RequestCount = 0;
}
