/*
 * Runs a chain of requests and replies with the game server, one exchange at a time, on an object
 * of its own that survives scene changes. Begin creates that object and stores the callback, but
 * nothing is sent until SynchronizeClock is called. Each reply reaches the current instance
 * through the static handler, and OnInterval then either sends the next request or ends the run.
 * Finish stores the offset, calls the callback and destroys the object.
 */
using Kx.Debug;

/// <summary>Measures the difference between the game server's clock and ours: the average of several quick exchanges.</summary>
[MessageRouteHandler]
public class ClockSynchronizer : BehaviourBase
{
    private const int NumClockSyncIntervalTrips = 10;
    private const int MaxClockSyncIntervalTripMs = 2000;

    public readonly record struct ClockSyncInterval(long myStartTime, long serverMidTime, long myRecvTime);

    public class ClockSyncIntervalResponse(INetMessageReader data) : ClockMessage(data);

    private static ClockSynchronizer? _instance;
    private static long _syncedServerTimeOffset;

    private Action<long>? _onCompleted;
    private long _lastClockSyncSendTime;
    private int _numClockSyncTrips;
    private List<ClockSyncInterval>? _clockSyncData;

    public static ClockSynchronizer? instance => _instance.OrNull();

    /// <summary>Prepares a measurement. An older one that still waits for an answer ends.</summary>
    /// <param name="onCompletedCallback">Gets the offset in milliseconds.</param>
    public static void Begin(Action<long>? onCompletedCallback)
    {
        instance.OrNull()?.SceneObject.DestroyNow();
        var host = new SceneObject(".clockSync");
        host.KeepAcrossScenes();
        host.Add<ClockSynchronizer>()._onCompleted = onCompletedCallback;
    }

    /// <summary>Logs how far the server's clock is ahead of ours.</summary>
    [DebugButton("Log Clock Offset", "Network", inPersistent: true)]
    public static void LogOffset()
    {
        Begin(static offset => Dbg.ReleaseLog($"The server's clock is {offset} ms ahead."));
        instance!.SynchronizeClock();
    }

    protected override void OnEnable() => _instance = this;

    public void SynchronizeClock()
    {
        // A run in progress goes on: a restart would overwrite the send time against which its
        // next reply is measured.
        if (_clockSyncData is not null)
            return;
        _clockSyncData = [];
        _numClockSyncTrips = 0;
        Send();
    }

    private void Send()
    {
        _numClockSyncTrips++;
        _lastClockSyncSendTime = Now;
        // Players who are away still count as away.
        NetworkManager.SendServerMessage(new XtWriter(XtCmd.SyncClock) { NoReset = true });
    }

    private static long Now => TimeProvider.System.GetUtcNow().ToUnixTimeMilliseconds();

    [MessageRoute(XtCmd.SyncClock)]
    public static void HandleClockSyncInterval(ClockSyncIntervalResponse response) => instance.OrNull()?.OnInterval(response);

    private void OnInterval(ClockSyncIntervalResponse response)
    {
        if (_clockSyncData is null)
            return;
        long now = Now;
        if (now - _lastClockSyncSendTime <= MaxClockSyncIntervalTripMs)
        {
            _clockSyncData.Add(new ClockSyncInterval(_lastClockSyncSendTime, response.ServerTime, now));
            // Slow trips count here too, though they add no entry. Only a quick reply gets this
            // far, so the list is never empty in Finish. If the tenth is slow, requests go on
            // until one is quick.
            if (_numClockSyncTrips >= NumClockSyncIntervalTrips)
            {
                Finish();
                return;
            }
        }
        Send();
    }

    private void Finish()
    {
        // Takes the server's time as read halfway through the trip. Sent at 1000, received at
        // 1100, server time 6050: 6050 - 1050 = 5000 ms ahead.
        double offset = _clockSyncData!.Average(trip => trip.serverMidTime - (trip.myStartTime + trip.myRecvTime) / 2.0);
        _syncedServerTimeOffset = (long)offset;
        _clockSyncData = null;
        _onCompleted?.Invoke(_syncedServerTimeOffset);
        SceneObject.Destroy();
    }
}
