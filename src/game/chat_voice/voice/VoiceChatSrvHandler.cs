/*
 * Builds the requests and passes them to NetworkManager. The login and the ping are sent directly
 * and return nothing to wait for. The other requests go through one shared ServiceQuestions, whose
 * task gives the typed answer. RequestSessionStart calls BeginSession on it before it sends the
 * login.
 */
using static Services.VoiceChat.VoiceChatServiceRequests;

namespace Services.VoiceChat;

/// <summary>Sends requests to the service that sets up voice calls.</summary>
public static class VoiceChatSrvHandler
{
    private const string Reason = "For services that keep track of calls. The voice connection does that here.";

    private static readonly ServiceQuestions _questions = new(NetworkManager.SendVoiceChatServiceRequest);

    private static VoiceChatPingRequest? _ping;

    /// <summary>Logs in to the service. The connection calls this each time it has been established.</summary>
    public static void RequestSessionStart()
    {
        _questions.BeginSession();
        // Without a user or a token the request is still sent, with empty texts instead.
        NetworkManager.SendVoiceChatServiceRequest(new VoiceChatStartSessionRequest
        {
            uuid = UserManager.Me?.UUID ?? "",
            auth_token = NetworkManager.autoLoginAuthToken ?? "",
        });
    }

    /// <summary>
    /// The first ping creates the request and later ones send the same object, so it must not hold
    /// anything that belongs to a single ping.
    /// </summary>
    public static void Ping() => NetworkManager.SendVoiceChatServiceRequest(_ping ??= new VoiceChatPingRequest());

    [NotYetUsed(Reason)]
    public static Task<VoiceChatCallGetResponse?> RequestNewCall(string userUUID) =>
        _questions.Ask<VoiceChatCallGetResponse>(new VoiceChatNewCallRequest { uuid = userUUID });

    /// <summary>
    /// The answer can be null, so check for that before reading Success.
    /// </summary>
    public static Task<VoiceChatInvitePlayerGetResponse?> RequestAddPlayer(string userUUID) =>
        _questions.Ask<VoiceChatInvitePlayerGetResponse>(new VoiceChatInvitePlayer { attendee = userUUID });

    [NotYetUsed(Reason)]
    public static Task<VoiceChatLeaveCallGetResponse?> RequestLeaveCall() => _questions.Ask<VoiceChatLeaveCallGetResponse>(new VoiceChatLeaveCall());

    [NotYetUsed(Reason)]
    public static Task<VoiceChatGetAttendeesResponse?> RequestCallAttendees() =>
        _questions.Ask<VoiceChatGetAttendeesResponse>(new VoiceChatGetAttendees());
}
