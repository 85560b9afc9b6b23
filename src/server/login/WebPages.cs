using System.Globalization;
using System.Text.Json;
using Microsoft.AspNetCore.Http;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>The web pages to which links in e-mails and in the game lead. The texts of the pages and e-mails are in "letters.json".</summary>
internal static class WebPages
{
    private const string English = "en", LanguageKey = "language";

    private static readonly Dictionary<string, Dictionary<string, string>> _texts = ReadTexts();

    private static Dictionary<string, Dictionary<string, string>> ReadTexts()
    {
        using var file = typeof(WebPages).Assembly.GetManifestResourceStream("letters.json")!;
        return JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(file)!;
    }

    /// <summary>The language that a link asks for, or else that of the game or browser.</summary>
    private static string LanguageOf(HttpContext request)
    {
        string wanted = request.Request.Query[LanguageKey].ToString();
        return FindLanguage(wanted.Length > 0 ? wanted : request.Request.Headers.AcceptLanguage.ToString());
    }

    private static string FindLanguage(string wanted) =>
        _texts["CodeSubject"].Keys.FirstOrDefault(known => wanted.StartsWith(known, StringComparison.OrdinalIgnoreCase)) ?? English;

    /// <summary>Chooses the text in the language of the player.</summary>
    /// <param name="texts">One text for each language.</param>
    public static string Choose(this HttpContext request, Dictionary<string, string> texts) => texts[LanguageOf(request)];

    /// <summary>A text in the language of the player.</summary>
    /// <param name="values">The values for "{0}", "{1}" and so on in the text.</param>
    public static string Translate(this HttpContext request, string text, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, _texts[text][LanguageOf(request)], values);

    /// <summary>
    /// Makes a link for an e-mail or the game. The address doesn't come from the request's headers, because the sender of the request could then lead
    /// its reader to another site.
    /// </summary>
    /// <param name="language">The language of the page. Null for that of the request.</param>
    public static string LinkTo(this HttpContext request, string path, Settings settings, string? language = null)
    {
        int port = request.Connection.LocalPort is > 0 and var used ? used : ServerAddress.FirstSocket;
        string address = settings.WebAddress is { Length: > 0 } own ? own : $"http://{ServerAddress.Host}:{port}";
        language = language is null ? LanguageOf(request) : FindLanguage(language);
        return address.TrimEnd('/') + path + (language == English ? "" : $"?{LanguageKey}={language}");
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
