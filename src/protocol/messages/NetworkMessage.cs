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

/// <summary>
/// A command between client and game server. Both sides use the same class: it reads its fields in the constructor that takes
/// a reader and writes them in <see cref="Write"/>, in the same order.
/// </summary>
public class ServerMessage(INetMessageReader? data = null) : NetworkMessage
{
    /// <summary>The received command; null for a message that is to be sent.</summary>
    public INetMessageReader? Data { get; } = data;

    public override string? Cmd => Data?.Cmd;

    /// <summary>The game sends the message by itself, so it doesn't reset the player's away timer.</summary>
    public virtual bool NoReset => false;

    /// <summary>The message is long and travels compressed.</summary>
    public virtual bool Compress => false;

    /// <summary>Adds the fields of this message to a command.</summary>
    public virtual void Write(INetMessageWriter fields) { }
}

/// <summary>A JSON message of a service. Subclasses read its values in their constructor.</summary>
public class ServiceMessage(JsonObject data) : NetworkMessage
{
    public override string? Cmd { get; protected set; } = data.TryGetPropertyValue("eventId", out var id) ? (string?)id : null;
}
