/*
 * Sends the authoring tool's commands as JSON POST requests from coroutines and hands the answers
 * to callbacks. Build makes the request for both senders: DataServerRequest keeps the answer as
 * JSON nodes and extracts refusals, while DataServerFastRequest deserializes it into a reply
 * class. A callback runs before its coroutine ends, so the routines here catch the result in a
 * local and continue after the yield. LastRefusal is shared and reset by each request, so read it
 * before another begins. The refresh routines report failure through CurrentState, not through
 * their callback.
 */
using System.Net.Http.Headers;
using System.Text.Json;
using System.Text.Json.Nodes;

// Requests to the authoring service.
public static partial class PropertyEditor
{
    public static class DataServerCommands
    {
        public const string GetProjects = "GTS", GetCharts = "GAX", GetNewID = "GID", ChangeProps = "CCG", PostToGame = "PTG", History = "GLH",
            Poll = "PLL", BuildManifest = "BMF";
    }

    /// <summary>A delivery builds all databases.</summary>
    private const float Timeout = 120;

    /// <summary>
    /// Compared with refusal messages and searched for in raw answers; a match ends the login
    /// through LogOut.
    /// </summary>
    private const string BadToken = "INVALID_TOKEN";

    /// <summary>
    /// The reply classes consist of public fields, which System.Text.Json skips by default. Without
    /// this option they would keep their initial values.
    /// </summary>
    private static readonly JsonSerializerOptions _fields = new() { IncludeFields = true };

    /// <summary>
    /// The parts are joined as they are, so the configured base has to end with a slash. Build
    /// appends the command name.
    /// </summary>
    public static string DataServerURL => (CoreGlobalSettingsManager.coreInstance.OrNull()?.AuthoringBaseURL ?? "") + "kxdata/";

    /// <summary>Why the service has refused the last request; empty if it was accepted, or no answer came.</summary>
    public static string LastRefusal { get; private set; } = "";

    /// <summary>The last answer to a command; empty without a readable one.</summary>
    private static string _lastAnswer = "";

    /// <param name="callback">Gets whether the service has done it, and its whole answer; null without a readable one.</param>
    public static IEnumerator DataServerRequest(string command, JsonObject? body, Action<bool, JsonObject?> callback) =>
        DataServerRequest(command, body, null, callback);

    /// <param name="knownStamp">The chart's stamp as the tool knows it. The service refuses changes of what is newer.</param>
    private static IEnumerator DataServerRequest(string command, JsonObject? body, long? knownStamp, Action<bool, JsonObject?> callback)
    {
        // Cleared before sending, so that a request without an answer doesn't show the refusal of
        // the one before.
        LastRefusal = _lastAnswer = "";
        WWWResponse? response = null;
        yield return WebUtils._Request(Build(command, body, knownStamp), answer => response = answer, Timeout);
        if (response?.body is not { Length: > 0 } text)
        {
            callback(false, null);
            yield break;
        }
        Log($"Data server request {command} response\n{text}");
        if (Parse(text) is not { } reply)
        {
            callback(false, null);
            yield break;
        }
        _lastAnswer = text;
        // Success needs both HTTP status 200 and an object under "reply". A missing or non-boolean
        // "status" inside it doesn't count as a refusal; only an explicit false does, whatever the
        // HTTP status.
        bool isDone = response.status == 200 && reply["reply"] is JsonObject;
        if (reply["reply"] is JsonObject result && result["status"] is JsonValue status && status.TryGetValue(out bool isGood) && !isGood)
        {
            isDone = false;
            // Several reasons become one line each. Without a "reason" array the text is empty
            // although the request was refused, so rely on the callback's flag to detect failure.
            LastRefusal = string.Join('\n', (result["reason"] as JsonArray ?? []).Select(static reason => (string?)reason?["message"]));
            if (LastRefusal == BadToken)
                LogOut();
        }
        // A refused request still passes its answer on, so callers have to check the flag and not
        // just test for null.
        callback(isDone, reply);
    }

