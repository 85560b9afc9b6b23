/// <summary>Shows what the game server announces: maintenance, restarts, and the move to another node.</summary>
[MessageRouteHandler]
public static class AnnounceXtHandler
{
    /// <summary>
    /// Announcements that all players of a server node get at once. Each client waits a random time, so that not all players leave
    /// together.
    /// </summary>
    private static readonly string[] _delayed =
    [
        LocalizationDefDefines.ANNOUNCEMENT_MAINTENANCE, LocalizationDefDefines.ANNOUNCEMENT_BACKSOON,
        LocalizationDefDefines.ANNOUNCEMENT_PLACECLOSES, LocalizationDefDefines.ANNOUNCEMENT_PLACEISCROWDED,
    ];

    /// <summary>Announcements that offer to move to another node.</summary>
    private static readonly string[] _withOffer =
        [LocalizationDefDefines.ANNOUNCEMENT_PLACECLOSES, LocalizationDefDefines.ANNOUNCEMENT_PLACEISCROWDED];

    private const float LongestDelay = 30, NotDrawn = -100;

    /// <summary>The random delay in seconds. One delay serves all announcements until the player moves to another node.</summary>
    private static float _sysAnnounceRandomTime = NotDrawn;

    [MessageRoute(XtCmd.Announcement)]
    public static void HandleSystemAnnounce(SystemAnnouncementMessage inMsg)
    {
        if (inMsg.LocalizationDefId == SystemAnnouncementMessage.ForceRelogin)
        {
            UI_Window_OkPopup.OfferAction(Text(LocalizationDefDefines.ANNOUNCEMENT_TITLE), Text(LocalizationDefDefines.ANNOUNCEMENT_RENEWED),
                Text(LocalizationDefDefines.ANNOUNCEMENT_CLOSEGAME), GameLoop.Quit);
        }
        else if (inMsg.LocalizationDefId == SystemAnnouncementMessage.DiskFull)
        {
            // The player needn't type the password again.
            NetworkManager.AutoLogin = NetworkManager.AutoLoginState.DoAutoLogin;
            CoreSharedUtils.CoreReset(SplashError.SERVER_OUT_OF_SPACE, ErrorCode.LostServerConnection);
        }
        else if (inMsg.LocalizationDefId == SystemAnnouncementMessage.Idle)
            NetworkManager.DisconnectReason = DisconnectReason.Idle;
        else if (_delayed.Contains(inMsg.LocalizationDefId))
            GCR.instance.OrNull()?.StartRoutine(RandomTimerForRelogPopup(inMsg));
        else
            Show(MessageOf(inMsg));
    }

    [MessageRoute(XtCmd.SystemPopup)]
    public static void HandleSystemPopup(SystemPopupMessage inMsg)
    {
        if (inMsg.LocalizationDefId == LocalizationDefDefines.ANNOUNCEMENT_PLACEISTIDIED)
            CoreLoadingManager.HideProgressScreen();
        // An owner may also write the words themselves.
        Show(LocalizationChartData.Get(inMsg.LocalizationDefId, Markup.Literal(inMsg.LocalizationDefId)));
    }

    /// <summary>Opens over messages that can wait. If several announcements come together, the player reads one after the other.</summary>
    private static void Show(string text) =>
        CoreWindowManager.QueueOkWindow(Text(LocalizationDefDefines.ANNOUNCEMENT_TITLE), text, CoreWindowManager.QueuePriority.High);

    public static IEnumerator RandomTimerForRelogPopup(SystemAnnouncementMessage inMsg)
    {
        if (_sysAnnounceRandomTime < 0)
            _sysAnnounceRandomTime = Rng.Range(0, LongestDelay);
        yield return Wait.Seconds(_sysAnnounceRandomTime);
        if (!_withOffer.Contains(inMsg.LocalizationDefId))
        {
            Show(MessageOf(inMsg));
            yield break;
        }
        string title = Text(LocalizationDefDefines.ANNOUNCEMENT_TITLE);
        string move = Text(LocalizationDefDefines.ANNOUNCEMENT_MOVE), stay = Text(LocalizationDefDefines.ANNOUNCEMENT_STAY);
        CoreWindowManager.QueueYesNoWindow(title, MessageOf(inMsg), move, stay, CoreWindowManager.QueuePriority.High, static isAccepted =>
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
    [NotYetUsed("For servers that log all players in again.")]
    public static void DoRelogForForcedRelogin()
    {
        NetworkManager.AutoLogin = NetworkManager.AutoLoginState.DoAutoLogin;
        CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.ForceRelogin);
    }

    private static string Text(string defId) => LocalizationChartData.GetString(defId);

    /// <summary>Returns the words of an announcement. Owners may write their own in place of the id of a text, also with a "|".</summary>
    private static string MessageOf(SystemAnnouncementMessage message) =>
        LocalizationChartData.Get(message.LocalizationDefId, "").Length > 0
            ? LocalizationChartData.Format(message.LocalizationDefId, message.MinutesString ?? "")
            : Markup.Literal(message.MinutesString is { } rest ? $"{message.LocalizationDefId}|{rest}" : message.LocalizationDefId);
}
