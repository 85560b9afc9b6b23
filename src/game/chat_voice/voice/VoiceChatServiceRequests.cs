/*
 * Holds the messages exchanged with the voice call service. Each request sets its command in its
 * constructor, and the class for the answer carries the same text in its RoutedMessage attribute,
 * so the two have to change together. Answers read their JSON object once, during construction,
 * into read-only fields. VoiceChatSrvHandler creates the requests.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Services.VoiceChat;

/// <summary>The requests to the service that sets up voice calls, and its answers.</summary>
public static class VoiceChatServiceRequests
{
    public class VoiceChatStartSessionRequest : PersistentServiceRequest
    {
        public string uuid = "";
        public string auth_token = "";

        public VoiceChatStartSessionRequest() => cmd = "session.start";
    }

    public class VoiceChatPingRequest : PersistentServiceRequest
    {
        public VoiceChatPingRequest() => cmd = "ping";
    }

    public class VoiceChatNewCallRequest : PersistentServiceRequest
    {
        public string uuid = "";

        public VoiceChatNewCallRequest() => cmd = "call.start";
    }

    public class VoiceChatInvitePlayer : PersistentServiceRequest
    {
        public string attendee = "";

        public VoiceChatInvitePlayer() => cmd = "call.add";
    }

    public class VoiceChatLeaveCall : PersistentServiceRequest
    {
        public VoiceChatLeaveCall() => cmd = "call.leave";
    }

    public class VoiceChatGetAttendees : PersistentServiceRequest
    {
        public VoiceChatGetAttendees() => cmd = "call.attendees";
    }

    public abstract class VoiceChatResponse(JsonObject data) : ServiceMessage(data)
    {
        public readonly bool Success = IsSuccess(data);

        /// <summary>Why the service refuses. Empty if it doesn't, or doesn't say.</summary>
        public readonly string Error = IsSuccess(data) ? "" : data.TextOrNone("error") ?? "";

        /// <summary>
        /// Only a JSON true counts: a missing field, a null, 1 or the text "true" all mean failure.
        /// It is static because field initializers call it.
        /// </summary>
        protected static bool IsSuccess(JsonObject data) => data["success"]?.GetValueKind() == JsonValueKind.True;
    }

    [RoutedMessage("call.start")]
    public class VoiceChatCallGetResponse(JsonObject data) : VoiceChatResponse(data)
    {
        /// <summary>
        /// Empty after a refusal, but also after a success without call_id, so test Success rather
        /// than this.
        /// </summary>
        public readonly string CallID = IsSuccess(data) ? data.TextOrNone("call_id") ?? "" : "";
    }

    [RoutedMessage("call.add")]
    public class VoiceChatInvitePlayerGetResponse(JsonObject data) : VoiceChatResponse(data);

    [RoutedMessage("call.leave")]
    public class VoiceChatLeaveCallGetResponse(JsonObject data) : VoiceChatResponse(data);

    /// <summary>
    /// Attendees is also empty after a refusal or if the field is no array, so only Success tells
    /// that from a call without attendees. A null in the array becomes an empty text.
    /// </summary>
    [RoutedMessage("call.attendees")]
    public class VoiceChatGetAttendeesResponse(JsonObject data) : VoiceChatResponse(data)
    {
        /// <summary>Ids of everybody in the player's call.</summary>
        public readonly List<string> Attendees =
            IsSuccess(data) && data["attendees"] is JsonArray all ? [.. all.Select(static uuid => $"{uuid}")] : [];
    }
}
