using System.Text.Json.Nodes;

/// <summary>Sends requests to the service for voice chats.</summary>
public static class VoiceChatSrvHandler
{
    public static void RequestSessionStart() => NetworkManager.SendVoiceChatServiceRequest(new VoiceChatStartSessionRequest
    {
        cmd = "session.start",
        uuid = UserManager.Me?.UUID ?? "",
        auth_token = NetworkManager.autoLoginAuthToken ?? "",
    });
}

public class VoiceChatStartSessionRequest : PersistentServiceRequest
{
    public string uuid = "";
    public string auth_token = "";
}

[RoutedMessage("session.start")]
public class VoiceChatSessionStartMessage(JsonObject data) : PersistentServiceAuthResponse(data);
