using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>Sends players home who are not there any more. Their clients have warned them long before.</summary>
[ServerPart]
internal sealed class IdleWatch(Turns turns, Players players, Settings settings, TimeProvider time, ILogger<IdleWatch> log) : IDisposable
{
    private readonly Ticker _ticker = new(turns, time, log, TimeSpan.FromSeconds(1), () =>
    {
        foreach (var player in players.All)
        {
            if (time.GetElapsedTime(player.Session.LastSign) > settings.IdleTime)
                player.Session.End("Nobody is there.");
        }
    });

    public void Dispose() => _ticker.Dispose();
}
