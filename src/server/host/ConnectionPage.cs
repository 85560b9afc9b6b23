using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Answers whoever wants to know whether there is a connection.</summary>
[ServerPart]
internal sealed class ConnectionPage : IWebPart
{
    internal const string Path = "connected";

    public void Map(IEndpointRouteBuilder routes) => routes.MapGet(Path, () => Results.Text("yes"));
}