    /// <summary>
    /// Returns null for malformed text, which is logged, and also for valid JSON that isn't an
    /// object, such as an array, which isn't.
    /// </summary>
    private static JsonObject? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject;
        }
        catch (JsonException problem)
        {
            LogError($"Exception occured on\n{text}");
            Dbg.LogException(problem);
            return null;
        }
    }

    private static void LogOut()
    {
        Lathwork.clearCache();
        // Replaces the service's mark with text for the user. DataServerFastRequest also takes the
        // non-empty value as a sign not to read the answer.
        LastRefusal = "Your login has ended.";
    }

    private static HttpRequestMessage Build(string command, JsonObject? body, long? knownStamp)
    {
        // The project list is requested before a project needs to be known, so it goes without an
        // id. Other commands get "projId" written into the caller's own object, replacing a value
        // already there; it is 0 without a current project.
        if (command != DataServerCommands.GetProjects)
        {
            body ??= [];
            body["projId"] = CurrentProject?.projID ?? 0;
        }
        byte[] content = Encoding.UTF8.GetBytes(body?.ToJsonString() ?? "");
        var request = new HttpRequestMessage(HttpMethod.Post, DataServerURL + command)
        {
            Content = new ByteArrayContent(content) { Headers = { ContentType = new("application/json") } },
        };
        // Sends the body at once instead of waiting for the server's "100 Continue".
        request.Headers.ExpectContinue = false;
        // The login token is attached only if Lathwork.IsSafe accepts the address; otherwise the
        // request goes out without authorization.
        if (Lathwork.IsSafe(DataServerURL))
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", Lathwork.AuthToken);
        // An entity tag must include its quotes, or the constructor throws: stamp 42 is sent as
        // If-Match: "42".
        if (knownStamp is not null)
            request.Headers.IfMatch.Add(new EntityTagHeaderValue($"\"{knownStamp}\""));
        return request;
    }

    /// <summary>Sends a command and reads the answer into a class.</summary>
    public static IEnumerator DataServerFastRequest<T>(string inCommand, JsonObject? inJsonData, Action<bool,
        DataServerResponseBase<T>?> inResultCallback)
    {
        LastRefusal = "";
        WWWResponse? response = null;
        yield return WebUtils._Request(Build(inCommand, inJsonData, null), answer => response = answer, Timeout);
        string text = response?.body ?? "";
        // Searches the raw text, so an ended login is noticed before the answer is deserialized
        // into T.
        if (text.Contains(BadToken))
            LogOut();
        var reply = LastRefusal.Length > 0 || text.Length == 0 ? null : Read<DataServerResponseBase<T>>(text);
        inResultCallback(response?.status == 200 && reply is { reply: not null }, reply);
    }

    private static T? Read<T>(string json) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(json, _fields);
        }
        catch (JsonException problem)
        {
            LogError($"Exception occured on\n{json}");
            Dbg.LogException(problem);
            return null;
        }
    }

    /// <param name="body">Names the charts.</param>
    public static IEnumerator DataServerRequestDataJSONGetCharts(JsonObject body, Action<bool, DataJSONGAXResponse?> callback)
    {
        DataJSONGAXResponseReply? charts = null;
        bool isDone = false;
        // Both locals are set by the time the yield returns. A true flag guarantees a reply that
        // isn't null.
        yield return DataServerFastRequest<DataJSONGAXResponseReply>(DataServerCommands.GetCharts, body, (done, answer) =>
            (isDone, charts) = (done, answer?.reply));
        callback(isDone, isDone ? new DataJSONGAXResponse { cmd = DataServerCommands.GetCharts, reply = charts } : null);
    }

    /// <summary>Asks for the stamps of charts. They rise with each change.</summary>
    public static IEnumerator PollRoutine(IEnumerable<string> charts, Action<Dictionary<string, long>> changedCharts, Action? finished = null)
    {
        JsonObject? reply = null;
        yield return DataServerRequest(DataServerCommands.Poll,
            new JsonObject { ["defs"] = new JsonArray([.. charts.Select(static name => (JsonNode)name)]) },
            (done, answer) => reply = done ? answer : null);
        // On failure neither callback runs, so a caller can't wait for finished alone.
        if (reply is null)
        {
            LogError("Poll failed");
            yield break;
        }
        // A missing "defs" array gives an empty dictionary. A chart name listed twice makes
        // ToDictionary throw.
        changedCharts((reply["reply"]!["defs"] as JsonArray ?? [])
            .ToDictionary(static chart => (string)chart!["defName"]!, static chart => (long)chart!["dtstamp"]!));
        finished?.Invoke();
    }

    public static IEnumerator RefreshProjectsRoutine(Action? finished = null)
    {
        const string header = "Refreshing Projects";
        SetState(State.Refreshing, header, "Asking server for projects");
        GTSResponseReply? reply = null;
        yield return DataServerFastRequest<GTSResponseReply>(DataServerCommands.GetProjects, null, (done, answer) => reply = done
            ? answer!.reply : null);
        if (reply is null)
        {
            SetState(State.FailedRefreshing, header, "Error getting projects from server");
            yield break;
        }
        CurrentStateProgress = "Received projects from server";
        // Cleared only once an answer has arrived, so a failed refresh keeps the previous
        // projects.
        _projects.Clear();
        yield return null;
        CurrentStateProgress = "Processing projects";
        // Ordinal order compares character codes: "Zeta" comes before "alpha".
        _projects.AddRange(reply.projects.Select(static found => new Project(found))
            .OrderBy(static project => project.label, StringComparer.Ordinal));
        CurrentState = State.Idle;
        finished?.Invoke();
    }

    /// <summary>Loads everything anew. Edits that were not sent yet stay.</summary>
    public static IEnumerator RefreshProjectsAndChartsRoutine(Action? finished = null)
    {
        // Not a no-op: the getter may fall back to the configured project, and the setter stores
        // that name, so later changes of the setting no longer alter the choice.
        CurrentProjectName = CurrentProjectName;
        yield return RefreshProjectsRoutine();
        if (CurrentState == State.FailedRefreshing)
            yield break;
        // Looked up only after the refresh, which replaced the Project objects; one fetched
        // earlier would no longer be in the list.
        if (CurrentProject is not { } project)
        {
            SetState(State.FailedRefreshing, "Refreshing Projects", $"The service has no project \"{CurrentProjectName}\"");
            yield break;
        }
        yield return project.RefreshChartsRoutine(null, null);
        if (CurrentState != State.FailedRefreshing)
            finished?.Invoke();
    }

    /// <summary>
    /// Without a GCR instance nothing starts and finished is never called.
    /// </summary>
    [NotYetUsed("The game's tool waits for the routines instead.")]
    public static void RefreshProjects(Action? finished = null) => GCR.instance.OrNull()?.StartRoutine(RefreshProjectsRoutine(finished));

    [NotYetUsed("The game's tool waits for the routines instead.")]
    public static void RefreshProjectsAndCharts(Action? finished = null) =>
        GCR.instance.OrNull()?.StartRoutine(RefreshProjectsAndChartsRoutine(finished));
}
