using System.Text.Json.Nodes;

namespace Server;

/// <summary>Base of all messages from the network. Their key decides how they are delivered.</summary>
public class NetworkMessage : IMessage
{
    /// <summary>The key under which the message arrived.</summary>
    public virtual string? Cmd { get; protected set; }
    public virtual string? EventId { get; set; }

    /// <summary>The route that delivers the message.</summary>
    public MessageRouteInfo? RouteInfo { get; internal set; }

    public void ReturnToPool() { }
}

/// <summary>A command of the game server. Subclasses read its fields in their constructor, in the order in which they were sent.</summary>
public class ServerMessage(INetMessageReader? data) : NetworkMessage
{
    public INetMessageReader? Data { get; } = data;

    public override string? Cmd => Data?.Cmd;
}

/// <summary>A JSON message of a service. Subclasses read its values in their constructor.</summary>
public class ServiceMessage(JsonObject data) : NetworkMessage
{
    public override string? Cmd { get; protected set; } = data.TryGetPropertyValue("eventId", out var id) ? (string?)id : null;
}
