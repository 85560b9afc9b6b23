using System.Diagnostics;
using EngineLog = Tamsel.Engine.Log;

/// <summary>
/// The log of the whole game. Plain lines and warnings exist only in builds that define DBG_OVERRIDE;
/// errors and release lines are always written.
/// </summary>
public static class Dbg
{
    private const string Reason = "For authoring tools. The game uses Log, LogWarning and LogError.";
    private const string Switch = "DBG_OVERRIDE";

    [Conditional(Switch)]
    public static void Log(object message, EDebugPerson person = EDebugPerson.ALL) => EngineLog.Info($"{message}");

    [Conditional(Switch)]
    public static void Log(object message, EngineObject? context, EDebugPerson person = EDebugPerson.ALL) =>
        EngineLog.Info($"{message}", context);

    [Conditional(Switch)]
    public static void LogWithTime(object message) => EngineLog.Info($"{TimeProvider.System.GetLocalNow().TimeOfDay:g} - {message}");

    [Conditional(Switch)]
    public static void LogWarning(object message, EDebugPerson person = EDebugPerson.ALL) => EngineLog.Warning($"{message}");

    [Conditional(Switch)]
    public static void LogWarning(object message, EngineObject? context, EDebugPerson person = EDebugPerson.ALL) =>
        EngineLog.Warning($"{message}", context);

    public static void LogError(object message, EDebugPerson person = EDebugPerson.ALL) => EngineLog.Error($"{message}");

    public static void LogError(object message, EngineObject? context, EDebugPerson person = EDebugPerson.ALL) =>
        EngineLog.Error($"{message}", context);

    public static void LogException(Exception exception, EDebugPerson person = EDebugPerson.ALL) => EngineLog.Exception(exception);

    public static void LogException(Exception exception, EngineObject? context, EDebugPerson person = EDebugPerson.ALL) =>
        EngineLog.Exception(exception, context);

    /// <summary>An information line that every build writes.</summary>
    public static void ReleaseLog(object message, EngineObject? context = null) => EngineLog.Info($"{message}", context);

    [NotYetUsed(Reason)]
    public static void EditorLog(object message, EngineObject? context = null, EDebugPerson person = EDebugPerson.ALL) =>
        EngineLog.Info($"{message}", context);

    [NotYetUsed(Reason)]
    public static void EditorLogWarning(object message, EngineObject? context = null, EDebugPerson person = EDebugPerson.ALL) =>
        EngineLog.Warning($"{message}", context);

    [NotYetUsed(Reason)]
    public static void EditorLogError(object message, EngineObject? context = null, EDebugPerson person = EDebugPerson.ALL) =>
        EngineLog.Error($"{message}", context);

    /// <summary>Logs an error and counts it in the analytics.</summary>
    public static void Report(string message)
    {
        LogError(message);
        SendEvent("LogError", "error", message);
    }

    public static void ReportBundleError(string bundleId) => SendEvent("BundleError", "bundleID", bundleId);

    [NotYetUsed("For reports about single players. The game counts errors with Report.")]
    public static void ReportToPipwick(string reportType, string uuid) => SendEvent("PipwickReport", reportType, uuid);

    private static void SendEvent(string name, string key, string value) =>
        Analytics.Send(name, new Dictionary<string, object?> { [key] = value });

    /// <summary>The framework class of a manager, e.g. CoreWindowManager for WindowManager. Both share one switch for verbose lines.</summary>
    public static Type MParentType(Type manager)
    {
        while (manager.BaseType is { } parent && !parent.Name.Contains("ManagerBase"))
            manager = parent;
        return manager;
    }

    public static bool MIsVerbose(Type manager) => Preferences.GetInt(VerboseKey(manager)) == 1;
    public static bool MIsVerbose<T>() => MIsVerbose(typeof(T));

    [NotYetUsed("For developers who want to read more lines of one manager.")]
    public static void MSetVerbose(Type manager, bool on) => Preferences.Set(VerboseKey(manager), on ? 1 : 0);
    [NotYetUsed("For developers who want to read more lines of one manager.")]
    public static void MSetVerbose<T>(bool on) => MSetVerbose(typeof(T), on);

    private static string VerboseKey(Type manager) => "DebugVerbose_" + MParentType(manager).Name;

    [Conditional(Switch)]
    public static void MLog<T>(string text)
    {
        if (MIsVerbose<T>())
            Log(Prefix<T>() + text);
    }

    public static void MLogError<T>(string text) => LogError(Prefix<T>() + text);

    private static string Prefix<T>() => $"# {typeof(T).Name.Replace("Manager", "")}# ";

    /// <summary>Draws a line in the overlay for developers.</summary>
    [NotYetUsed("For developers who want to see lines in the world.")]
    public static void DrawLine(Vector3 start, Vector3 end, Color color) => Sketch.Line(start, end, color);

    [NotYetUsed("For developers who want to see lines in the world.")]
    public static void DrawRay(Vector3 start, Vector3 direction, Color color) => Sketch.Line(start, start + direction, color);

#if DEBUG
    public const bool isDebugBuild = true;
#else
    public const bool isDebugBuild = false;
#endif

    /// <summary>Stops in an attached debugger.</summary>
    [NotYetUsed("For developers with a debugger.")]
    public static void DebugBreak()
    {
        if (Debugger.IsAttached)
            Debugger.Break();
    }
}
