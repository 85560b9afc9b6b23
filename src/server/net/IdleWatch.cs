using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Closes the connections of players who have been away for too long. Their clients have warned them before.</summary>
[ServerPart]
internal sealed class IdleWatch(Turns turns, Players players, Settings settings, TimeProvider time, ILogger<IdleWatch> log) : IDisposable
{
    private readonly Ticker _ticker = new(turns, time, log, TimeSpan.FromSeconds(1), () =>
    {
        foreach (var player in players.All)
        {
            if (time.GetElapsedTime(player.Session.LastActivity) > settings.IdleTime)
                player.Session.Dismiss(SystemAnnouncementMessage.Idle);
        }
    });

    public void Dispose() => _ticker.Dispose();
}
