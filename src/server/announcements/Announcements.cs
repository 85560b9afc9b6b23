using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Tells players the announcement and the popup that the owner has written into the settings. Players who log in later only get the popup:
/// an announcement may hold minutes, which would be wrong by then.
/// </summary>
[ServerPart]
internal sealed class Announcements : IDisposable
{
    private readonly Settings _settings;
    private readonly Players _players;
    private readonly Ticker _ticker;
    private string _announcement, _popup;

    public Announcements(Settings settings, Players players, Turns turns, TimeProvider time, ILogger<Announcements> log)
    {
        (_settings, _players) = (settings, players);
        (_announcement, _popup) = (settings.Announcement, settings.Popup);
        players.Came += player =>
        {
            // After a lost connection, players have read it already.
            if (!player.IsReturning)
                SendPopup(player);
        };
        _ticker = new Ticker(turns, time, log, TimeSpan.FromSeconds(1), CheckSettings);
    }

    private void CheckSettings()
    {
        if (_settings.Announcement != _announcement)
        {
            _announcement = _settings.Announcement;
            foreach (var player in _players.All.Where(_ => _announcement.Length > 0))
                player.Send(XtCmd.Announcement, new SystemAnnouncementMessage(_announcement));
        }
        if (_settings.Popup != _popup)
        {
            _popup = _settings.Popup;
            foreach (var player in _players.All)
                SendPopup(player);
        }
    }

    private void SendPopup(Player player)
    {
        if (_popup.Length > 0)
            player.Send(XtCmd.SystemPopup, new SystemPopupMessage(_popup));
    }

    public void Dispose() => _ticker.Dispose();
}
