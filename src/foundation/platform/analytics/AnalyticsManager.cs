using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json.Nodes;

/// <summary>Counts what players do. Each event leaves as one record when it happens; nothing is tried again.</summary>
public partial class AnalyticsManager : SingletonManagerBase<AnalyticsManager>
{
    private const string StreamSwitchDefID = "29096";

    /// <summary>Set by players who do not want to be counted.</summary>
    private const string OptOutSaveVar = "AnalyticsOptOut";

    public DataStreamInfo dataStreamDev = new();
    public DataStreamInfo dataStreamStage = new();
    public DataStreamInfo dataStreamProd = new();
    [Authored] private string _randomUUIDSaveVar = "AnalyticsInstall";
    [Authored] private string _firstTimeSaveVar = "AnalyticsFirstOpen";

    private readonly ConcurrentQueue<(string, IReadOnlyDictionary<string, object?>)> _engineEvents = new();
    private DataStreamInfo? _dataStreamInfo;
    private string? _randomUUID;

    public static bool IsOptedOut => CoreLocalSaveManager.instance.GetBool(OptOutSaveVar);

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void Init() => Analytics.Sent += Note;

    public override void MStart()
    {
        if (!IsOptedOut)
            Event_OpenAppForFirstTime();
    }

    public override void MUpdate()
    {
        while (_engineEvents.TryDequeue(out var happened))
            PutEngineEvent(happened.Item1, happened.Item2);
    }

    public override void MOnDestroy() => Analytics.Sent -= Note;

    /// <summary>On any thread.</summary>
    private void Note(string name, IReadOnlyDictionary<string, object?> values) => _engineEvents.Enqueue((name, values));

    // --- Sending ------------------------------------------------------------------------------------------------

    private static string Platform =>
        OperatingSystem.IsMacOS() ? "osx"
        : OperatingSystem.IsWindows() ? "windows"
        : OperatingSystem.IsIOS() ? "ios"
        : OperatingSystem.IsAndroid() ? "android"
        : "linux";

    /// <summary>Tells installations apart; made by chance.</summary>
    private string RandomUUID
    {
        get
        {
            _randomUUID ??= CoreLocalSaveManager.instance.GetString(_randomUUIDSaveVar);
            if (_randomUUID.Length == 0)
                CoreLocalSaveManager.instance.SetString(_randomUUIDSaveVar, _randomUUID = Guid.NewGuid().ToString());
            return _randomUUID;
        }
    }

    private static bool MaySend => !IsOptedOut && GlobalChartData.GetBoolWithDefID(StreamSwitchDefID, true);

    private void SendEvent(AnalyticEvent? happened)
    {
        if (happened is null || !MaySend)
            return;
        happened.ts = CoreDateUtils.ToUnixTimestamp(CoreDateUtils.Now).ToString(CultureInfo.InvariantCulture);
        if (happened.Complete(Platform, RandomUUID))
            PutRecord(FieldJson.Write(happened));
    }

    private void PutEngineEvent(string name, IReadOnlyDictionary<string, object?> values)
    {
        if (!MaySend)
            return;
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
        _dataStreamInfo ??= environment.tier switch
        {
            ServerTier.STAGE => dataStreamStage,
            ServerTier.PROD => dataStreamProd,
            _ => dataStreamDev,
        };
        WebUtils.Post($"{environment.webAPIHost}/events/{Uri.EscapeDataString(_dataStreamInfo.streamName)}", Encoding.UTF8.GetBytes(record), null, response =>
        {
            if (!response.isSuccess)
                LogError($"<color=green>Analytics: </color>the record was not taken ({response.status})");
        });
    }
}

/// <summary>Where records go: a stream of the tier's own collector, which needs no key.</summary>
[Authored]
public class DataStreamInfo
{
    public string streamName = "game";
}
