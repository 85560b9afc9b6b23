/// <summary>Invokes events when the player comes near or goes away.</summary>
public class InRangeToLocalActor : ManagedBehaviour
{
    public enum EState { OUTOFRANGE = 0, INRANGE = 1 }

    [Authored] private float _range = 1;
    [Authored] private Transform? _triggerer;
    public WiredEvent OnOutOfRange = new();
    public WiredEvent OnInRange = new();

    private float? _rangeSq;
    /// <summary>
    /// Starts as OUTOFRANGE, so a player who is far away at first causes no event, while one who is
    /// already near causes OnInRange in the first update.
    /// </summary>
    private EState _currentState;

    /// <summary>The object whose distance counts: the player's creature, unless content sets another one.</summary>
    public Transform? triggerer => _triggerer.Exists() ? _triggerer : _triggerer = Avatar_Local.instance.OrNull()?.Transform;

    protected override void MUpdate()
    {
        base.MUpdate();
        var other = triggerer;
        // Without a triggerer the state stays as it was, and no event is invoked.
        if (!other.Exists())
            return;
        // Squared once, for comparison with the squared distance: a range of 5 becomes 25. Changes
        // to _range after the first check have no effect.
        _rangeSq ??= _range * _range;
        var state = Vector3.DistanceSquared(other.Position, Transform.Position) <= _rangeSq ? EState.INRANGE : EState.OUTOFRANGE;
        if (state == _currentState)
            return;
        _currentState = state;
        if (state == EState.INRANGE)
            InRange();
        else
            OutOfRange();
    }

    [Callable]
    private void InRange() => OnInRange.Invoke();

    [Callable]
    private void OutOfRange() => OnOutOfRange.Invoke();
}
