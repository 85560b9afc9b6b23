using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Tamsel.Server;

/// <summary>Helpers for web requests: small JSON bodies, tokens and JSON answers.</summary>
internal static class WebRequests
{
    internal const int MaxBodyBytes = 64 << 10;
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

    private static async Task<JsonNode?> ReadBody(HttpContext request) => Parse((await request.BodyBytes(MaxBodyBytes)).Span);

    /// <summary>The body as it was sent; empty if it is longer than allowed.</summary>
    public static async Task<ReadOnlyMemory<byte>> BodyBytes(this HttpContext request, int maxBytes)
    {
        var body = new MemoryStream();
        byte[] part = new byte[MaxBodyBytes + 1];
        while (body.Length <= maxBytes && await request.Request.Body.ReadAsync(part, request.RequestAborted) is > 0 and var length)
            body.Write(part, 0, length);
        return body.Length <= maxBytes ? body.GetBuffer().AsMemory(0, (int)body.Length) : default;
    }

    /// <summary>Returns null if the bytes are no JSON, or if one of its texts can't be read.</summary>
    public static JsonNode? Parse(ReadOnlySpan<byte> json)
    {
        try
        {
            if (json.IsEmpty)
                return null;
            ReadTexts(json);
            return JsonNode.Parse(json, documentOptions: _strict);
        }
        catch (Exception problem) when (problem is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    /// <summary>
    /// The parser accepts invalid UTF-8 and unpaired surrogates. The error would come only when such a text is read or written again.
    /// </summary>
    /// <exception cref="InvalidOperationException">One of the texts can't be read.</exception>
    private static void ReadTexts(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json);
        while (reader.Read())
        {
            if (reader.TokenType is JsonTokenType.String or JsonTokenType.PropertyName)
                reader.GetString();
        }
    }

    /// <summary>A field of a form; empty if it is missing, or if the form is damaged or too long.</summary>
    public static async Task<string> FormText(this HttpContext request, string field)
    {
        try
        {
            return request.Request.HasFormContentType ? (await request.Request.ReadFormAsync(request.RequestAborted))[field].ToString() : "";
        }
        catch (Exception problem) when (problem is InvalidDataException or IOException)
        {
            return "";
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
