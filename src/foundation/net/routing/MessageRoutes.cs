using System.Reflection;

namespace Server;

/// <summary>Makes the routes of messages to handlers and to the message bus.</summary>
internal static class MessageRoutes
{
    /// <summary>Delivers messages to a static method. The type of its only parameter is the message's class.</summary>
    internal static MessageRouteInfo ToHandler(MethodInfo handler, Func<bool> shouldQueue) =>
        new(handler.GetParameters()[0].ParameterType, shouldQueue, Make(nameof(Call), handler.GetParameters()[0].ParameterType, handler));

    /// <summary>Delivers messages over the message bus, with their tag if they have one.</summary>
    internal static Action<NetworkMessage> ToBus(Type msgType) =>
        Make(typeof(ITaggedMessage).IsAssignableFrom(msgType) ? nameof(PostTagged) : nameof(Post), msgType);

    private static Action<NetworkMessage> Make(string name, Type msgType, params object[] arguments) =>
        (Action<NetworkMessage>)typeof(MessageRoutes).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(msgType).Invoke(null, arguments)!;

    private static Action<NetworkMessage> Call<T>(MethodInfo handler) where T : NetworkMessage
    {
        var call = handler.CreateDelegate<Action<T>>();
        return message => call((T)message);
    }

    private static Action<NetworkMessage> Post<T>() where T : NetworkMessage => static message => CoreMessageManager.SendMessage((T)message);

    private static Action<NetworkMessage> PostTagged<T>() where T : NetworkMessage, ITaggedMessage =>
        static message => CoreMessageManager.SendTaggedMessage((T)message);
}

/// <summary>Delivers messages over the message bus, with their tag if they have one.</summary>
public sealed class DefaultMessageRouteInfo(Type msgType, Func<bool> shouldQueue)
    : MessageRouteInfo(msgType, shouldQueue, MessageRoutes.ToBus(msgType));
