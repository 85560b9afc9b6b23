/*
 * Ties a message class to the way its instances are delivered. Construct builds a message from
 * received data and links it to this route; OnMessage passes it to a delegate chosen at creation,
 * which calls a static handler or posts to the message bus. Reflection binds that delegate once,
 * so a delivery costs only a cast.
 */
using System.Reflection;

namespace Server;

/// <summary>Creates the messages with one key and delivers them.</summary>
public class MessageRouteInfo
{
    private readonly ConstructorInvoker _construct;
    private readonly Action<NetworkMessage> _deliver;

    protected MessageRouteInfo(Type msgType, Func<bool> shouldQueue, Action<NetworkMessage> deliver)
    {
        this.msgType = msgType;
        this.shouldQueue = shouldQueue;
        _deliver = deliver;
        // Fails when the route is created, not at the first message. Only the number of parameters
        // is checked, not their type.
        _construct = ConstructorInvoker.Create(msgType.GetConstructors().FirstOrDefault(constructor => constructor.GetParameters().Length == 1)
            ?? throw new MissingMethodException($"{msgType} needs a public constructor that takes the received data."));
    }

    public readonly Type msgType;
    public readonly Func<bool> shouldQueue;

    internal NetworkMessage Construct(object data)
    {
        var message = (NetworkMessage)_construct.Invoke(data)!;
        message.RouteInfo = this;
        return message;
    }

    /// <summary>
    /// Delivers at once without asking shouldQueue; that is up to the caller.
    /// </summary>
    public void OnMessage(NetworkMessage message) => _deliver(message);

    /// <summary>Delivers messages to a static method. The type of its only parameter is the message's class.</summary>
    internal static MessageRouteInfo ToHandler(MethodInfo handler, Func<bool> shouldQueue) =>
        new(handler.GetParameters()[0].ParameterType, shouldQueue, Make(nameof(Call), handler.GetParameters()[0].ParameterType, handler));

    /// <summary>
    /// The name must be that of a private static generic method here, and the class must meet its
    /// constraints, or MakeGenericMethod throws.
    /// </summary>
    protected static Action<NetworkMessage> Make(string name, Type msgType, params object[] arguments) =>
        (Action<NetworkMessage>)typeof(MessageRouteInfo).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(msgType).Invoke(null, arguments)!;

    private static Action<NetworkMessage> Call<T>(MethodInfo handler) where T : NetworkMessage
    {
        var call = handler.CreateDelegate<Action<T>>();
        return message => call((T)message);
    }

    private static Action<NetworkMessage> Post<T>() where T : NetworkMessage => static message => CoreMessageManager.SendMessage((T)message);

    /// <summary>
    /// The constraint is why DefaultMessageRouteInfo tests for ITaggedMessage before it picks this
    /// method.
    /// </summary>
    private static Action<NetworkMessage> PostTagged<T>() where T : NetworkMessage, ITaggedMessage =>
        static message => CoreMessageManager.SendTaggedMessage((T)message);
}

/// <summary>Delivers messages over the message bus, with their tag if they have one.</summary>
public sealed class DefaultMessageRouteInfo(Type msgType, Func<bool> shouldQueue) : MessageRouteInfo(msgType, shouldQueue,
    Make(typeof(ITaggedMessage).IsAssignableFrom(msgType) ? "PostTagged" : "Post", msgType));
