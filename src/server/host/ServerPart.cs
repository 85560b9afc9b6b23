using Microsoft.AspNetCore.Routing;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Tamsel.Server;

/// <summary>
/// Marks a class as a part of the server: one object of it is made when the server starts. Its constructor names what it
/// needs: other parts, <see cref="ServerOptions"/>, a logger. What else it does follows from the interfaces below.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ServerPartAttribute : Attribute;

/// <summary>Answers web requests.</summary>
public interface IWebPart
{
    void Map(IEndpointRouteBuilder routes);
}

/// <summary>Takes the connections of a link on a port of its own.</summary>
public interface ILinkPart
{
    ServerLink Link { get; }

    /// <summary>Says who handles a connection, such as <c>options.UseConnectionHandler&lt;T&gt;()</c>.</summary>
    void Listen(ListenOptions options);
}

/// <summary>The links that have a port beside the web's.</summary>
public enum ServerLink { Game, Chat, Voice }
