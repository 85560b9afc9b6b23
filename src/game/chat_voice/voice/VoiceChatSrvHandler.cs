using static Services.VoiceChat.VoiceChatServiceRequests;

namespace Services.VoiceChat;

/// <summary>Sends requests to the service that sets up voice calls.</summary>
public static class VoiceChatSrvHandler
{
    private const string Reason = "For services that keep track of calls. The voice connection does that here.";
    private const int Timeout = 10000;

    private static VoiceChatPingRequest? _ping;

    /// <summary>Logs in to the service. The connection calls this each time it has been established.</summary>
    public static void RequestSessionStart() => NetworkManager.SendVoiceChatServiceRequest(new VoiceChatStartSessionRequest
    {
        uuid = UserManager.Me?.UUID ?? "",
        auth_token = NetworkManager.autoLoginAuthToken ?? "",
    });

    public static void Ping() => NetworkManager.SendVoiceChatServiceRequest(_ping ??= new VoiceChatPingRequest());

    [NotYetUsed(Reason)]
    public static Task<VoiceChatCallGetResponse?> RequestNewCall(string userUUID) =>
        Ask<VoiceChatCallGetResponse>(new VoiceChatNewCallRequest { uuid = userUUID });

    public static Task<VoiceChatInvitePlayerGetResponse?> RequestAddPlayer(string userUUID) =>
        Ask<VoiceChatInvitePlayerGetResponse>(new VoiceChatInvitePlayer { attendee = userUUID });

    [NotYetUsed(Reason)]
    public static Task<VoiceChatLeaveCallGetResponse?> RequestLeaveCall() => Ask<VoiceChatLeaveCallGetResponse>(new VoiceChatLeaveCall());

    [NotYetUsed(Reason)]
    public static Task<VoiceChatGetAttendeesResponse?> RequestCallAttendees() =>
        Ask<VoiceChatGetAttendeesResponse>(new VoiceChatGetAttendees());

    private static Task<T?> Ask<T>(PersistentServiceRequest request) where T : ServiceMessage
    {
        NetworkManager.SendVoiceChatServiceRequest(request);
        return CoreMessageManager.AwaitMessage<T>(Timeout);
    }
}
