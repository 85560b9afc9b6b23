using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Tamsel.Server;

/// <summary>What web requests have in common: small JSON bodies, tokens, JSON answers.</summary>
internal static class WebRequests
{
    private const int LongestBody = 64 << 10;
    private const string Bearer = "Bearer ";

    /// <summary>Empty if there is none.</summary>
    public static string Token(this HttpContext request)
    {
        string header = request.Request.Headers.Authorization.ToString();
        return header.StartsWith(Bearer, StringComparison.Ordinal) ? header[Bearer.Length..] : "";
    }

    /// <summary>The members of the body; none for a body that is no JSON object or too long.</summary>
    public static async Task<JsonObject> Body(this HttpContext request)
    {
        byte[] body = new byte[LongestBody + 1];
        int length = await request.Request.Body.ReadAtLeastAsync(body, body.Length, throwOnEndOfStream: false, request.RequestAborted);
        if (length is 0 or > LongestBody)
            return [];
        try
        {
            return JsonNode.Parse(body.AsSpan(0, length)) as JsonObject ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    /// <summary>Empty for a missing member and for one that is no text.</summary>
    public static string Text(this JsonObject body, string member) =>
        body[member] is JsonValue value && value.TryGetValue(out string? text) ? text : "";

    public static string Path(this HttpContext request, string name) => (string?)request.Request.RouteValues[name] ?? "";

    public static Task Answer(this HttpContext request, JsonObject answer, int status = StatusCodes.Status200OK)
    {
        request.Response.StatusCode = status;
        request.Response.ContentType = "application/json";
        return request.Response.WriteAsync(answer.ToJsonString(), request.RequestAborted);
    }

    public static Task Refuse(this HttpContext request, string error, int status = StatusCodes.Status400BadRequest) =>
        request.Answer(new JsonObject { ["error"] = error }, status);

    public static Task RefuseStranger(this HttpContext request) => request.Refuse("not_authorized", StatusCodes.Status401Unauthorized);
}
