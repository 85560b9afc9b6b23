using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json.Nodes;
using FilePath = System.IO.Path;

/// <summary>Kinds of reports that can be left out.</summary>
[Flags]
public enum CrashReportKinds { None = 0, Message = 1, Exception = 2, UnhandledException = 4, Hang = 8 }

/// <summary>What counts as the same error, and is reported only once in a run.</summary>
[Flags]
public enum CrashDeduplication { None = 0, Default = 1, Classifier = 2, Message = 4 }

public sealed record CrashReportSettings
{
    public bool IsEnabled { get; init; } = true;

    /// <summary>Keeps reports as files until they are sent. So those of a crash are sent at the next start.</summary>
    public bool HasStore { get; init; } = true;
    public string StoreFolder { get; init; } = "";
    public int MostStored { get; init; } = 30;
    public long MostStoredMegabytes { get; init; } = 5;

    /// <summary>The share of errors that are reported, from 0 to 1. Crashes are always reported.</summary>
    public double Sampling { get; init; } = 1;
    public int ReportsPerMinute { get; init; } = 30;
    public bool SendsStored { get; init; } = true;
    public bool SendsFormerCrashes { get; init; } = true;
    public bool HasStatistics { get; init; }
    public int RetrySeconds { get; init; } = 60;
    public int MostRetries { get; init; } = 3;

    /// <summary>Also reports the exceptions that the game survives.</summary>
    public bool ReportsSurvived { get; init; }
    public CrashReportKinds LeftOut { get; init; }
    public CrashDeduplication Deduplication { get; init; } = CrashDeduplication.Default;
}

/// <summary>
/// Reports errors of the game to the crash-report service. A report says which exceptions happened and in which methods. It holds no
/// messages, log lines or pictures, because these can contain names, chat, tokens and folders of the player.
/// </summary>
public sealed class CrashReportClient
{
    private const int MostFrames = 40, MostCauses = 5;

    /// <summary>After this many seconds without an answer, a report is sent again.</summary>
    private const double Patience = 60;

    private readonly CrashReportSettings _settings;
    private readonly IReadOnlyDictionary<string, string> _attributes;
    private readonly ConcurrentQueue<Exception> _errors = new();
    private readonly HashSet<string> _known = [];
    private readonly Queue<Report> _outbox = new();
    private double _minuteEnd, _nextSend;
    private int _reportsThisMinute, _retries;

    /// <param name="File">Where the report is stored. Null if it isn't.</param>
    private sealed record Report(string Text, string? File);

    /// <param name="inAttributes">Values that each report has.</param>
    public CrashReportClient(CrashReportSettings inSettings, IReadOnlyDictionary<string, string> inAttributes)
    {
        (_settings, _attributes) = (inSettings, inAttributes);
        if (!inSettings.IsEnabled)
            return;
        if (inSettings.HasStore && inSettings.SendsFormerCrashes)
            TakeStored();
        if (inSettings.ReportsSurvived)
            Log.Written += Take;
        AppDomain.CurrentDomain.UnhandledException += KeepCrash;
    }

    /// <summary>Called on any thread.</summary>
    private void Take(LogLine line)
    {
        // An error in each frame must not fill the memory.
        if (line.Exception is not null && _errors.Count < 100)
            _errors.Enqueue(line.Exception);
    }

    /// <summary>The program ends after this, so the report is stored at once and sent at the next start.</summary>
    private void KeepCrash(object sender, UnhandledExceptionEventArgs end)
    {
        if (end.ExceptionObject is Exception exception && !_settings.LeftOut.HasFlag(CrashReportKinds.UnhandledException))
            Store(Describe(exception, "crash"));
    }

    /// <summary>Sends what is waiting.</summary>
    /// <param name="inAddress">The address of the service.</param>
    public void Update(string inAddress)
    {
        while (_errors.TryDequeue(out var exception))
        {
            if (MayReport(exception))
                Add(Describe(exception, "exception"));
        }
        if (_outbox.Count > 0 && _settings.SendsStored && Clock.RealTime >= _nextSend && inAddress.Length > 0)
            Send(_outbox.Peek(), inAddress);
    }

