using Microsoft.AspNetCore.Http;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>The pages to which the links in e-mails lead.</summary>
internal static class WebPages
{
    /// <summary>Never made from the request's headers: its sender could lead the e-mail's reader to another site.</summary>
    public static string LinkTo(this HttpContext request, string path, Settings settings)
    {
        string address = settings.WebAddress is { Length: > 0 } own ? own : $"http://{ServerAddress.Host}:{request.Connection.LocalPort}";
        return address.TrimEnd('/') + path;
    }

    public static Task ShowPage(this HttpContext request, string content)
    {
        request.Response.ContentType = "text/html; charset=utf-8";
        return request.Response.WriteAsync($"""
            <!doctype html><meta charset="utf-8"><title>Tamsel</title>
            <body style="font:18px sans-serif;margin:15vh auto;max-width:30em"><h1>Tamsel</h1>{content}
            """, request.RequestAborted);
    }
}
