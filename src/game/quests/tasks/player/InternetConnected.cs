/// <summary>Tests the connection to the internet. Runs until the first result is there.</summary>
[NotYetUsed("For graphs that must not begin without a connection. The game handles lost connections itself.")]
public sealed class InternetConnected : GraphNode
{
    /// <summary>After which results to test again. Otherwise the last result stays.</summary>
    public enum ERepeat { NONE = 0, ONFAILURE = 1, ONSUCCESS = 2, ALWAYS = 3 }

    public ERepeat repeatType;
    public GraphValue<bool> connected = false;

    private GraphStatus _status = GraphStatus.Running;
    private bool _waiting;

    protected override GraphStatus OnTick()
    {
        if (!_waiting && GCR.instance.OrNull() is { } routines)
        {
            _waiting = true;
            routines.StartRoutine(CoreSharedUtils.InternetConnected(Take));
        }
        return _status;
    }

    private void Take(bool isConnected)
    {
        connected.Value = isConnected;
        _status = isConnected ? GraphStatus.Success : GraphStatus.Failure;
        _waiting = repeatType != ERepeat.ALWAYS && repeatType != (isConnected ? ERepeat.ONSUCCESS : ERepeat.ONFAILURE);
    }
}

/// <summary>Waits until the player has entered a room, or could not. Later runs answer the same.</summary>
[NotYetUsed("For graphs that wait for a room. Those so far begin when the player is there.")]
public sealed class OnRoomJoin : GraphNode
{
    private GraphStatus _status = GraphStatus.Running;
    private bool _initialized;

    protected override GraphStatus OnTick()
    {
        if (!_initialized)
        {
            _initialized = true;
            Owner.Listen<RoomJoinSuccessMessage>(_ => End(GraphStatus.Success));
            Owner.Listen<RoomJoinFailedMessage>(_ => End(GraphStatus.Failure));
        }
        return _status;
    }

    private void End(GraphStatus result)
    {
        if (_status == GraphStatus.Running)
            _status = result;
    }
}
