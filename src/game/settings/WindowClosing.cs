/// <summary>
/// Asks players who close the program's window whether they want to lose what they are doing. Whoever presses the window's button once more
/// doesn't want to be asked.
/// </summary>
public static class WindowClosing
{
    /// <summary>Some systems report one press twice.</summary>
    private const double SecondsOfPress = 0.5;

    [CoreResetTarget] private static double? _askedAt;

    /// <summary>Says what the player would lose at home, with a space at the end. Empty for nothing.</summary>
    public static Func<string>? LossAtHome { get; set; }

    /// <summary>Says what players would lose if they ended the game or logged out now, with a space at the end. Empty for nothing.</summary>
    public static string Loss => RoomManager.LossOnLeaving + LossAtHome?.Invoke();

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => GameLoop.MayClose = MayClose;

    private static bool MayClose()
    {
        if (_askedAt is { } asked)
            return Clock.UnscaledTime - asked > SecondsOfPress;
        if (!Core.Loaded || UI_Reset.resetPopup || Core.IsResetting || Loss is not { Length: > 0 } loss)
            return true;
        Ask(loss).FireAndForget();
        return false;
    }

    private static async Task Ask(string loss)
    {
        _askedAt = Clock.UnscaledTime;
        bool isSure = await UI_Window_YesNoPopup.Ask(loss + LocalizationChartData.GetString(LocalizationDefDefines.UI_ASKTOQUIT), prefersNo: true);
        _askedAt = null;
        if (isSure)
            GameLoop.Quit();
    }
}
