using System.Reflection;
using Microsoft.AspNetCore.Routing;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Tamsel.Server;

/// <summary>
/// Marks a class as a part of the server. The server makes one object of it at its start. The constructor's parameters name what the
/// part needs: other parts, <see cref="ServerOptions"/>, a logger. The interfaces below connect it to the outside.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ServerPartAttribute : Attribute;

/// <summary>A part that answers web requests.</summary>
public interface IWebPart
{
    void Map(IEndpointRouteBuilder routes);
}

/// <summary>A part that takes the connections of a link, which has a port of its own.</summary>
public interface ILinkPart
{
    ServerLink Link { get; }

    /// <summary>Sets who handles a connection, such as <c>options.UseConnectionHandler&lt;T&gt;()</c>.</summary>
    void Listen(ListenOptions options);
}

/// <summary>The links with ports of their own. Web requests have another port.</summary>
public enum ServerLink { Game, Chat, Voice }

internal static class ServerParts
{
    public static IEnumerable<Type> All => typeof(ServerParts).Assembly.GetTypes().Where(type => type.IsDefined(typeof(ServerPartAttribute)));

    /// <summary>The methods of all parts that have a mark, such as <see cref="CommandAttribute"/>.</summary>
    public static IEnumerable<(MethodInfo Method, T Mark)> Methods<T>() where T : Attribute =>
        from type in All
        from method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        let mark = method.GetCustomAttribute<T>()
        where mark is not null
        select (method, mark);
}
