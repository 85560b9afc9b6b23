/*
 * Builds a table from command text to handler by reflection over the methods marked with
 * CommandAttribute. The first Find fills the whole table, and later ones only look things up. A
 * handler works in two steps: Read turns the fields into a message, and the action it returns
 * passes that message to the marked method. So a caller can read outside a turn and change the
 * game inside one.
 */
using System.Reflection;
using Microsoft.Extensions.DependencyInjection;
using Server;

namespace Tamsel.Server;

/// <summary>Finds the method that handles a command; see <see cref="CommandAttribute"/>.</summary>
[ServerPart]
internal sealed class Commands(IServiceProvider services)
{
    /// <param name="Read">Reads the message. What it returns handles the message, within a turn.</param>
    internal sealed record Handler(CommandAttribute Mark, Func<XtReader, Action<Player>> Read);

    /// <summary>
    /// Being lazy, this creates no other part until the first Find. Two methods marked with the
    /// same command make ToDictionary throw.
    /// </summary>
    private readonly Lazy<Dictionary<string, Handler>> _handlers = new(() => ServerParts.Methods<CommandAttribute>()
        .ToDictionary(found => XtCmdEx.Cmd(found.Mark.Command), found => new Handler(found.Mark, ToReader(found.Method, services))));

    /// <summary>Returns null if no part handles the command.</summary>
    public Handler? Find(string cmd) => _handlers.Value.GetValueOrDefault(cmd);

    private static Func<XtReader, Action<Player>> ToReader(MethodInfo method, IServiceProvider services)
    {
        object part = services.GetRequiredService(method.DeclaringType!);
        return (Func<XtReader, Action<Player>>)typeof(Commands).GetMethod(nameof(ToReaderOf), BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(method.GetParameters()[1].ParameterType).Invoke(null, [method, part])!;
    }

    /// <summary>
    /// T is known only at run time, from the marked method's second parameter, so ToReader closes
    /// this method over it.
    /// </summary>
    private static Func<XtReader, Action<Player>> ToReaderOf<T>(MethodInfo method, object part) where T : ServerMessage
    {
        var handle = method.CreateDelegate<Action<Player, T>>(part);
        var read = MessageRouteInfo.ReaderOf(typeof(T));
        return fields =>
        {
            // Invoke wraps whatever the reader throws, so the real cause is in InnerException.
            var message = (T)read.Invoke(fields)!;
            return player => handle(player, message);
        };
    }
}
