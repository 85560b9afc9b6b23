/// <summary>Hides the fog of the scene while at least one stage of the interface is up. Making the command does it.</summary>
public class HideFogCommand : Message
{
    /// <summary>How many want it hidden.</summary>
    public static int RequestCount { get; set; }

    /// <summary>Whether there was fog before the first of them.</summary>
    public static bool RestoreState { get; set; }

    public HideFogCommand(bool inHide)
    {
        RequestCount = Math.Max(RequestCount + (inHide ? 1 : -1), 0);
        if (RequestCount == 1 && inHide)
            RestoreState = Atmosphere.Current.HasFog;
        Atmosphere.Current.HasFog = RequestCount < 1 && RestoreState;
    }

    public bool Hidden => RequestCount > 0;

    [CoreResetTarget]
    public static void Reset() => RequestCount = 0;
}
