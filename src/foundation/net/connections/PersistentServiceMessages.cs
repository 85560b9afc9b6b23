using System.Text.Json.Nodes;

/// <summary>An attempt to reach a service has ended.</summary>
public class PersistentServiceConnectMessage(bool success, string message) : Message
{
    public readonly bool Success = success;
    public readonly string Message = message;
}

public class PersistentServiceConnectionLostMessage : Message;

/// <summary>A service has decided about the session that a link starts with.</summary>
public class PersistentServiceAuthResponse(JsonObject data) : ServiceMessage(data)
{
    public readonly bool Success = (bool?)data["success"] ?? false;
}

public class ChatConnectMessage(bool success, string message) : PersistentServiceConnectMessage(success, message);
public class ChatConnectionLostMessage : PersistentServiceConnectionLostMessage;
public class VoiceChatConnectMessage(bool success, string message) : PersistentServiceConnectMessage(success, message);
public class VoiceChatConnectionLostMessage : PersistentServiceConnectionLostMessage;
