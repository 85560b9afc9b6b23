using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>A page that clients ask for to find out whether the server can be reached.</summary>
[ServerPart]
internal sealed class ConnectionPage : IWebPart
{
    internal const string Path = "connected";

    public void Map(IEndpointRouteBuilder routes) => routes.MapGet(Path, () => Results.Text("yes"));
}
