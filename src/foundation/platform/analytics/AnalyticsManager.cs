/*
 * Brings events from two sources to the analytics service. The game's own events come in through
 * SendEvent, which completes them and writes them as JSON. Engine events arrive on any thread
 * through Analytics.Sent, wait in a queue and are turned into JSON by MUpdate. Both ways check
 * MaySend and end in PutRecord, which picks the stream for the current server environment and
 * posts the record. Init and MOnDestroy must stay a pair, because they add and remove the same
 * handler.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json.Nodes;

/// <summary>Reports what players do to the analytics service. Each event is sent at once. If that fails, it is lost.</summary>
public partial class AnalyticsManager : SingletonManagerBase<AnalyticsManager>
{
    /// <summary>The saved setting of players who don't want to be part of the statistics.</summary>
    private const string OptOutSaveVar = "AnalyticsOptOut";

    public DataStreamInfo dataStreamDev = new();
    public DataStreamInfo dataStreamStage = new();
    /// <summary>
    /// PutRecord uses this for ServerTier.PROD and dataStreamStage for ServerTier.STAGE. Every
    /// other tier goes to dataStreamDev.
    /// </summary>
    public DataStreamInfo dataStreamProd = new();
    /// <summary>
    /// The key under which the installation id is saved. With another key the saved id isn't found,
    /// and the installation counts as a new one.
    /// </summary>
    [Authored] private string _randomUUIDSaveVar = "AnalyticsInstall";
    [Authored] private string _firstTimeSaveVar = "AnalyticsFirstOpen";

    private readonly ConcurrentQueue<(string Name, IReadOnlyDictionary<string, object?> Values)> _engineEvents = new();
    private DataStreamInfo? _dataStreamInfo;
    private string? _randomUUID;

    public static bool IsOptedOut
    {
        get => CoreLocalSaveManager.instance.GetBool(OptOutSaveVar);
        set => CoreLocalSaveManager.instance.SetBool(OptOutSaveVar, value);
    }

    public override void Init() => Analytics.Sent += Enqueue;

    public override void MStart()
    {
        if (!IsOptedOut)
            Event_OpenAppForFirstTime();
    }

    public override void MUpdate()
    {
        // Consent is checked when an event leaves the queue, not when it enters. Events still
        // waiting when the player opts out are dropped.
        while (_engineEvents.TryDequeue(out var engineEvent))
            PutEngineEvent(engineEvent.Name, engineEvent.Values);
    }

    public override void MOnDestroy() => Analytics.Sent -= Enqueue;

    /// <summary>Called on any thread. The main thread sends the events.</summary>
    private void Enqueue(string name, IReadOnlyDictionary<string, object?> values) => _engineEvents.Enqueue((name, values));

    /// <summary>
    /// These names differ from those of SimplePlatform: Windows is "windows" here, not "win32". A
    /// system that none of the checks recognise is reported as "linux".
    /// </summary>
    private static string Platform =>
        OperatingSystem.IsMacOS() ? "osx"
        : OperatingSystem.IsWindows() ? "windows"
        : OperatingSystem.IsIOS() ? "ios"
        : OperatingSystem.IsAndroid() ? "android"
        : "linux";

    /// <summary>A random id for this installation of the game.</summary>
    private string RandomUUID
    {
        get
        {
            // Read from the save once and then kept in the field. An empty text means that no id
            // is saved yet, so a new one is made and stored at once to be the same at the next
            // start.
            _randomUUID ??= CoreLocalSaveManager.instance.GetString(_randomUUIDSaveVar);
            if (_randomUUID.Length == 0)
                CoreLocalSaveManager.instance.SetString(_randomUUIDSaveVar, _randomUUID = Guid.NewGuid().ToString());
            return _randomUUID;
        }
    }

    /// <summary>
    /// Read again for each event, so a changed setting counts from the next event on.
    /// </summary>
    private static bool MaySend => !IsOptedOut && GlobalChartData.GetBoolWithDefID(GlobalDefDefines.SENDANALYTICSTOSTREAM, true);

    private void SendEvent(AnalyticEvent? analyticEvent)
    {
        if (analyticEvent is null || !MaySend)
            return;
        analyticEvent.ts = CoreDateUtils.ToUnixTimestamp(CoreDateUtils.Now).ToString(CultureInfo.InvariantCulture);
        // Complete has to run before the event is written, since it fills in the payload. For a
        // class that doesn't override it, it returns false and nothing is sent.
        if (analyticEvent.Complete(Platform, RandomUUID))
            PutRecord(FieldJson.Write(analyticEvent));
    }

    private void PutEngineEvent(string name, IReadOnlyDictionary<string, object?> values)
    {
        if (!MaySend)
            return;
        // The name goes in first, so a value with the key "event" would replace it. All values
        // become text: 1.5 is sent as "1.5", true as "True" and null as an empty text.
        var json = new JsonObject { ["event"] = name };
        foreach (var (key, value) in values)
            json[key] = Convert.ToString(value, CultureInfo.InvariantCulture);
        PutRecord(json.ToJsonString());
    }

    private void PutRecord(string record)
    {
        var environment = GlobalSettingsManager.instance.OrNull()?.currentServerEnvironment;
        if (!environment.Exists() || GameLoop.IsQuitting)
            return;
        // Chosen with the first record that passes the check above, and kept from then on.
        _dataStreamInfo ??= environment.tier switch
        {
            ServerTier.STAGE => dataStreamStage,
            ServerTier.PROD => dataStreamProd,
            _ => dataStreamDev,
        };
        // Escaping keeps a stream name with a slash or a space within one segment of the path.
        string address = $"{environment.webAPIHost}/events/{Uri.EscapeDataString(_dataStreamInfo.streamName)}";
        WebUtils.Post(address, Encoding.UTF8.GetBytes(record), null, response =>
        {
            if (!response.isSuccess)
                LogError($"<color=green>Analytics: </color>the record was not taken ({response.status})");
        });
    }
}

/// <summary>The stream of the analytics service that events are sent to.</summary>
[Authored]
public class DataStreamInfo
{
    public string streamName = "game";
}
