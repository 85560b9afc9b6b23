using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Tamsel.Server;

/// <summary>Helpers for web requests: small JSON bodies, tokens and JSON answers.</summary>
internal static class WebRequests
{
    private const int MaxBodyBytes = 64 << 10;
    private const string Bearer = "Bearer ";
    private static readonly JsonDocumentOptions _strict = new() { AllowDuplicateProperties = false };

    /// <summary>The token of the request's sender; empty without one.</summary>
    public static string Token(this HttpContext request)
    {
        string header = request.Request.Headers.Authorization.ToString();
        return header.StartsWith(Bearer, StringComparison.Ordinal) ? header[Bearer.Length..] : "";
    }

    /// <summary>The JSON object in the body; an empty one if the body is too long or holds anything else.</summary>
    public static async Task<JsonObject> Body(this HttpContext request) => await ReadBody(request) as JsonObject ?? [];

    /// <summary>The JSON list in the body; an empty one if the body is too long or holds anything else.</summary>
    public static async Task<JsonArray> BodyList(this HttpContext request) => await ReadBody(request) as JsonArray ?? [];

    private static async Task<JsonNode?> ReadBody(HttpContext request)
    {
        byte[] body = new byte[MaxBodyBytes + 1];
        int length = await request.Request.Body.ReadAtLeastAsync(body, body.Length, throwOnEndOfStream: false, request.RequestAborted);
        if (length is 0 or > MaxBodyBytes)
            return null;
        try
        {
            return JsonNode.Parse(body.AsSpan(0, length), documentOptions: _strict);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Returns null if the text is no JSON object.</summary>
    /// <exception cref="JsonException">The text is no JSON.</exception>
    public static JsonObject? ParseObject(string json) => JsonNode.Parse(json, documentOptions: _strict) as JsonObject;

    /// <summary>A member's text; empty if the member is missing or no text.</summary>
    public static string Text(this JsonObject body, string member)
    {
        try
        {
            return body[member] is JsonValue value && value.TryGetValue(out string? text) ? text : "";
        }
        catch (InvalidOperationException)
        {
            // JSON can hold half characters, which no text can.
            return "";
        }
    }

    public static string Path(this HttpContext request, string name) => (string?)request.Request.RouteValues[name] ?? "";

    public static Task Answer(this HttpContext request, JsonNode answer, int status = StatusCodes.Status200OK)
    {
        request.Response.StatusCode = status;
        request.Response.ContentType = "application/json";
        return request.Response.WriteAsync(answer.ToJsonString(), request.RequestAborted);
    }

    public static Task Refuse(this HttpContext request, string error, int status = StatusCodes.Status400BadRequest) =>
        request.Answer(new JsonObject { ["error"] = error }, status);

    public static Task RefuseStranger(this HttpContext request) => request.Refuse("not_authorized", StatusCodes.Status401Unauthorized);
}
