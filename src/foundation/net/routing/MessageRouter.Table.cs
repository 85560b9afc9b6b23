/*
 * Fills the router's _table by scanning the types in TypeRegistry.All for attributes. The
 * constructor runs the pass for real commands, and CreateFakeRoutes adds the fake ones to the same
 * table. Classes with RoutedMessageAttribute go to the message bus; static methods of classes
 * marked as handlers are called directly.
 */
using System.Reflection;

namespace Server;

// The table of routes, built from the attributes on the game's own classes.
public partial class MessageRouter
{
    /// <summary>
    /// A prefix test, so nested namespaces match too; a type without a namespace counts as real.
    /// </summary>
    private const string FakeNamespace = "Server.Fake";
    /// <summary>
    /// OnFakeServerMessage puts this before the command it looks up. Nothing here adds it to a key,
    /// so a fake handler's attribute must already contain it.
    /// </summary>
    private const string FakePrefix = "fake.";

    /// <summary>Adds the handlers that answer the client's own commands while it plays without a server.</summary>
    public void CreateFakeRoutes() => CreateRoutes(fake: true);

    private void CreateRoutes(bool fake)
    {
        foreach (var type in TypeRegistry.All)
        {
            if (!fake && type.GetCustomAttribute<RoutedMessageAttribute>(false) is { } routed)
                Add(routed.Cmd, new DefaultMessageRouteInfo(type, ShouldQueue.Rule(routed.QueueMode)));
            else if (type.IsDefined(typeof(MessageRouteHandlerAttribute), false) && IsFake(type) == fake)
                CreateRoutesForType(type);
        }
    }

    private static bool IsFake(Type type) => type.Namespace?.StartsWith(FakeNamespace, StringComparison.Ordinal) == true;

    private void CreateRoutesForType(Type type)
    {
        // NonPublic is needed for private handlers such as HandleMultiMessage.
        foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        {
            foreach (var route in method.GetCustomAttributes<MessageRouteAttribute>(false))
            {
                if (method.GetParameters() is not [var parameter])
                    Dbg.LogError($"Parameter count must == 1 for MessageHandler {type.Name}.{method.Name}");
                else if (!typeof(NetworkMessage).IsAssignableFrom(parameter.ParameterType))
                    Dbg.LogError($"Parameter must be NetworkMessage {type.Name}.{method.Name}");
                else
                    Add(route.Cmd, MessageRoutes.ToHandler(method, ShouldQueue.Rule(route.QueueMode)));
            }
        }
    }

    private void Add(string key, MessageRouteInfo route)
    {
        // The first route wins, so the order of TypeRegistry.All decides between duplicates.
        if (!_table.TryAdd(key, route))
            Dbg.LogError($"Two routes for \"{key}\": {_table[key].msgType} is used, {route.msgType} is ignored");
    }
}
