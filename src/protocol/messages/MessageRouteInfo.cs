using System.Reflection;

namespace Server;

/// <summary>Creates the messages with one key and delivers them.</summary>
public class MessageRouteInfo
{
    private readonly ConstructorInvoker _construct;
    private readonly Action<NetworkMessage> _deliver;

    public MessageRouteInfo(Type msgType, Func<bool> shouldQueue, Action<NetworkMessage> deliver)
    {
        this.msgType = msgType;
        this.shouldQueue = shouldQueue;
        _deliver = deliver;
        _construct = ReaderOf(msgType);
    }

    public readonly Type msgType;
    public readonly Func<bool> shouldQueue;

    /// <summary>The constructor that reads a received message.</summary>
    public static ConstructorInvoker ReaderOf(Type message) => ConstructorInvoker.Create(Array.Find(message.GetConstructors(), Reads)
        ?? throw new MissingMethodException($"{message} needs a public constructor that takes the received data."));

    private static bool Reads(ConstructorInfo constructor) => constructor.GetParameters() is [{ ParameterType: var data }]
        && (data == typeof(INetMessageReader) || data == typeof(System.Text.Json.Nodes.JsonObject));

    public NetworkMessage Construct(object data)
    {
        var message = (NetworkMessage)_construct.Invoke(data)!;
        message.RouteInfo = this;
        return message;
    }

    public void OnMessage(NetworkMessage message) => _deliver(message);
}
