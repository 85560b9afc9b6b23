using Tamsel.Protocol;

/// <summary>
/// Keeps what players ask for while a lost connection is being restored, and sends it when they are back. Requests that mean nothing later, and
/// those that their features repeat themselves, aren't kept.
/// </summary>
public static class DelayedRequests
{
    /// <summary>After so many seconds, a waiting request is forgotten: the player is about to read that there was no answer.</summary>
    private const double LongestDelay = 8;

    private static readonly HashSet<string> _kept = [.. new[]
    {
        XtCmd.ShopBuyItem, XtCmd.SeasonPassPurchaseTier, XtCmd.ItemUseDye, XtCmd.ItemInspirationCombine, XtCmd.ItemUncraft,
        XtCmd.QuestActorTriggered, XtCmd.FacilitatorReport, XtCmd.TutorialComplete, XtCmd.AnalyticsSelfie,
        XtCmd.SanctuaryStateUpdate, XtCmd.SanctuaryUpgradeStart, XtCmd.SanctuaryUpgradeComplete, XtCmd.SanctuaryPurchase, XtCmd.SanctuarySwitch,
        XtCmd.SanctuaryLookSave, XtCmd.SanctuaryLookLoad, XtCmd.TradeInitiate, XtCmd.TradeInitiateCancel, XtCmd.TradeListUpdate,
        XtCmd.GroupTeamCreate, XtCmd.GroupTeamJoin, XtCmd.GroupTeamLeave, XtCmd.GroupTeamAnnounce, XtCmd.GroupTeamQuest, XtCmd.GroupTeamInvite,
        XtCmd.GroupTeamInviteAccept, XtCmd.GroupTeamInviteReject, XtCmd.RelationshipFollowingFindPlayerUUID,
        XtCmd.RelationshipOnlineStatus, XtCmd.AvatarLookGet,
    }.Select(XtCmdEx.Cmd)];

    private static readonly List<(INetMessageWriter Request, double Time)> _waiting = [];

    /// <summary>True from the loss of the connection until the server knows again where the player is. That is later than the login.</summary>
    public static bool IsAway { get; private set; }

    /// <summary>How often the player was away. The connection can be lost several times before they are back.</summary>
    internal static int Absences { get; private set; }

    /// <summary>Whether the latest request waits for the player's return.</summary>
    internal static bool KeepsLatest { get; private set; }

    /// <summary>Call this when the connection is lost and will be restored.</summary>
    public static void BeginToKeep()
    {
        if (!IsAway)
            Absences++;
        IsAway = true;
    }

    /// <returns>False if the request must be sent now.</returns>
    internal static bool Keep(INetMessageWriter request)
    {
        KeepsLatest = IsAway && _kept.Contains(request.Cmd);
        if (KeepsLatest)
            _waiting.Add((request, Clock.UnscaledTime));
        return KeepsLatest;
    }

    /// <summary>Call this when the player is back in a room, or goes on with their first creature.</summary>
    public static void Send()
    {
        // The connection may have been lost once more.
        if (!NetworkManager.IsLoggedIn)
            return;
        IsAway = false;
        var waiting = _waiting.ToArray();
        _waiting.Clear();
        foreach (var (request, time) in waiting)
        {
            // The answer to this question shows those who still wait that no other one comes.
            if (Clock.UnscaledTime - time < LongestDelay || request.Cmd == XtCmdEx.Cmd(XtCmd.RelationshipOnlineStatus))
                NetworkManager.SendServerMessage(request);
        }
    }

    [CoreResetTarget]
    private static void Forget()
    {
        IsAway = false;
        _waiting.Clear();
    }
}
