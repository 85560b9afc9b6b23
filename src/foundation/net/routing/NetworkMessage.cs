using System.Text.Json.Nodes;

namespace Server;

/// <summary>Base of everything that arrives over the network and is routed by its key.</summary>
public class NetworkMessage : IMessage
{
    /// <summary>The name under which it arrived.</summary>
    public virtual string? Cmd { get; protected set; }
    public virtual string? EventId { get; set; }

    /// <summary>The route that delivered it.</summary>
    public MessageRouteInfo? RouteInfo { get; internal set; }

    public void ReturnToPool() { }
}

/// <summary>A command of the game server. Subclasses read their fields in their constructor, in the order of the layout.</summary>
public class ServerMessage(INetMessageReader? data) : NetworkMessage
{
    public INetMessageReader? Data { get; } = data;

    public override string? Cmd => Data?.Cmd;
}

/// <summary>A message of a service link. Subclasses read their members in their constructor.</summary>
public class ServiceMessage(JsonObject data) : NetworkMessage
{
    public override string? Cmd { get; protected set; } = data.TryGetPropertyValue("eventId", out var id) ? (string?)id : null;
}
