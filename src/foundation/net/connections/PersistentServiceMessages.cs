using System.Text.Json.Nodes;

/// <summary>Sent when an attempt to connect to a service has ended.</summary>
public class PersistentServiceConnectMessage(bool success, string message) : Message
{
    public readonly bool Success = success;
    public readonly string Message = message;
}

public class PersistentServiceConnectionLostMessage : Message;

/// <summary>A service's answer to the request that starts a session.</summary>
public class PersistentServiceAuthResponse(JsonObject data) : ServiceMessage(data)
{
    public readonly bool Success = (bool?)data["success"] ?? false;
}

public class ChatConnectMessage(bool success, string message) : PersistentServiceConnectMessage(success, message);
public class ChatConnectionLostMessage : PersistentServiceConnectionLostMessage;
public class VoiceChatConnectMessage(bool success, string message) : PersistentServiceConnectMessage(success, message);
public class VoiceChatConnectionLostMessage : PersistentServiceConnectionLostMessage;