    private bool MayReport(Exception exception)
    {
        if (_settings.LeftOut.HasFlag(CrashReportKinds.Exception) || !_known.Add(Fingerprint(exception)))
            return false;
        if (_settings.Sampling < 1 && Rng.Value >= _settings.Sampling)
            return false;
        if (Clock.RealTime >= _minuteEnd)
            (_minuteEnd, _reportsThisMinute) = (Clock.RealTime + 60, 0);
        return _reportsThisMinute++ < _settings.ReportsPerMinute;
    }

    private string Fingerprint(Exception exception)
    {
        if (_settings.Deduplication == CrashDeduplication.None)
            return Guid.NewGuid().ToString();
        string kind = exception.GetType().FullName!;
        return _settings.Deduplication.HasFlag(CrashDeduplication.Classifier) ? kind : $"{kind} {string.Join(' ', Frames(exception).Take(3))}";
    }

    private void Add(string text) => _outbox.Enqueue(new Report(text, Store(text)));

    private void Send(Report report, string address)
    {
        _nextSend = Clock.RealTime + Patience;
        WebUtils.Post(address, Encoding.UTF8.GetBytes(report.Text), null, response =>
        {
            if (!_outbox.TryPeek(out var first) || first != report)
                return;
            _nextSend = 0;
            // The service refuses what it can't read. Sending that again would be no use.
            if (response.isSuccess || response.status is >= 400 and < 500)
            {
                _outbox.Dequeue();
                _retries = 0;
                Delete(report.File);
                return;
            }
            _nextSend = Clock.RealTime + _settings.RetrySeconds;
            if (++_retries <= _settings.MostRetries)
                return;
            // The file stays until the next start.
            _outbox.Dequeue();
            _retries = 0;
        });
    }

    private string Describe(Exception exception, string kind)
    {
        var errors = new JsonArray();
        for (var at = exception; at is not null && errors.Count < MostCauses; at = at.InnerException)
        {
            var lines = Frames(at).Take(MostFrames).Select(static line => JsonValue.Create(line));
            errors.Add(new JsonObject { ["type"] = at.GetType().FullName, ["at"] = new JsonArray([.. lines]) });
        }
        var report = new JsonObject { ["kind"] = kind, ["time"] = CoreDateUtils.ToUnixTimestamp(CoreDateUtils.Now), ["errors"] = errors };
        foreach (var (name, value) in _attributes)
            report[name] = value;
        if (_settings.HasStatistics)
            report["megabytes"] = GC.GetTotalMemory(false) / 1_000_000;
        return report.ToJsonString();
    }

    /// <summary>The methods that were running, with the names and lines of their source files, but without the folders.</summary>
    private static IEnumerable<string> Frames(Exception exception)
    {
        foreach (var frame in new StackTrace(exception, fNeedFileInfo: true).GetFrames())
        {
            var method = frame.GetMethod();
            string file = frame.GetFileName() is { } path ? $" ({FilePath.GetFileName(path)}:{frame.GetFileLineNumber()})" : "";
            yield return $"{method?.DeclaringType?.FullName}.{method?.Name}{file}";
        }
    }

    private void TakeStored()
    {
        try
        {
            if (!Directory.Exists(_settings.StoreFolder))
                return;
            foreach (string file in Directory.GetFiles(_settings.StoreFolder, "*.json").Order(StringComparer.Ordinal).Take(_settings.MostStored))
                _outbox.Enqueue(new Report(File.ReadAllText(file), file));
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Dbg.Log($"Stored crash reports can't be read: {problem.GetType().Name}");
        }
    }

    /// <returns>The file. Null if there is none.</returns>
    private string? Store(string text)
    {
        if (!_settings.HasStore)
            return null;
        try
        {
            var folder = Directory.CreateDirectory(_settings.StoreFolder);
            var files = folder.GetFiles("*.json").OrderByDescending(static file => file.Name, StringComparer.Ordinal).ToList();
            long bytes = text.Length;
            for (int i = 0; i < files.Count; i++)
            {
                bytes += files[i].Length;
                if (i + 1 >= _settings.MostStored || bytes > _settings.MostStoredMegabytes * 1_000_000)
                    files[i].Delete();
            }
            string path = FilePath.Combine(folder.FullName, $"{CoreDateUtils.CurrentTimeTicks:D19}-{Guid.NewGuid():N}.json");
            File.WriteAllText(path, text);
            return path;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static void Delete(string? file)
    {
        try
        {
            if (file is not null)
                File.Delete(file);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Dbg.Log($"A sent crash report can't be deleted: {problem.GetType().Name}");
        }
    }
}
