using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Ends the game of players whom the owner of the server has just suspended in the settings. Their next login is refused, see
/// <see cref="Accounts"/>.
/// </summary>
[ServerPart]
internal sealed class Suspensions : IDisposable
{
    private static readonly TimeSpan _interval = TimeSpan.FromSeconds(3);

    private readonly Settings _settings;
    private readonly Accounts _accounts;
    private readonly Players _players;
    private readonly Tokens _tokens;
    private readonly Ticker _ticker;
    private IReadOnlyList<string> _known;

    /// <summary>Players whose game closes now. Whoever changes the program to stay loses the connection.</summary>
    private string[] _leaving = [];

    public Suspensions(Settings settings, Accounts accounts, Players players, Tokens tokens, Turns turns, TimeProvider time,
        ILogger<Suspensions> log)
    {
        (_settings, _accounts, _players, _tokens, _known) = (settings, accounts, players, tokens, settings.Suspended);
        _ticker = new Ticker(turns, time, log, _interval, CheckSettings);
    }

    private void CheckSettings()
    {
        foreach (string uuid in _leaving)
            _tokens.Revoke(uuid);
        _leaving = [];
        if (_settings.Suspended is var suspended && suspended.SequenceEqual(_known))
            return;
        _known = suspended;
        var players = _players.All.Where(player => _accounts.ByUuid(player.Uuid) is { IsSuspended: true }).ToArray();
        foreach (var player in players)
            player.Send(XtCmd.FacilitatorDiscipline, new DisciplineMessage(DisciplineType.Suspension, true, DisciplineMessage.Forever, 0));
        _leaving = [.. players.Select(player => player.Uuid)];
    }

    public void Dispose() => _ticker.Dispose();
}
