using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>Takes a turn again and again. One that fails is told of and does not end the next.</summary>
internal sealed class Ticker(Turns turns, TimeProvider time, ILogger log, TimeSpan every, Action work) : IDisposable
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
            log.LogError(problem, "A step of the server's own failed");
        }
    }, null, every, every);

    public void Dispose() => _timer.Dispose();
}
