using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>Repeats some work, each time in a turn of its own. A failure is logged and doesn't stop the repetition.</summary>
internal sealed class Ticker(Turns turns, TimeProvider time, ILogger log, TimeSpan interval, Action work) : IDisposable
{
    private readonly ITimer _timer = time.CreateTimer(_ =>
    {
        try
        {
            turns.Take(work);
        }
        catch (ObjectDisposedException)
        {
            // The server has ended meanwhile.
        }
        catch (Exception problem)
        {
            log.LogError(problem, "Repeated work of the server failed");
        }
    }, null, interval, interval);

    public void Dispose() => _timer.Dispose();
}
