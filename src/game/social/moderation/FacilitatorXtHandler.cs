/// <summary>Sends reports about other players, and handles penalties against this one.</summary>
[MessageRouteHandler]
public static class FacilitatorXtHandler
{
    /// <summary>
    /// The numbers arrive from the server and are cast in FacilitatorDisciplineResponse, so
    /// changing one changes the meaning of its messages.
    /// </summary>
    public enum DisciplineReason
    {
        None = 0, Unknown1 = 1, Unknown2 = 2, Mean = 3, Language = 4, Personal = 5, Security = 6, Den = 7, InappropriateBehavior = 8, Scamming = 9,
        TOSViolation = 10, OtherBehavior = 11, Unauthorized = 12,
    }

    /// <summary>
    /// Passes each change of the busy status on to the server. The answer isn't used here.
    /// </summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<PlayerBusyMessage>(static message =>
        RequestNotificationUpdate(message.Status).FireAndForget());

    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.FacilitatorReport)]
    public static Task<FacilitatorReportUserMessage?> RequestReportUser(string reportedUserId, string reportCategory, string reasonText)
    {
        NetworkManager.SendServerMessage(XtCmd.FacilitatorReport, new ReportPlayerRequest(reportedUserId, reportCategory, reasonText));
        // The answer is awaited by its message type, after the report has been sent.
        return ServerAnswers.Await<FacilitatorReportUserMessage>();
    }

    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.FacilitatorSetBusy)]
    public static Task<FacilitatorSetBusyMessage?> RequestNotificationUpdate(NotificationStatus notificationStatus)
    {
        NetworkManager.SendServerMessage(XtCmd.FacilitatorSetBusy, new SetBusyRequest(notificationStatus));
        return ServerAnswers.Await<FacilitatorSetBusyMessage>();
    }

    /// <summary>
    /// Acts on a suspension that is being switched on, and ignores other penalties and suspensions
    /// that end. An expiry equal to Forever selects the permanent form.
    /// </summary>
    [MessageRoute(XtCmd.FacilitatorDiscipline)]
    public static void HandleDiscipline(FacilitatorDisciplineResponse response)
    {
        if (response is { DisciplineType: DisciplineType.Suspension, IsOn: true })
            Kick(response.ExpiresInSeconds == DisciplineMessage.Forever);
    }

    /// <summary>
    /// Closes the windows and then resets the game, with a splash error that tells a permanent
    /// suspension from a temporary one.
    /// </summary>
    public static void Kick(bool inPermanent)
    {
        CoreWindowManager.CloseAllWindows();
        CoreSharedUtils.CoreReset(inPermanent ? SplashError.SUSPENDED_PERMANENT : SplashError.SUSPENDED, ErrorCode.LostServerConnection);
    }
}

public class FacilitatorDisciplineResponse(INetMessageReader data) : DisciplineMessage(data)
{
    /// <summary>
    /// A plain cast, so 3 becomes Mean, and a number without a name keeps its value.
    /// </summary>
    public FacilitatorXtHandler.DisciplineReason Reason => (FacilitatorXtHandler.DisciplineReason)ReasonNumber;
}

[RoutedMessage(XtCmd.FacilitatorDisconnect)]
public class FacilitatorDisconnectResponse(INetMessageReader data) : ServerMessage(data)
{
    /// <summary>
    /// The number is read once and then checked. One that DisconnectReason doesn't define becomes
    /// Unknown, so code that uses Reason meets named values.
    /// </summary>
    public readonly DisconnectReason Reason = data.ReadInt() is var reason && Enum.IsDefined((DisconnectReason)reason)
        ? (DisconnectReason)reason : DisconnectReason.Unknown;
}
