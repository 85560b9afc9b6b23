using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Tells players what the owner of the server has written into the settings. Those who come later get the popup too; the minutes
/// of an announcement would be wrong by then.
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
        players.Came += Greet;
        _ticker = new Ticker(turns, time, log, TimeSpan.FromSeconds(1), Look);
    }

    private void Look()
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
                Greet(player);
        }
    }

    private void Greet(Player player)
    {
        if (_popup.Length > 0)
            player.Send(XtCmd.SystemPopup, new SystemPopupMessage(_popup));
    }

    public void Dispose() => _ticker.Dispose();
}
