/*
 * Plays one round as a sequence of client commands: one or two throws, one accepted placement,
 * then tie throws for as long as the columns are level. Parlor passes commands on only while
 * Result is Open, and the private fields decide which command counts at each stage. Multiplier
 * stays 0, so a win isn't paid at once but can be doubled.
 */
namespace Tamsel.Server;

/// <summary>
/// A round of Deruri Dure. The dealer's last throw and placement stay here until the player has placed all dice, so no client can look
/// behind the mist.
/// </summary>
internal sealed class QueensDuelRound : ParlorRound
{
    private readonly int[] _player = new int[QueensDuelRules.Dice], _dealer = new int[QueensDuelRules.Dice];
    private readonly int[] _playerTie = new int[QueensDuelRules.Columns], _dealerTie = new int[QueensDuelRules.Columns];
    /// <summary>
    /// Each string lists dice by index, not by side, from the foot upwards. Empty arrays mean that
    /// nothing is placed yet, which keeps throwing and placing open.
    /// </summary>
    private string[] _playerColumns = [], _dealerColumns = [];
    private int _throws;
    private bool _isTie;

    public override IEnumerable<string[]> Play(string command, string[] fields) => (command, fields) switch
    {
        ("requestRoll", [var mask, _]) when _throws < 2 && _playerColumns.Length == 0 => Throw(mask),
        ("requestCompare", [_, _, _]) when _throws > 0 && _playerColumns.Length == 0 => Compare(fields),
        ("requestTieRoll", []) when _isTie => [BreakTie()],
        _ => [],
    };

    private IEnumerable<string[]> Throw(string mask)
    {
        bool isFirst = _throws++ == 0;
        for (int i = 0; i < _player.Length; i++)
        {
            // The first throw ignores the mask, since no die has a side yet. Later "01" throws
            // only the second die again; dice beyond the mask's end stay.
            if (isFirst || i < mask.Length && mask[i] == '1')
                _player[i] = RollDie();
        }
        // The dealer throws all dice again later, so these may be seen.
        string dealer = isFirst ? string.Concat(_dealer.Select(static _ => RollDie())) : "";
        return [Response("rollResults", string.Concat(_player) + dealer)];
    }

    private IEnumerable<string[]> Compare(string[] columns)
    {
        string[] fromFoot = [.. columns.Select(static column => new string([.. column.Reverse()]))];
        // A refused placement changes nothing, so the player can send another.
        if (!QueensDuelRules.IsAllowed(fromFoot, _player))
            return [];
        _playerColumns = fromFoot;
        QueensDuelDealer.Throw(_dealer);
        _dealerColumns = QueensDuelDealer.Place(_dealer);
        return [Response("rollResults", string.Concat(_player) + string.Concat(_dealer)), Response("opponentSelection", _dealerColumns),
            Response("compareResults", Decide())];
    }

    private string[] BreakTie()
    {
        // Needs at least one level column, or the pick below fails.
        int[] tied = [.. Enumerable.Range(0, QueensDuelRules.Columns).Where(column => PlayerScore(column) == DealerScore(column))];
        int column = tied[Random.Shared.Next(tied.Length)];
        (_playerTie[column], _dealerTie[column]) = (RollDie(), RollDie());
        // Decide must run after the new dice are stored, as it scores with them.
        return Response("tieResponse", $"{column}", $"{_playerTie[column]}", $"{_dealerTie[column]}", Decide());
    }

    private string Decide()
    {
        int lead = QueensDuelRules.Compare([PlayerScore(0), PlayerScore(1), PlayerScore(2)], [DealerScore(0), DealerScore(1), DealerScore(2)]);
        // A tie leaves Result open, so Parlor still lets the next tie throw through.
        _isTie = lead == 0;
        if (!_isTie)
            Result = lead > 0 ? ParlorResult.Won : ParlorResult.Lost;
        return WordFor(lead);
    }

    private int PlayerScore(int column) => QueensDuelRules.ScoreOf(_playerColumns[column], _player, _playerTie[column]);
    private int DealerScore(int column) => QueensDuelRules.ScoreOf(_dealerColumns[column], _dealer, _dealerTie[column]);
}
