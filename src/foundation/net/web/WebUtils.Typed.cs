// Web requests whose answer is read into a record.
public static partial class WebUtils
{
    /// <summary>
    /// The other async methods here pass their request through this one. The WWWResponse
    /// constructor reads the body: one that starts with '{' as JSON, another, such as "[1,2]", by
    /// the record's own Parse if it has one. Unreadable JSON leaves the default values instead of
    /// throwing, so check IsSuccess before using the value.
    /// </summary>
    private static async Task<WWWResponse<T>> Typed<T>(Task<WWWResponse> request) where T : new() => new(await request);

    public static Task<WWWResponse<T>> GetAsync<T>(string inURL, bool inSendAuthorization) where T : new() =>
        Typed<T>(_RequestAsync(setupGetRequest(inURL, inSendAuthorization)));

    /// <summary>Sends a request without headers.</summary>
    public static Task<WWWResponse<T>> GetAsync<T>(string inURL) where T : new() => Typed<T>(GetAsync(inURL));

    /// <summary>
    /// The body is read into the record before inCallback runs.
    /// </summary>
    [NotYetUsed(Reason)]
    public static Routine Get<T>(string inURL, bool inSendAuthorization, Action<WWWResponse<T>> inCallback) where T : new() =>
        Start(setupGetRequest(inURL, inSendAuthorization), response => inCallback(new WWWResponse<T>(response)));

    public static Task<WWWResponse<T>> PostJsonAsync<T>(string inURL, object objectToSerialize, bool sendAuthorization = true,
        string? customAuthBearer = null) where T : new() =>
        Typed<T>(PostJsonAsync(inURL, objectToSerialize, sendAuthorization, customAuthBearer));

    /// <summary>
    /// The flag has no default, so a call with only a URL and a body takes the overload with
    /// inHeaders.
    /// </summary>
    public static Task<WWWResponse<T>> PostAsync<T>(string inURL, byte[]? inBodyData, bool inSendAuthorization, string? customAuthBearer = null)
        where T : new() => Typed<T>(PostAsync(inURL, inBodyData, StandardHeaders(inSendAuthorization, customAuthBearer)));

    [NotYetUsed(Reason)]
    public static Task<WWWResponse<T>> PostAsync<T>(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null)
        where T : new() => Typed<T>(PostAsync(inURL, inBodyData, inHeaders));

    /// <summary>
    /// Unlike the matching PostAsync, this takes no bearer of the caller's own.
    /// </summary>
    public static Task<WWWResponse<T>> DeleteAsync<T>(string inURL, byte[]? inBodyData, bool inSendAuthorization) where T : new() =>
        Typed<T>(DeleteAsync(inURL, inBodyData, StandardHeaders(inSendAuthorization)));

    /// <summary>
    /// Passes the headers on as given, without StandardHeaders.
    /// </summary>
    [NotYetUsed(Reason)]
    public static Task<WWWResponse<T>> DeleteAsync<T>(string inURL, byte[]? inBodyData, List<KeyValuePair<string, string>>? inHeaders = null)
        where T : new() => Typed<T>(DeleteAsync(inURL, inBodyData, inHeaders));
}
