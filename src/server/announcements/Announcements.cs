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

    /// <summary>The texts that players had been told when they left.</summary>
    private readonly Dictionary<string, (string Announcement, string Popup)> _former = [];

    private (string Announcement, string Popup) _texts;

    public Announcements(Settings settings, Players players, Turns turns, TimeProvider time, ILogger<Announcements> log)
    {
        (_settings, _players) = (settings, players);
        _texts = (settings.Announcement, settings.Popup);
        players.Left += player => _former[player.Uuid] = _texts;
        players.Came += player =>
        {
            bool isKnown = _former.Remove(player.Uuid, out var former);
            if (!player.IsReturning)
                Tell(player, former: (_texts.Announcement, ""));
            else if (isKnown)
                // After a lost connection, players have read all but the newest.
                Tell(player, former);
        };
        _ticker = new Ticker(turns, time, log, TimeSpan.FromSeconds(1), CheckSettings);
    }

    private void CheckSettings()
    {
        var former = _texts;
        _texts = (_settings.Announcement, _settings.Popup);
        if (_texts == former)
            return;
        foreach (var player in _players.All)
            Tell(player, former);
    }

    /// <summary>Tells a player the texts that they don't know yet.</summary>
    private void Tell(Player player, (string Announcement, string Popup) former)
    {
        var (announcement, popup) = _texts;
        if (announcement.Length > 0 && announcement != former.Announcement)
            player.Send(XtCmd.Announcement, new SystemAnnouncementMessage(announcement));
        if (popup.Length > 0 && popup != former.Popup)
            player.Send(XtCmd.SystemPopup, new SystemPopupMessage(popup));
    }

    public void Dispose() => _ticker.Dispose();
}
