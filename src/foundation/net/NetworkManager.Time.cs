// The game server's clock. The login tells its time.
public partial class NetworkManager
{
    /// <summary>The moment from which the server counts its seconds.</summary>
    public static readonly DateTimeOffset ServerEpoch = new(2015, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private DateTimeOffset _serverTimeAtLogin = ServerEpoch;
    private double _clientTmeAtLogin = Clock.RealTime;

    /// <summary>The epoch before the first login.</summary>
    public static DateTimeOffset ServerTimeAtLogin => instance.Exists() ? instance._serverTimeAtLogin : ServerEpoch;

    public static DateTimeOffset ServerTime =>
        instance.Exists() ? instance._serverTimeAtLogin.AddSeconds(Clock.RealTime - instance._clientTmeAtLogin) : ServerEpoch;

    /// <param name="inServerTime">Seconds since <see cref="ServerEpoch"/>.</param>
    public void SetLoginTime(double inServerTime)
    {
        _serverTimeAtLogin = ServerEpoch.AddSeconds(inServerTime);
        _clientTmeAtLogin = Clock.RealTime;
    }
}
