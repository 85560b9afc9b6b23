using System.Net.Http.Headers;

/// <summary>
/// All web requests of the game. Each ends within ten seconds, with whatever the server said or with status -1;
/// nothing is tried twice.
/// </summary>
public static partial class WebUtils
{
    private const float TimeoutSeconds = 10;
    private const string Json = "application/json";

    private static readonly HttpClient _client = new(new SocketsHttpHandler { UseCookies = false }) { Timeout = Timeout.InfiniteTimeSpan };

    // --- Headers ------------------------------------------------------------------------------------------------

    /// <param name="customAuthBearer">In place of the account's token.</param>
    private static List<KeyValuePair<string, string>> StandardHeaders(bool sendAuthorization, string? customAuthBearer = null)
    {
        var headers = new List<KeyValuePair<string, string>> { new("Content-Type", Json) };
        if (sendAuthorization)
            headers.Add(new("Authorization", $"Bearer {customAuthBearer ?? NetworkManager.autoLoginAuthToken}"));
        return headers;
    }

    public static HttpRequestMessage setupGetRequest(string url, bool sendAuthorization) => Build(HttpMethod.Get, url, (HttpContent?)null, StandardHeaders(sendAuthorization));

    private static HttpRequestMessage Build(HttpMethod method, string url, HttpContent? content, IEnumerable<KeyValuePair<string, string>>? headers)
    {
        var request = new HttpRequestMessage(method, url) { Content = content };
        foreach (var (name, value) in headers ?? [])
        {
            if (name.Equals("Content-Type", StringComparison.OrdinalIgnoreCase))
                // Only a body can carry it, also where there is none to send.
                (request.Content ??= new ByteArrayContent([])).Headers.ContentType = MediaTypeHeaderValue.Parse(value);
            else
                request.Headers.TryAddWithoutValidation(name, value);
        }
        return request;
    }

    private static HttpRequestMessage Build(HttpMethod method, string url, byte[]? body, IEnumerable<KeyValuePair<string, string>>? headers) =>
        Build(method, url, new ByteArrayContent(body ?? []), headers);

    private static HttpRequestMessage BuildJson(string url, object record, bool sendAuthorization, string? customAuthBearer) =>
        Build(HttpMethod.Post, url, Encoding.UTF8.GetBytes(record is bool flag ? (flag ? "true" : "false") : FieldJson.Write(record)),
            StandardHeaders(sendAuthorization, customAuthBearer));

    // --- Running ------------------------------------------------------------------------------------------------

    public static IEnumerator _Request(HttpRequestMessage inRequest, Action<WWWResponse>? inCallback = null)
    {
        if (NetworkManager.IsFakeServer)
        {
            inCallback?.Invoke(new WWWResponse { status = 200 });
            yield break;
        }
        var abort = new CancellationTokenSource();
        double start = Clock.ExactUnscaledTime;
        var transfer = Task.Run(() => Transfer(inRequest, abort.Token));
        if (inCallback is null)
            yield break;
        while (!transfer.IsCompleted)
        {
            if (Clock.ExactUnscaledTime - start >= TimeoutSeconds)
                abort.Cancel();
            yield return null;
        }
        var (response, problem) = transfer.Result;
        if (problem is not null)
            Dbg.LogError($"<color=red>[HTTP] Network Error. {problem} for url={WithoutSecrets(inRequest.RequestUri!)}");
        inCallback(response);
    }

    private static async Task<(WWWResponse, string?)> Transfer(HttpRequestMessage request, CancellationToken abort)
    {
        try
        {
            using (request)
            using (var answer = await _client.SendAsync(request, abort))
                return (new WWWResponse { status = (int)answer.StatusCode, body = await answer.Content.ReadAsStringAsync(abort) }, null);
        }
        catch (Exception problem) when (problem is HttpRequestException or OperationCanceledException or IOException)
        {
            return (new WWWResponse { status = -1 }, problem is OperationCanceledException ? "Request timeout" : problem.Message);
        }
    }

    /// <summary>Queries and last segments hold tokens and addresses.</summary>
    private static string WithoutSecrets(Uri url)
    {
        string path = url.GetLeftPart(UriPartial.Path);
        return path[..path.LastIndexOf('/')];
    }

    public static async Task<WWWResponse> _RequestAsync(HttpRequestMessage inRequest)
    {
        WWWResponse? response = null;
        Start(inRequest, answer => response = answer);
        if (response is null)
            await Pause.Until(() => response is not null);
        return response!;
    }

    private static Routine Start(HttpRequestMessage request, Action<WWWResponse>? callback)
    {
        var host = GCR.instance;
        return host.Exists()
            ? host.StartRoutine(_Request(request, callback))
            : throw new InvalidOperationException("The program ends: no request can be sent any more.");
    }

    // --- Requests -----------------------------------------------------------------------------------------------

    public static Task<WWWResponse> GetAsync(string inURL, bool inSendAuthorization) => _RequestAsync(setupGetRequest(inURL, inSendAuthorization));

    public static Task<WWWResponse> GetAsync(string inURL, List<KeyValuePair<string, string>>? inHeaders = null) =>
        _RequestAsync(Build(HttpMethod.Get, inURL, (HttpContent?)null, inHeaders));

    public static Task<WWWResponse> PostAsync(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null) =>
        _RequestAsync(Build(HttpMethod.Post, inURL, inBodyData, inHeaders));

    public static Task<WWWResponse> PostAsync(string inURL, Dictionary<string, string> inFormData) =>
        _RequestAsync(Build(HttpMethod.Post, inURL, new FormUrlEncodedContent(inFormData), null));

    public static Task<WWWResponse> DeleteAsync(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null) =>
        _RequestAsync(Build(HttpMethod.Delete, inURL, inBodyData, inHeaders));

    public static Task<WWWResponse> PutAsync(string inURL, string inBodyData) =>
        _RequestAsync(Build(HttpMethod.Put, inURL, Encoding.UTF8.GetBytes(inBodyData), null));

    public static Task<WWWResponse> PostJsonAsync(string inURL, object objectToSerialize, bool sendAuthorization = true, string? customAuthBearer = null) =>
        _RequestAsync(BuildJson(inURL, objectToSerialize, sendAuthorization, customAuthBearer));

    public static Routine Get(string inURL, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Get, inURL, (HttpContent?)null, null), inCallback);

    /// <summary>The answer's body is dropped.</summary>
    public static Routine Delete(string inURL, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Delete, inURL, (HttpContent?)null, null), inCallback is null ? null : response =>
        {
            response.body = null;
            inCallback(response);
        });

    public static Routine Put(string inURL, string inBodyData, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Put, inURL, Encoding.UTF8.GetBytes(inBodyData), null), inCallback);

    public static Routine Post(string inURL, Dictionary<string, string> inFormData, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Post, inURL, new FormUrlEncodedContent(inFormData), null), inCallback);

    public static Routine Post(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null, Action<WWWResponse>? inCallback = null) =>
        Start(Build(HttpMethod.Post, inURL, inBodyData, inHeaders), inCallback);
}
