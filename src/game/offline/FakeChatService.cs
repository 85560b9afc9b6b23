/*
 * Builds a JSON answer for each chat request that makes sense for one player alone in a single
 * fixed room. FakeServerConnection.ProcessEventQueue hands queued requests to Answer and routes
 * any result that isn't null to the client as text. Nothing is stored between calls, so lists and
 * histories come back empty, and a sent message returns only as its own echo.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using static ChatServiceRequests;

namespace Server.Fake;

/// <summary>Answers for the chat service: players can talk in the room, though nobody else is there.</summary>
internal static class FakeChatService
{
    internal const string Room = "room-offline";

    /// <summary>Returns null for requests that need other players. They get no answer.</summary>
    internal static JsonObject? Answer(PersistentServiceRequest request)
    {
        string me = UserManager.Me?.UUID ?? "";
        // Apart from the list request, a case matches only if its conversationId equals Room. Any
        // other id falls through to null.
        JsonObject? answer = request switch
        {
            ConversationListRequest => new() { ["conversations"] = new JsonArray() },
            ConversationAddRequest { conversationId: Room } => new() { ["conversationId"] = Room, ["participant"] = me },
            ConversationGetRequest { conversationId: Room } => new()
            {
                ["conversation"] = new JsonObject { ["conversation_id"] = Room, ["title"] = "", ["participants"] = new JsonArray(me) },
            },
            ChatConversationHistoryRequest { conversationId: Room } => new() { ["conversationId"] = Room, ["messages"] = new JsonArray() },
            ChatMessageRequest { conversationId: Room } said => new()
            {
                ["conversationId"] = Room, ["conversationType"] = "room", ["source"] = me, ["message"] = said.message,
                ["sentAt"] = TimeProvider.System.GetUtcNow().ToString("O", CultureInfo.InvariantCulture),
            },
            _ => null,
        };
        // The request's cmd returns as eventId.
        if (answer is not null)
            (answer["eventId"], answer["success"]) = (request.cmd, true);
        return answer;
    }
}
