namespace Tamsel.Tests;

/// <summary>
/// The server's clock in tests. Only the game's clock moves it: the server measures how fast players act, and a slow machine must not
/// change that.
/// </summary>
internal sealed class GameTime : TimeProvider
{
    private readonly Lock _gate = new();
    private readonly long _start = System.GetTimestamp();
    private double _last, _passed;

    public override long GetTimestamp()
    {
        lock (_gate)
        {
            double now = Clock.UnscaledTime;
            // The game's clock begins anew whenever a test starts the game again.
            _passed += now >= _last ? now - _last : now;
            _last = now;
            return _start + (long)(_passed * TimestampFrequency);
        }
    }
}
