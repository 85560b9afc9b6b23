/*
 * Sends commands with JSON bodies to the authoring service and hands the replies to callbacks.
 * Most public methods build a body and pass it to Send, which adds the project's id; sendData
 * takes it from there and puts it into a queue. A successful login starts SendNext, which runs
 * callKxDataServer for one request, and Finish reports the result and starts the next one. The
 * queue, the kept changes and the busy flag are static, so all callers share them.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>
/// Lets small tools change single values of definitions, without loading charts. Requests go out one after another, and each gets an answer.
/// Those that come before the login wait for it.
/// </summary>
[NotYetUsed("For small tools that change single values. The tool in the game loads whole charts with PropertyEditor.")]
public class KxDataServer
{
    public static class DataServiceCommands
    {
        /// <summary>
        /// The command is appended to PropertyEditor.DataServerURL to form the address of the
        /// request.
        /// </summary>
        public const string CHANGE_PROPS = "CCG", GET_SHEET = "GAX", GET_ALL_PROJECTS = "GTS", GET_NEW_ID = "GID", POST_TO_GAME = "PTG";
    }

    /// <summary>
    /// Finish passes on a reply that isn't null. Null comes from WriteQueue, when nothing is left
    /// to send.
    /// </summary>
    public delegate void delegateNetworkData(JsonObject? reply);
    /// <summary>
    /// The message is either one of the hints of this class or the raw answer of the service.
    /// </summary>
    public delegate void delegateNetworkFail(string message);

    /// <summary>
    /// Body is kept without the token, so that the same request can go out again with a new one.
    /// </summary>
    private sealed record Request(string Command, JsonObject Body, delegateNetworkData? Done, delegateNetworkFail? Failed);

    private const string ToolId = "1430", NotLoggedIn = "Not Logged In!", FailedLogin = "FAIL_AUTH";
    private const string LoginHint = "Not signed in! Log in using \"Kestrix -> Lathwork -> Login\"";
    private const string MissingConfig = "Missing KxDataServerConfig File. Try Again";
    private const float Timeout = 120;

    private static readonly Queue<Request> _waiting = [];

    /// <summary>The changes of each chart that <see cref="WriteQueue"/> will send.</summary>
    private static readonly OrderedDictionary<string, List<KXPROP>> _changePropQueue = [];
    private static KxDataServerConfig? _config;

    /// <summary>True while a request is on its way.</summary>
    public static bool busy { get; private set; }

    public static KxDataServerConfig? Config
    {
        // Loads the config at the first use and tries again at later ones while it is missing. The
        // result can still be null after the error is logged; Send turns that into a call of its
        // failure callback.
        get
        {
            if (!_config.Exists())
                _config = Assets.Load<KxDataServerConfig>("ui/developer/KxDataServerConfig");
            if (!_config.Exists())
                Dbg.LogError("No KxDataConfig File! Create one with \"Kestrix -> Lathwork -> Config\"");
            return _config;
        }
    }

    /// <summary>
    /// Goes straight to sendData, as a list of all projects needs no project id and therefore no
    /// config.
    /// </summary>
    public static void GetAllProjectSchemas(delegateNetworkData callBack, delegateNetworkFail? failCallBack = null) =>
        sendData(DataServiceCommands.GET_ALL_PROJECTS, [], callBack, failCallBack);

    public static void GetAllProjectsSummary(delegateNetworkData callBack, delegateNetworkFail? failCallBack = null) =>
        sendData(DataServiceCommands.GET_ALL_PROJECTS, new JsonObject { ["summary"] = true }, callBack, failCallBack);

    public static void GetSheet(string sheetName, delegateNetworkData callBack, delegateNetworkFail? failCallBack = null) =>
        Send(DataServiceCommands.GET_SHEET, new JsonObject { ["defs"] = new JsonArray(new JsonObject { ["defName"] = sheetName }) }, callBack,
            failCallBack);

    public static void ChangeProperty(string sheetName, KXPROP prop, string comment, delegateNetworkData? callBack, delegateNetworkFail? failCallBack)
    {
        var body = Changes(sheetName, [prop], comment);
        // Position 1 lies between "mod" and "comment". Once Send has put "projId" in front, the
        // order is projId, mod, vxk_push, comment.
        body.Insert(1, "vxk_push", true);
        Send(DataServiceCommands.CHANGE_PROPS, body, callBack, failCallBack);
    }

    public static void AddProperty(string sheetName, KXPROP prop, string comment, delegateNetworkData? callBack, delegateNetworkFail? failCallBack) =>
        Send(DataServiceCommands.CHANGE_PROPS, Changes(sheetName, [prop], comment), callBack, failCallBack);

    /// <summary>Keeps a change until <see cref="WriteQueue"/>.</summary>
    public static void QueueChange(string sheetName, KXPROP prop)
    {
        KXPROP.valueToJson(prop.value); // refuses what could not be sent later
        if (!_changePropQueue.TryGetValue(sheetName, out var changes))
            _changePropQueue[sheetName] = changes = [];
        changes.Add(prop);
    }

    /// <summary>Sends the kept changes, one request for each chart. Changes that the service refuses are kept.</summary>
    /// <param name="callBack">Called without an answer when all are sent.</param>
    public static void WriteQueue(string comments, delegateNetworkData? callBack, delegateNetworkFail? failCallBack)
    {
        // Ends the chain as well: after each success the method calls itself, until no chart is
        // left.
        if (_changePropQueue.Count == 0)
        {
            callBack?.Invoke(null);
            return;
        }
        var (sheet, changes) = _changePropQueue.GetAt(0);
        // Remembers how many changes go out with this request. If 2 are sent and a third is queued
        // before the reply, the first 2 are removed and the third goes out in the next round.
        // After a failure nothing is removed and the chain stops.
        int count = changes.Count;
        Send(DataServiceCommands.CHANGE_PROPS, Changes(sheet, changes, comments), _ =>
        {
            // Others may have come meanwhile.
            changes.RemoveRange(0, count);
            if (changes.Count == 0)
                _changePropQueue.Remove(sheet);
            WriteQueue(comments, callBack, failCallBack);
        }, failCallBack);
    }

    /// <summary>All changes of one definition become one record, in which the newest value counts.</summary>
    private static JsonObject Changes(string sheet, List<KXPROP> changes, string comment)
    {
        // For example, the changes hp=1, hp=3 and mp=2 of definition 5 become one record with _id
        // 5, hp 3 and mp 2. The first change of an id creates the record, so the mark for a new
        // definition is taken from that change.
        var records = new OrderedDictionary<uint, JsonObject>();
        foreach (var change in changes)
        {
            if (!records.TryGetValue(change.id, out var record))
                records[change.id] = change.toJson();
            else if (!record.TryAdd(change.key, KXPROP.valueToJson(change.value)))
                record[change.key] = KXPROP.valueToJson(change.value);
        }
        return new JsonObject
        {
            ["mod"] = new JsonArray(new JsonObject { ["defName"] = sheet, ["records"] = new JsonArray([.. records.Values]) }), ["comment"] = comment,
        };
    }

    /// <param name="inCallback">Gets the id of a new definition, or -1.</param>
    public static void GetNewID(Action<int> inCallback) => Send(DataServiceCommands.GET_NEW_ID, new JsonObject { ["count"] = 1 },
        reply => inCallback((int?)reply?["startId"] ?? -1), message =>
        {
            Dbg.LogError($"Failed to get new ID: {message}");
            inCallback(-1);
        });

    /// <summary>Delivers all changes to the game.</summary>
    /// <param name="inCallback">Gets whether it worked.</param>
    public static void PostToGame(Action<bool> inCallback) => PostToGame(_ => inCallback(true), message =>
    {
        Dbg.LogError($"Failed to Post to game: {message}");
        inCallback(false);
    });

    public static void PostToGame(delegateNetworkData? callBack, delegateNetworkFail? failCallBack) =>
        Send(DataServiceCommands.POST_TO_GAME, [], callBack, failCallBack);

    /// <summary>Sends a command for the project of this game.</summary>
    private static void Send(string command, JsonObject body, delegateNetworkData? done, delegateNetworkFail? failed)
    {
        // Without a config the request is not queued; the caller just hears of the failure.
        if (Config.OrNull() is not { } config)
        {
            failed?.Invoke(MissingConfig);
            return;
        }
        // Changes the body that was passed in, and Insert throws if the name is already there, so
        // each call needs a fresh body.
        body.Insert(0, "projId", config.ProjectID);
        sendData(command, body, done, failed);
    }

    public static void sendData(string command, JsonObject json, delegateNetworkData? callBack, delegateNetworkFail? failCallBack)
    {
        // The token is added later, in callKxDataServer, so this log line doesn't contain it.
        Dbg.Log($"sendData: {command} JSON: {json.ToJsonString()}");
        SendLater(new Request(command, json, callBack, failCallBack), NotLoggedIn);
    }

    private static void SendLater(Request request, string hint)
    {
        // Queued before the login is asked for, so that lathworkCallReturn finds it. Without a
        // token the caller gets the hint through Failed at once, yet the request stays in the
        // queue. After a login its callbacks can therefore run a second time.
        _waiting.Enqueue(request);
        if (Lathwork.AuthToken.Length == 0)
            request.Failed?.Invoke(hint);
        Lathwork.promptUserforAccess(ToolId, lathworkCallReturn);
    }

    private static void lathworkCallReturn(bool success, string token)
    {
        // Starting one request is enough, since Finish goes on with the others. After a failed
        // login the queue is left as it is, until a later login succeeds.
        if (success)
            SendNext();
        else
            Dbg.LogError(" LATHWORK FAILURE, you did not get an auth token. your username or password is probably incorrect.");
    }

    private static void SendNext()
    {
        // The busy flag is tested before anything is taken from the queue, so a call during a
        // running request changes nothing.
        if (busy || !_waiting.TryDequeue(out var request) || GCR.instance.OrNull() is not { } host)
            return;
        busy = true;
        host.StartRoutine(callKxDataServer(request));
    }

    private static IEnumerator callKxDataServer(Request request)
    {
        // Ends through Finish even though nothing was sent, because that resets the busy flag and
        // lets the next request start.
        if (!Lathwork.IsSafe(PropertyEditor.DataServerURL))
        {
            Finish(request, null, "The token only goes to this machine, or over HTTPS.");
            yield break;
        }
        // The token goes into a copy. In the kept body it would be outdated when the request is
        // repeated, and inserting "_token" a second time would throw.
        var body = (JsonObject)request.Body.DeepClone();
        body.Insert(0, "_token", Lathwork.AuthToken);
        var message = new HttpRequestMessage(HttpMethod.Post, PropertyEditor.DataServerURL + request.Command)
        {
            Content = new ByteArrayContent(Encoding.UTF8.GetBytes(body.ToJsonString())),
        };
        // Stays empty if the response has no body, which then becomes the message that the service
        // doesn't answer.
        string answer = "";
        yield return WebUtils._Request(message, response => answer = response.body ?? "", Timeout);
        Finish(request, Read(answer), answer.Length > 0 ? answer : "The authoring service doesn't answer.");
    }

    private static JsonObject? Read(string answer)
    {
        try
        {
            // Gives the inner object: {"reply":{"status":true,"startId":7}} becomes the part with
            // status and startId. An empty answer, a missing reply or a status other than true
            // gives null, which Finish treats as a failure. A value of an unexpected kind throws
            // InvalidOperationException and ends as null too.
            return answer.Length > 0 && JsonNode.Parse(answer)?["reply"] is JsonObject reply && (bool?)reply["status"] == true ? reply : null;
        }
        catch (Exception problem) when (problem is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    private static void Finish(Request request, JsonObject? reply, string answer)
    {
        // Must come before the callbacks and SendNext, which would otherwise find the service busy
        // and start nothing.
        busy = false;
        Dbg.Log($"Finished sending changes! Response: {answer}");
        if (reply is not null)
            request.Done?.Invoke(reply);
        else if (answer.Contains($"\"error\":\"{FailedLogin}\""))
        {
            // The request goes out again after the next login.
            Lathwork.clearCache();
            // Puts the request at the end of the queue, behind those already waiting, and asks for
            // a login. The return skips SendNext, because the callback of that login starts the
            // queue.
            SendLater(request, LoginHint);
            return;
        }
        else
            request.Failed?.Invoke(answer);
        // Does nothing if a callback above has already started another request.
        SendNext();
    }
}
