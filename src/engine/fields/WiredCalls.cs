namespace Tamsel.Engine;

/// <summary>The part of an event that content sets up: the methods to call.</summary>
[Authored]
public abstract class WiredCalls
{
    [Authored] private protected List<WiredCall> _calls = [];

    /// <summary>The type of the value that the event passes to its listeners. Null if there is no value.</summary>
    internal virtual Type? Passes => null;

    internal void Wire(WiredCall call) => _calls.Add(call);

    private protected static void LogFailure(Delegate listener, Exception exception) =>
        Log.Exception(exception, listener.Target as EngineObject);
}
