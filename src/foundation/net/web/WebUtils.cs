/*
 * Builds HTTP requests and runs them frame by frame as routines, while the transfer itself runs as
 * a background task. The public methods put address, body and headers together through Build, and
 * Start then runs _Request on the GCR instance, which must still exist. The Async methods go
 * through _RequestAsync, which turns the callback into an awaitable result. _Request watches the
 * time limit, and Transfer turns network failures into status -1 and a text for the log. One
 * HttpClient serves all transfers, and a request message is good for one sending only.
 */
using System.Diagnostics.CodeAnalysis;
using System.Net.Http.Headers;
using Tamsel.Protocol;

/// <summary>
/// Sends all web requests of the game. Each one ends in time, with the server's answer or with status -1. Failed
/// requests are not repeated.
/// </summary>
public static partial class WebUtils
{
    private const string Reason = "The services so far need only the other methods of this class.";
    /// <summary>
    /// _Request uses this limit unless its caller passes another. Start passes none, so requests
    /// that go through it get these 10 seconds.
    /// </summary>
    private const float TimeoutSeconds = 10;
    private const string Json = "application/json";

    /// <summary>
    /// The client's own limit is off, because its default of 100 seconds would cut short a longer
    /// timeout given to _Request. The token that _Request cancels is the limit instead.
    /// </summary>
    private static readonly HttpClient _client = new(new SocketsHttpHandler
    {
        UseCookies = false, Proxy = ServerAddress.Proxy, ConnectCallback = ServerAddress.Connect,
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    /// <param name="customAuthBearer">Replaces the account's token.</param>
    private static List<KeyValuePair<string, string>> StandardHeaders(bool sendAuthorization, string? customAuthBearer = null)
    {
        // Build moves this entry to the headers of the body, so even a GET with the standard
        // headers carries an empty body.
        var headers = new List<KeyValuePair<string, string>> { new("Content-Type", Json) };
        // The services write e-mails in this language.
        if (CoreGlobalSettingsManager.coreInstance.OrNull() is { } settings
            && LocalizationChartData.systemLanguageToAbbreviationMap.TryGetValue(settings.language, out string? language))
            headers.Add(new("Accept-Language", language));
        // The custom token counts only if sendAuthorization is true. The account's token is read
        // when the request is built, not when it is sent.
        if (sendAuthorization)
            headers.Add(new("Authorization", $"Bearer {customAuthBearer ?? NetworkManager.autoLoginAuthToken}"));
        return headers;
    }

    public static HttpRequestMessage setupGetRequest(string url, bool sendAuthorization) =>
        Build(HttpMethod.Get, url, (HttpContent?)null, StandardHeaders(sendAuthorization));

    private static HttpRequestMessage Build(HttpMethod method, string url, HttpContent? content, IEnumerable<KeyValuePair<string, string>>? headers)
    {
        // A damaged address counts as a failed request, like a missing one.
        var request =
            new HttpRequestMessage(method, Uri.TryCreate(url, UriKind.RelativeOrAbsolute, out var address) ? address : null) { Content = content };
        // Null headers mean none. A content type given here replaces the one that the body brought
        // along, and must be well formed, because Parse throws otherwise.
        foreach (var (name, value) in headers ?? [])
        {
            if (name.Equals("Content-Type", StringComparison.OrdinalIgnoreCase))
                // This header belongs to a body, so requests without a body get an empty one.
                (request.Content ??= new ByteArrayContent([])).Headers.ContentType = MediaTypeHeaderValue.Parse(value);
            else
                request.Headers.TryAddWithoutValidation(name, value);
        }
        return request;
    }

    /// <summary>
    /// A null body becomes an empty one here, while the overload above leaves the request without a
    /// body. Callers without a body write (HttpContent?)null, because a bare null would fit both
    /// overloads.
    /// </summary>
    private static HttpRequestMessage Build(HttpMethod method, string url, byte[]? body, IEnumerable<KeyValuePair<string, string>>? headers) =>
        Build(method, url, new ByteArrayContent(body ?? []), headers);

    /// <summary>
    /// A bare bool is written by hand as the JSON word true or false. Other values go through
    /// FieldJson.Write.
    /// </summary>
    private static HttpRequestMessage BuildJson(string url, object record, bool sendAuthorization, string? customAuthBearer) =>
        Build(HttpMethod.Post, url, Encoding.UTF8.GetBytes(record is bool flag ? (flag ? "true" : "false") : FieldJson.Write(record)),
            StandardHeaders(sendAuthorization, customAuthBearer));

    /// <param name="timeout">For requests that give the server much to do.</param>
    public static IEnumerator _Request(HttpRequestMessage inRequest, Action<WWWResponse>? inCallback = null, float timeout = TimeoutSeconds)
    {
        if (NetworkManager.IsFakeServer)
        {
            // Nothing is sent. The callback runs at once, not in a later frame, and only the
            // status is set.
            inCallback?.Invoke(new WWWResponse { status = 200 });
            yield break;
        }
        var abort = new CancellationTokenSource();
        double start = Clock.UnscaledTime;
        var transfer = Task.Run(() => Transfer(inRequest, abort.Token));
        if (inCallback is null)
        {
            // Nobody waits for the answer, so the routine ends here and no frame checks the clock.
            // The token's own timer keeps the limit instead, and an error is not logged.
            abort.CancelAfter(TimeSpan.FromSeconds(timeout));
            yield break;
        }
        // Even a server that answers at once does so in a later frame. Callers finish first what they have begun, such as closing a window.
        do
        {
            // With a start at 5 and a timeout of 10, the first frame at 15 or later cancels. The
            // loop goes on until the transfer has ended, and cancelling again in the meantime has
            // no effect.
            if (Clock.UnscaledTime - start >= timeout)
                abort.Cancel();
            yield return null;
        }
        while (!transfer.IsCompleted);
        // The task is complete here, so Result does not block the frame.
        var (response, error) = transfer.Result;
        if (error is not null)
            Dbg.LogError($"<color=red>[HTTP] Network Error. {error} for url={WithoutSecrets(inRequest.RequestUri)}");
        inCallback(response);
    }

    private static async Task<(WWWResponse, string?)> Transfer(HttpRequestMessage request, CancellationToken abort)
    {
        // For such an address HttpClient throws types of exception that the catch below does not
        // cover, so it is sorted out before sending.
        if (!IsComplete(request.RequestUri))
            return (new WWWResponse { status = -1 }, "The address is not complete: check the server environment");
        try
        {
            // The request is disposed together with the answer once the body is read. To repeat
            // it, build a new one.
            using (request)
            using (var answer = await _client.SendAsync(request, abort))
                return (new WWWResponse { status = (int)answer.StatusCode, body = await answer.Content.ReadAsStringAsync(abort) }, null);
        }
        catch (Exception exception) when (exception is HttpRequestException or OperationCanceledException or IOException)
        {
            // The token is cancelled only by the time limit, hence the text. An answer such as 404
            // is no exception and keeps its code and body.
            return (new WWWResponse { status = -1 }, exception is OperationCanceledException ? "Request timeout" : exception.Message);
        }
    }

    /// <summary>
    /// IsAbsoluteUri comes first, because Scheme throws for a relative address.
    /// </summary>
    private static bool IsComplete([NotNullWhen(true)] Uri? url) => url is { IsAbsoluteUri: true, Scheme: "http" or "https" };

    /// <summary>Removes the query and the last part of the path: they can hold tokens and e-mail addresses.</summary>
    private static string WithoutSecrets(Uri? url)
    {
        if (!IsComplete(url))
            return "";
        // A path /users/abc?key=1 is cut to /users/abc, then to /users. A complete address has at
        // least the slash after its host, so LastIndexOf finds one.
        string path = url.GetLeftPart(UriPartial.Path);
        return path[..path.LastIndexOf('/')];
    }

    public static async Task<WWWResponse> _RequestAsync(HttpRequestMessage inRequest)
    {
        WWWResponse? response = null;
        Start(inRequest, answer => response = answer);
        // If the callback has already run inside Start, there is nothing to wait for.
        if (response is null)
            await Pause.Until(() => response is not null);
        return response!;
    }

    private static Routine Start(HttpRequestMessage request, Action<WWWResponse>? callback)
    {
        // Without a host no routine could run and the callback would never come, so this throws.
        // The Async methods hand the exception on through their task, the others throw it straight
        // at the caller.
        var host = GCR.instance;
        return host.Exists()
            ? host.StartRoutine(_Request(request, callback))
            : throw new InvalidOperationException("The program ends: no request can be sent any more.");
    }

    /// <summary>
    /// Sends the standard headers, while the overload below sends only those it is given.
    /// </summary>
    public static Task<WWWResponse> GetAsync(string inURL, bool inSendAuthorization) => _RequestAsync(setupGetRequest(inURL, inSendAuthorization));

    public static Task<WWWResponse> GetAsync(string inURL, List<KeyValuePair<string, string>>? inHeaders = null) =>
        _RequestAsync(Build(HttpMethod.Get, inURL, (HttpContent?)null, inHeaders));

    public static Task<WWWResponse> PostAsync(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null) =>
        _RequestAsync(Build(HttpMethod.Post, inURL, inBodyData, inHeaders));

    /// <summary>
    /// FormUrlEncodedContent brings its own content type, so no headers are passed.
    /// </summary>
    [NotYetUsed(Reason)]
    public static Task<WWWResponse> PostAsync(string inURL, Dictionary<string, string> inFormData) =>
        _RequestAsync(Build(HttpMethod.Post, inURL, new FormUrlEncodedContent(inFormData), null));

    public static Task<WWWResponse> DeleteAsync(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null) =>
        _RequestAsync(Build(HttpMethod.Delete, inURL, inBodyData, inHeaders));

    /// <summary>
    /// The text goes out as UTF-8 without a content type, because ByteArrayContent sets none.
    /// </summary>
    [NotYetUsed(Reason)]
    public static Task<WWWResponse> PutAsync(string inURL, string inBodyData) =>
        _RequestAsync(Build(HttpMethod.Put, inURL, Encoding.UTF8.GetBytes(inBodyData), null));

    public static Task<WWWResponse> PostJsonAsync(string inURL, object objectToSerialize, bool sendAuthorization = true,
        string? customAuthBearer = null) =>
        _RequestAsync(BuildJson(inURL, objectToSerialize, sendAuthorization, customAuthBearer));

    [NotYetUsed(Reason)]
    public static Routine Get(string inURL, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Get, inURL, (HttpContent?)null, null), inCallback);

    /// <summary>The callback gets the answer without its body.</summary>
    [NotYetUsed(Reason)]
    public static Routine Delete(string inURL, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Delete, inURL, (HttpContent?)null, null), inCallback is null ? null : response =>
        {
            // The caller gets this same object, so the body must go before the callback runs. A
            // missing callback stays null instead of being wrapped, so that _Request still ends
            // without waiting.
            response.body = null;
            inCallback(response);
        });

    [NotYetUsed(Reason)]
    public static Routine Put(string inURL, string inBodyData, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Put, inURL, Encoding.UTF8.GetBytes(inBodyData), null), inCallback);

    [NotYetUsed(Reason)]
    public static Routine Post(string inURL, Dictionary<string, string> inFormData, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Post, inURL, new FormUrlEncodedContent(inFormData), null), inCallback);

    /// <summary>
    /// Without a callback the routine ends as soon as the transfer has begun, so its end does not
    /// mean that the server has answered.
    /// </summary>
    public static Routine Post(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null,
        Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Post, inURL, inBodyData, inHeaders), inCallback);
}
