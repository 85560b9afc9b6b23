using System.Reflection;
using Microsoft.Extensions.DependencyInjection;
using Server;

namespace Tamsel.Server;

/// <summary>Finds the method that handles a command; see <see cref="CommandAttribute"/>.</summary>
[ServerPart]
internal sealed class Commands(IServiceProvider services)
{
    private readonly Lazy<Dictionary<string, Action<Player, XtReader>>> _handlers = new(() => Find(services));

    private static Dictionary<string, Action<Player, XtReader>> Find(IServiceProvider services)
    {
        var handlers = new Dictionary<string, Action<Player, XtReader>>();
        foreach (var (method, mark) in ServerParts.Methods<CommandAttribute>())
            handlers.Add(XtCmdEx.Cmd(mark.Command), ToHandler(method, services.GetRequiredService(method.DeclaringType!)));
        return handlers;
    }

    private static Action<Player, XtReader> ToHandler(MethodInfo method, object part)
    {
        var message = method.GetParameters()[1].ParameterType;
        return (Action<Player, XtReader>)typeof(Commands).GetMethod(nameof(ToHandlerOf), BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(message).Invoke(null, [method, part])!;
    }

    private static Action<Player, XtReader> ToHandlerOf<T>(MethodInfo method, object part) where T : ServerMessage
    {
        var handle = method.CreateDelegate<Action<Player, T>>(part);
        var read = MessageRouteInfo.ReaderOf(typeof(T));
        return (player, fields) => handle(player, (T)read.Invoke(fields)!);
    }

    /// <returns>False if no part handles the command.</returns>
    public bool Handle(Player player, XtReader command)
    {
        if (!_handlers.Value.TryGetValue(command.Cmd, out var handler))
            return false;
        handler(player, command);
        return true;
    }
}
