// The game server's clock. The login tells its time, and later measurements correct it: our own time stands still while the machine sleeps.
public partial class NetworkManager
{
    private const double SecondsBetweenMeasurements = 60, Jump = 2;

    /// <summary>The moment from which the server counts its seconds.</summary>
    public static readonly DateTimeOffset ServerEpoch = new(2015, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private DateTimeOffset _serverTimeAtLogin = ServerEpoch;
    private double _clientTmeAtLogin = Clock.RealTime;
    private double _measuredAt;

    /// <summary>The machine's date when our own time began. It only changes if somebody sets the date, or if the machine sleeps.</summary>
    private DateTimeOffset _origin;

    /// <summary>The epoch before the first login.</summary>
    public static DateTimeOffset ServerTimeAtLogin => instance.Exists() ? instance._serverTimeAtLogin : ServerEpoch;

    public static DateTimeOffset ServerTime =>
        instance.Exists() ? instance._serverTimeAtLogin.AddSeconds(Clock.RealTime - instance._clientTmeAtLogin) : ServerEpoch;

    /// <param name="inServerTime">Seconds since <see cref="ServerEpoch"/>.</param>
    public void SetLoginTime(double inServerTime)
    {
        _serverTimeAtLogin = ServerEpoch.AddSeconds(inServerTime);
        _measuredAt = _clientTmeAtLogin = Clock.RealTime;
    }

    private void FollowServerTime()
    {
        var origin = TimeProvider.System.GetUtcNow().AddSeconds(-Clock.RealTime);
        bool hasJumped = Math.Abs((origin - _origin).TotalSeconds) > Jump;
        _origin = origin;
        if (!IsLoggedIn || IsFakeServer || !hasJumped && Clock.RealTime - _measuredAt < SecondsBetweenMeasurements)
            return;
        _measuredAt = Clock.RealTime;
        ClockSynchronizer.Begin(static offset =>
            instance.OrNull()?.SetLoginTime((TimeProvider.System.GetUtcNow().AddMilliseconds(offset) - ServerEpoch).TotalSeconds));
        ClockSynchronizer.instance!.SynchronizeClock();
    }
}
