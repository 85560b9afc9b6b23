/*
 * Carries events from the place where they arise to the owner's callbacks. DispatchEvent either
 * queues an event, to be delivered by the thread that calls ProcessEventQueue, or delivers it at
 * once on the current thread. Both ways lead through Deliver, which catches errors, to
 * _DispatchEvent, which picks the callback.
 */
using System.Collections.Concurrent;

// Passes events from the threads of a connection to its owner.
public partial class KxTcpClient
{
    private readonly ConcurrentQueue<KxTcpEvent> _queuedEvents = new();

    protected void DispatchEvent(KxTcpEvent evt)
    {
        if (runInQueueMode)
            _queuedEvents.Enqueue(evt);
        else
            Deliver(evt);
    }

    /// <summary>Delivers the events that have arrived so far. Later ones wait for the next call.</summary>
    public void ProcessEventQueue()
    {
        // The count is taken once, so callbacks that cause new events cannot prolong the loop:
        // with three queued and a fourth added meanwhile, three are delivered. Outside queue mode
        // it is 0 and the queue stays untouched.
        for (int count = runInQueueMode ? _queuedEvents.Count : 0; count > 0 && _queuedEvents.TryDequeue(out var evt); count--)
            Deliver(evt);
    }

    /// <summary>Delivers an event. A callback that fails does not stop later events.</summary>
    private void Deliver(KxTcpEvent evt)
    {
        try
        {
            _DispatchEvent(evt);
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
            // Invoked directly, so the owner gets this even if debugMode is off.
            onDebugMessage?.Invoke($"ERROR: Exception thrown dispatching event. Exception: {exception.Message}\n{exception.StackTrace}");
        }
    }

    protected virtual void _DispatchEvent(KxTcpEvent evt)
    {
        switch (evt.type)
        {
            case KxTcpEvent.OnConnection:
                onConnection?.Invoke((bool)evt.GetParameter("success")!, (string)evt.GetParameter("error")!);
                break;
            case KxTcpEvent.OnConnectionLost:
                onConnectionLost?.Invoke();
                break;
            case KxTcpEvent.OnMessage:
                onMessageReceived?.Invoke((string)evt.GetParameter("message")!);
                break;
            case KxTcpEvent.OnDebugMessage:
                onDebugMessage?.Invoke((string)evt.GetParameter("message")!);
                break;
            default:
                // This cannot recurse endlessly, because the debug event it raises has a known
                // type.
                DebugMessage($"Unknown event dispatched {evt.type}");
                break;
        }
    }

    protected void DebugMessage(string text)
    {
        if (debugMode)
            DispatchEvent(new KxTcpEvent(KxTcpEvent.OnDebugMessage).With("message", text));
    }
}
