using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>The terms of use, and what the server keeps about players. The window for new accounts leads to both pages.</summary>
[ServerPart]
internal sealed class RulePages : IWebPart
{
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/terms", static request => Show(request, "TermsOfUse"));
        routes.MapGet("/privacy", static request => Show(request, "Privacy"));
    }

    private static Task Show(HttpContext request, string text) => request.ShowPage(string.Concat(
        request.Translate(text).Split("\n\n").Select(static paragraph => $"<p>{WebUtility.HtmlEncode(paragraph)}</p>")));
}
