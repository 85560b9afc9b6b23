using System.Text.Json.Nodes;

/// <summary>What the client says to the chat service.</summary>
public static partial class ChatSrvHandler
{
    public static void RequestSessionStart() => NetworkManager.SendChatServiceRequest(new ChatServiceRequests.ChatStartSessionRequest
    {
        cmd = "sessions.start",
        uuid = UserManager.Me?.UUID ?? "",
        auth_token = NetworkManager.autoLoginAuthToken ?? "",
    });
}

public static partial class ChatServiceRequests
{
    public class ChatStartSessionRequest : PersistentServiceRequest
    {
        public string uuid = "";
        public string auth_token = "";
    }
}

[RoutedMessage("sessions.start")]
public class ChatSessionStartMessage(JsonObject data) : PersistentServiceAuthResponse(data);
