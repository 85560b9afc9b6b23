namespace Tamsel.Tests;

/// <summary>
/// The server's clock in tests. Tests step the game's clock faster than real time, and the server measures how fast players act. So both
/// clocks move this one.
/// </summary>
internal sealed class GameTime : TimeProvider
{
    private readonly Lock _gate = new();
    private double _last, _passed;

    public override long GetTimestamp()
    {
        lock (_gate)
        {
            double now = Clock.ExactUnscaledTime;
            // The game's clock begins anew whenever a test starts the game again.
            _passed += now >= _last ? now - _last : now;
            _last = now;
            return System.GetTimestamp() + (long)(_passed * TimestampFrequency);
        }
    }
}
