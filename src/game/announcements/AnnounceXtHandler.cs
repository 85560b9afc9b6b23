/// <summary>Shows what the game server announces: maintenance, restarts, and the move to another node.</summary>
[MessageRouteHandler]
public static class AnnounceXtHandler
{
    private const string Title = "7388", RestartMessage = "7389", RestartLabel = "4790", MoveLabel = "7394", StayLabel = "7397";
    private const string PopupOverLoadingScreen = "13497";

    /// <summary>All clients of a node get these at once. They show them at different times, so that not all of them move together.</summary>
    private static readonly string[] _delayed = ["7390", "7391", "7392", "7393"];

    /// <summary>Those of them that offer to move to another node.</summary>
    private static readonly string[] _withOffer = ["7392", "7393"];

    private const float LongestDelay = 30, NotDrawn = -100;

    /// <summary>Seconds. One delay serves all announcements until the player moves to another node.</summary>
    private static float _sysAnnounceRandomTime = NotDrawn;

    [MessageRoute(XtCmd.Announcement)]
    public static void HandleSystemAnnounce(SystemAnnouncementMessage inMsg)
    {
        if (inMsg.LocalizationDefId == SystemAnnouncementMessage.ForceRelogin)
            UI_Window_OkPopup.OpenWindow(Text(Title), Text(RestartMessage), Text(RestartLabel), GameLoop.Quit);
        else if (_delayed.Contains(inMsg.LocalizationDefId))
            GCR.instance.OrNull()?.StartRoutine(RandomTimerForRelogPopup(inMsg));
        else
            UI_Window_OkPopup.OpenWindow(Text(Title), MessageOf(inMsg));
    }

    [MessageRoute(XtCmd.SystemPopup)]
    public static void HandleSystemPopup(SystemPopupMessage inMsg)
    {
        if (inMsg.LocalizationDefId == PopupOverLoadingScreen)
            CoreLoadingManager.HideProgressScreen();
        UI_Window_OkPopup.OpenWindow(Text(Title), Text(inMsg.LocalizationDefId));
    }

    public static IEnumerator RandomTimerForRelogPopup(SystemAnnouncementMessage inMsg)
    {
        if (_sysAnnounceRandomTime < 0)
            _sysAnnounceRandomTime = Rng.Range(0, LongestDelay);
        yield return Wait.Seconds(_sysAnnounceRandomTime);
        if (!_withOffer.Contains(inMsg.LocalizationDefId))
        {
            UI_Window_OkPopup.OpenWindow(Text(Title), MessageOf(inMsg));
            yield break;
        }
        UI_Window_YesNoPopup.OpenWindow(Text(Title), MessageOf(inMsg), Text(MoveLabel), Text(StayLabel), isAccepted =>
        {
            if (!isAccepted)
                return;
            DoRelogForDrain();
            _sysAnnounceRandomTime = NotDrawn;
        });
    }

    /// <summary>Asks for another node. The server's answer moves the client there.</summary>
    public static void DoRelogForDrain()
    {
        RoomXtHandler.reconnectType = RoomXtHandler.ReconnectionType.Normal;
        NodeHopXtHandler.RequestDrainNodeHop();
    }

    /// <summary>Starts the game over and logs in again without asking.</summary>
    public static void DoRelogForForcedRelogin()
    {
        NetworkManager.AutoLogin = NetworkManager.AutoLoginState.DoAutoLogin;
        CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.ForceRelogin);
    }

    private static string Text(string defId) => LocalizationChartData.GetString(defId);

    private static string MessageOf(SystemAnnouncementMessage message) =>
        LocalizationChartData.Format(message.LocalizationDefId, message.MinutesString ?? "");
}
